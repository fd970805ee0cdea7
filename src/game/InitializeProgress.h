#pragma once

#include "content/InitializeDownloadPanel.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Kas {

/// Shows the progress of the start, or why it can't continue, in the look of the title that was chosen.
class InitializeProgress : public Component, public ProgressGauge {
 public:
  FIELD(Ref<CanvasGroup>, ProgressPanel);
  FIELD(Ref<Slider>, ProgressSlider);
  FIELD(Ref<Label>, ProgressText);
  FIELD(Ref<InitializeDownloadPanel>, DownloadPanel);
  FIELD(Ref<Object>, Failure);    // this notice and the next each have a button to try again
  FIELD(Ref<Object>, NoStorage);  // the notice that saves can't be stored

  METHOD(OnRetryButtonClick);

  void RedrawGauge(const std::string& description, int value, int total) override;
  void ShowGauge();  // after a second, unless it is visible already
  /// Shows a notice with a reason until the player wants to try again.
  void ShowFailure(const std::string& reason, Object& notice);
  bool IsFailureShown() const { return Failure->IsActive() || NoStorage->IsActive(); }
};

}  // namespace Kas
