#pragma once

#include "game/InitializeDebugView.h"
#include "game/InitializeProgress.h"
#include "game/InitializeTitleSelector.h"
#include "media/AppVideoPlayer.h"

namespace Kas {

/// The start of the program: lets the player choose a title, brings its content and the game to life, opens the first
/// page, and goes. Whatever fails is told, and can be tried again.
class InitializeScene : public Component {
 public:
  FIELD(Ref<InitializeDebugView>, DebugView);
  FIELD(Ref<CanvasGroup>, Root);            // the whole start screen
  FIELD(Ref<AppVideoPlayer>, VideoPlayer);  // for the title's logo, while everything loads; hidden until then
  FIELD(Ref<Object>, BackgroundGray);
  FIELD(Ref<InitializeTitleSelector>, TitleSelector);
  FIELD(Event, Configured);  // for the developers' tools: all settings are read,
  FIELD(Event, Loaded);      // and all content is there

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

  Ref<InitializeProgress> progress_;  // once a title is chosen
  std::string brokenScreens_;
};

}  // namespace Kas
