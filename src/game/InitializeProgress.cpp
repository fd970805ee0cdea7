#include "game/InitializeProgress.h"

#include <algorithm>

#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/async/Tween.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(InitializeProgress);

void InitializeProgress::RedrawGauge(const std::string& description, int value, int total) {
  total = std::max(total, 1);
  ProgressSlider->Value = float(value) / float(total);
  auto text = fmt::format("{}   {}/{}", description, value, total);
  ProgressText->Text = text;
  ProgressText->GetObject().SetActive(GameSetting::DebugMenuEnabled);
  Log::Info("progress: {}", text);
}

void InitializeProgress::ShowGauge() {
  if (ProgressPanel->Alpha > 0) return;
  Tween::Run(*this, 0, 1, 0.5, [this](float alpha) { ProgressPanel->Alpha = alpha; }).SetDelay(1);
}

void InitializeProgress::ShowFailure(const std::string& reason, Object& notice) {
  Log::Error("{}", reason);
  notice.GetDescendant("Detail").Get<Label>()->Text = reason;
  notice.SetActive(true);
  EventSystem::Highlight(notice.GetDescendant("Answer:true"));
}

void InitializeProgress::OnRetryButtonClick() {
  Failure->SetActive(false);
  NoStorage->SetActive(false);
}

}  // namespace Kas
