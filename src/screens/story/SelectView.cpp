#include "screens/story/SelectView.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SelectView);

static constexpr int galleryPlays = 2;
static constexpr double slack = 0.07;  // on top of either wait

int SelectView::GetMode(const Game::UpdateFrame& frame) {
  int gallery = frame.UpdateShinmitsuEventGallery.Mode;
  bool wasReplay = isReplay_;
  if (gallery != 0) isReplay_ = gallery == galleryPlays;
  bool isReplayLeft = wasReplay && !isReplay_;  // whoever leaves a replayed event leaves its choice as well
  return isReplayLeft && mode_ != Hidden ? Closing : frame.ScriptCtr.SelectMode;
}

void SelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Choosing) SetInteractable(false);
}

void SelectView::EnterMode(int mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Choosing:
      choosingSince_ = Time::Game;
      isReady_ = false;
      break;
    case Chosen:
      if (!tappedRow_) break;
      tappedRow_->Enter();
      tappedRow_->AnimatorEx->PlayAnimation();
      break;
    case Closing:
      Animator->SetBool("Opend", false);
      AnimatorExtension->PlayAnimation();
      break;
  }
}

void SelectView::BeforeProcess(const Game::UpdateFrame&) {
  if (mode_ == Opening) gameViewState_.Active = true;
  if (mode_ == Hidden) gameViewState_.Active = false;
}

bool SelectView::AreContentsShown() const { return gameViewState_.Active || AnimatorExtension->IsPlayingAnimation(); }

void SelectView::Process(int mode, const Game::UpdateFrame& frame) {
  if (mode == Offering) Offer(frame.ScriptCtr);
  if (mode == Choosing) Choose();
}

void SelectView::Offer(const Game::HsScriptCtr& script) {
  Choice->Position.Y = script.GameMode == 0 ? Height : SurvivalHeight;
  ContentBase->DestroyAll();
  rows_.clear();
  for (auto& answer : script.Choice.Values) AddRow(answer);
  SetWidths();
  isYesNo_ = rows_.size() == 2 && std::all_of(rows_.begin(), rows_.end(), [](auto& row) { return row->SaysYesOrNo(); });

  Animator->SetBool("Opend", true);
  for (auto& row : rows_) row->Flash();
}

void SelectView::AddRow(const Game::Choice::Value& answer) {
  auto text = answer.Name;
  std::erase_if(text, [](int unit) { return unit == u'【' || unit == u'】'; });

  auto row = ContentBase->Create().Get<ChoiceButton>();
  float above = float(rows_.size());
  row->GetRect().Position.Y = Choice->Position.Y - above * row->GetRect().Size.Y;
  row->Text->GetRect().SetLeft(std::max(Indent - above * Step, MinIndent));
  row->SetText(fmt::format("choice:{}", rows_.size() + 1), AppUtil::UnicodeToString(text), true);
  row->SetTextColor(answer.Selected ? TakenColor : NewColor, TakenColor);
  row->SetTaken(answer.Selected);
  row->Disable();
  rows_.push_back(row);
}

void SelectView::SetWidths() {
  float textWidth = MinTextWidth;
  for (auto& row : rows_) textWidth = std::max(textWidth, row->Text->GetPreferredWidth() + TextMargin);
  for (size_t i = 0; i < rows_.size(); ++i) {
    float below = float(rows_.size() - 1 - i);
    float width = Indent + textWidth + Notch + below * Step;
    rows_[i]->GetRect().Size.X = width;
    rows_[i]->Button->GetRect().Size.X = width;
  }
}

/// Taps count only after a moment, so that nobody chooses by skipping through the text.
void SelectView::Choose() {
  HideMenuButton();
  HideBacklogButton();
  if (!isReady_) {
    double wait = (isYesNo_ ? WaitSecondForYesNo : WaitSecond) + slack;
    isReady_ = Time::Game >= choosingSince_ + wait;
    if (!isReady_) return;
    SetInteractable(true);
    if (!rows_.empty()) EventSystem::BeginAt(rows_.front()->Button->GetObject());
    return;
  }
  WriteMessage(Game::UpdateMessageRequest{.Selected = AutoSelect > 0 ? AutoSelect : answer_});
  answer_ = -1;
}

void SelectView::SetInteractable(bool isInteractable) {
  for (auto& row : rows_) isInteractable ? row->Enable() : row->Disable();
}

void SelectView::OnSelectButtonClick(Object& button) {
  answer_ = Util::GetId(button);
  tappedRow_ = button.GetParent()->Get<ChoiceButton>();
}

}  // namespace Kas
