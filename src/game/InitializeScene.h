#pragma once

#include "content/InitializeDownloadPanel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/InitializeDebugView.h"
#include "game/InitializeTitleSelector.h"
#include "media/AppVideoPlayer.h"

namespace Kas {

/// The start of the program: lets the player choose a title, brings its content and the game to life, opens the first
/// page, and goes. Whatever fails is told, and can be tried again.
class InitializeScene : public Component, public ProgressGauge {
 public:
  FIELD(Ref<InitializeDebugView>, DebugView);
  FIELD(Ref<CanvasGroup>, Root);  // the whole start screen
  FIELD(Ref<CanvasGroup>, ProgressPanel);
  FIELD(Ref<Slider>, ProgressSlider);
  FIELD(Ref<Label>, ProgressText);
  FIELD(Ref<AppVideoPlayer>, VideoPlayer);  // for the title's logo, while everything loads; hidden until then
  FIELD(Ref<Object>, BackgroundGray);
  FIELD(Ref<InitializeDownloadPanel>, DownloadPanel);
  FIELD(Ref<InitializeTitleSelector>, TitleSelector);
  FIELD(Ref<Object>, Failure);  // why it can't go on
  FIELD(Ref<Label>, FailureText);
  FIELD(Ref<Object>, RetryButton);

  SETTING(std::string, StartUrl);  // the first page; none: the title page
  SETTING(bool, IsImportDemoSaveData, false);
  SETTING(bool, TitleSelectorEnabled, true);

  METHOD(OnRetryButtonClick);

  void RedrawGauge(const std::string& description, int value, int total) override;

  void Created() override;
  void Start() override { Run(Initialize()); }

 private:
  Task Initialize();
  void PlayLogo();
  Task LoadAll();
  void PreloadScreens();
  void ImportDemoSave();
  void OpenFirstPage();

  std::string brokenScreens_;
};

}  // namespace Kas
