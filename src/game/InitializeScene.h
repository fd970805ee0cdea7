#pragma once

#include "game/InitializeDebugView.h"
#include "game/InitializeProgress.h"
#include "game/InitializeTitleSelector.h"
#include "media/AppVideoPlayer.h"

namespace Kas {

/// The start of the program: lets the player choose a title, loads its content, starts the game, opens the first page,
/// and then destroys itself. Every failure is shown to the player, who can try again.
class InitializeScene : public Component {
 public:
  FIELD(Ref<InitializeDebugView>, DebugView);
  FIELD(Ref<CanvasGroup>, Root);            // the whole start screen
  FIELD(Ref<AppVideoPlayer>, VideoPlayer);  // for the title's logo, while everything loads; hidden until then
  FIELD(Ref<Object>, BackgroundGray);
  FIELD(Ref<InitializeTitleSelector>, TitleSelector);
  FIELD(Event, Configured);  // fired when all settings have been read; for the developers' tools
  FIELD(Event, Loaded);      // fired when all content is there; for the developers' tools

  SETTING(std::string, StartUrl);  // the first page; none: the title page
  SETTING(bool, IsImportDemoSaveData, false);
  SETTING(bool, TitleSelectorEnabled, true);

  void Start() override { Run(Initialize()); }

 private:
  Task Initialize();
  void PlayLogo();
  Task LoadAll();
  void PreloadScreens();
  void ImportDemoSave();
  void OpenFirstPage();

  Ref<InitializeProgress> progress_;  // none until a title is chosen
  std::string brokenScreens_;
};

}  // namespace Kas
