#include "screens/survival/SurvivalGameUiView.h"

#include <fmt/format.h>

#include "engine/async/Tween.h"

namespace Kas {

// ---- what the core wants

void SurvivalGameUiView::UpdateView(const Game::UpdateFrame& frame) {
  if (FindMode(frame)) TakeNews(frame);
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
  if (mode == Closed && presence_ != Presence::Going) Vanish();
  if (mode == Main) SurvivalConfirmDialog::Withdraw(*this);
}

// ---- coming and going

void SurvivalGameUiView::Open() {
  presence_ = Presence::Coming;
  shownCleanLevel_ = -1;
  Contents->SetActive(true);
  MainAnima->Play("Open", [this] {
    if (presence_ == Presence::Coming) presence_ = Presence::Here;
  });
  ShowBackButton();
}

void SurvivalGameUiView::Close() {
  SurvivalConfirmDialog::Withdraw(*this);
  HideBackButton();
  if (presence_ == Presence::Gone || presence_ == Presence::Going) return;
  presence_ = Presence::Going;
  MainAnima->Play("Close", [this] {
    if (presence_ != Presence::Going) return;
    Vanish();
    OnClosed();
  });
}

void SurvivalGameUiView::Vanish() {
  SurvivalConfirmDialog::Withdraw(*this);
  presence_ = Presence::Gone;
  HideBackButton();
}

// ---- for the pages

void SurvivalGameUiView::ShowCleanLevel() {
  constexpr double seconds = 0.4;
  int before = std::exchange(shownCleanLevel_, camp_.CleanLevel);
  if (before == shownCleanLevel_) return;
  CleanPercent->Text = fmt::format("{}%", shownCleanLevel_);
  float value = float(shownCleanLevel_) / 100;
  if (before < 0) CleanGauge->SetQuietly(value);
  else Tween::Run(*this, CleanGauge->Value, value, seconds, [this](float part) { CleanGauge->SetQuietly(part); });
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
