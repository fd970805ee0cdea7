#include "screens/survival/SurvivalGameUiView.h"

#include <fmt/format.h>

#include "engine/async/Tween.h"

namespace Kas {

// ---- the core's requests

void SurvivalGameUiView::UpdateView(const Game::UpdateFrame& frame) {
  if (FindMode(frame)) ReadUpdate(frame);
  BaseGameView::UpdateView(frame);
}

std::optional<int> SurvivalGameUiView::FindMode(const Game::UpdateFrame& frame) const {
  auto& survival = frame.UpdateSurvival;
  auto page = size_t(page_);
  if (frame.ScriptCtr.GameMode == 0) return Closed;
  if (survival.Target != int(page_) || page >= survival.Mode.size()) return std::nullopt;
  return survival.Mode[page];
}

int SurvivalGameUiView::GetMode(const Game::UpdateFrame& frame) { return FindMode(frame).value_or(mode_); }

void SurvivalGameUiView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = AreContentsShown() && FindMode(frame).value_or(Closed) != Closed;
}

void SurvivalGameUiView::EnterMode(int mode, const Game::UpdateFrame&) {
  if (mode == Closed && phase_ != Phase::Closing) CloseAtOnce();
  if (mode == Main) SurvivalConfirmDialog::Withdraw(*this);
}

// ---- coming and going

void SurvivalGameUiView::Open() {
  phase_ = Phase::Opening;
  shownCleanLevel_ = -1;
  Contents->SetActive(true);
  MainAnima->Play("Open", [this] {
    if (phase_ == Phase::Opening) phase_ = Phase::Open;
  });
  ShowBackButton();
}

void SurvivalGameUiView::Close() {
  SurvivalConfirmDialog::Withdraw(*this);
  HideBackButton();
  if (phase_ == Phase::Closed || phase_ == Phase::Closing) return;
  phase_ = Phase::Closing;
  MainAnima->Play("Close", [this] {
    if (phase_ != Phase::Closing) return;
    CloseAtOnce();
    OnClosed();
  });
}

void SurvivalGameUiView::CloseAtOnce() {
  SurvivalConfirmDialog::Withdraw(*this);
  phase_ = Phase::Closed;
  HideBackButton();
}

// ---- for the pages

void SurvivalGameUiView::ShowCleanLevel() {
  constexpr double seconds = 0.4;
  int previous = std::exchange(shownCleanLevel_, camp_.CleanLevel);
  if (previous == shownCleanLevel_) return;
  CleanPercent->Text = fmt::format("{}%", shownCleanLevel_);
  float target = float(shownCleanLevel_) / 100;
  if (previous < 0) CleanGauge->SetQuietly(target);
  else Tween::Run(*this, CleanGauge->Value, target, seconds, [this](float value) { CleanGauge->SetQuietly(value); });
}

Promise<bool> SurvivalGameUiView::Ask(SurvivalConfirmDialog::Option option) {
  HideBackButton();
  option.Asker = *this;
  return SurvivalConfirmDialog::Open(std::move(option)).Then([self = Ref<SurvivalGameUiView>(*this)](bool isYes) {
    if (self && self->IsOpen()) self->ShowBackButton();
    return isYes;
  });
}

}  // namespace Kas
