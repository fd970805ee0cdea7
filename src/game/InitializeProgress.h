#pragma once

#include "content/InitializeDownloadPanel.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Kas {

/// How far the start has come, and why it can't go on, in the look of the title that was chosen.
class InitializeProgress : public Component, public ProgressGauge {
 public:
  FIELD(Ref<CanvasGroup>, ProgressPanel);
  FIELD(Ref<Slider>, ProgressSlider);
  FIELD(Ref<Label>, ProgressText);
  FIELD(Ref<InitializeDownloadPanel>, DownloadPanel);
  FIELD(Ref<Object>, Failure);  // notices, each with its way to try again
  FIELD(Ref<Object>, NoPlace);  // for saves

  METHOD(OnRetryButtonClick);

  void RedrawGauge(const std::string& description, int value, int total) override;
  void ShowGauge();  // soon, unless it has come into sight before
  /// The notice stands until the player wants to try again.
  void TellFailure(const std::string& reason, Object& notice);
  bool IsFailureShown() const { return Failure->IsActive() || NoPlace->IsActive(); }
};

}  // namespace Kas
