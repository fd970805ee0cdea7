#include "screens/story/ReActionTalkView.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "screens/story/SelectView.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(ReActionTalkView);

void ReActionTalkView::UpdateView(const Game::UpdateFrame& frame) {
  if (Ka1State::IsNormalWindowOpen(frame)) BaseGameView::UpdateView(frame);
}

int ReActionTalkView::GetMode(const Game::UpdateFrame& frame) {
  bool isOver = frame.ScriptData.ReActionNowMax == 0 && mode_ == Hidden;
  return isOver ? Hidden : frame.ScriptData.ReActionMode;
}

void ReActionTalkView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode != Choosing) return;
  gameViewState_.Active = false;
  ShowBacklogButton();
  SetInteractable(false);
  if (tappedRow_) tappedRow_->Enter();
}

void ReActionTalkView::EnterMode(int mode, const Game::UpdateFrame&) {
  isOffered_ = isReady_ = false;
  if (mode != Hidden) return;
  ContentBase->DestroyAll();
  rows_.clear();
}

void ReActionTalkView::BeforeProcess(const Game::UpdateFrame& frame) {
  if (mode_ == Hidden && frame.ScriptData.ReActionNowMax == 0) {
    gameViewState_.Active = areContentsShown_ = false;
    ShowBacklogButton();
  }
  if (mode_ == Choosing) Choose(frame);
  if (mode_ == Closing && (!tappedRow_ || !tappedRow_->AnimatorEx || !tappedRow_->AnimatorEx->IsPlayingAnimation()))
    Animator->SetBool("Opend", false);
}

void ReActionTalkView::Choose(const Game::UpdateFrame& frame) {
  if (!isOffered_) return Offer(frame);
  if (!isReady_) {
    isReady_ = Time::Game >= choosingSince_ + SelectView::WaitSecond;
    if (!isReady_) return;
    SetInteractable(true);
    auto& taken = frame.ScriptData.ReActionSelected;
    auto next = size_t(std::find(taken.begin(), taken.end(), false) - taken.begin());
    if (!rows_.empty()) EventSystem::BeginAt(rows_[next < rows_.size() ? next : 0]->Button->GetObject());
    return;
  }
  WriteMessage(Game::UpdateMessageRequest{.Selected = std::exchange(answer_, -1)});
}

void ReActionTalkView::Offer(const Game::UpdateFrame& frame) {
  isOffered_ = gameViewState_.Active = areContentsShown_ = true;
  choosingSince_ = Time::Game;
  Contents->SetActive(true);  // before its rows are measured
  HideBacklogButton();
  ContentBase->DestroyAll();
  rows_.clear();
  tappedRow_ = None;
  auto& taken = frame.ScriptData.ReActionSelected;
  for (auto& value : frame.ScriptData.ReactionTalkValues) {
    auto text = value.Name;
    std::erase_if(text, [](int unit) { return unit == u'【' || unit == u'】' || unit == '[' || unit == ']'; });
    auto row = ContentBase->Create().Get<ChoiceButton>();
    auto above = float(rows_.size());
    row->GetRect().Position.Y = Height - above * row->GetRect().GetFullSize().Y;
    row->Text->GetRect().SetLeft(std::max(Indent - above * Step, MinIndent));
    row->SetText(fmt::format("choice:{}", rows_.size() + 1), AppUtil::UnicodeToString(text), false);
    bool isTaken = rows_.size() < taken.size() && taken[rows_.size()];
    row->SetTextColor(isTaken ? TakenColor : NewColor, NewColor);
    row->SetTaken(isTaken);
    row->Disable();
    rows_.push_back(row);
  }
  SetWidths();
  Animator->SetBool("Opend", true);
  for (auto& row : rows_) row->Flash();
}

void ReActionTalkView::SetWidths() {
  float textWidth = MinTextWidth;
  for (auto& row : rows_) textWidth = std::max(textWidth, row->Text->GetPreferredWidth() + TextMargin);
  int screen = CamScaler::CurrentScreenInfo ? CamScaler::CurrentScreenInfo->UiFullWidth : 1920;
  float room = float(screen / 2) - Indent;
  bool fits = room > textWidth + Indent;
  for (size_t i = 0; i < rows_.size(); ++i) {
    auto below = float(rows_.size() - 1 - i);
    float width = (fits ? textWidth + Indent : room - float(rows_.size())) + Step * below;
    if (!fits) rows_[i]->Text->GetRect().Size.X = -Indent;
    constexpr float notch = 300;
    rows_[i]->GetRect().SetFullWidth(width + notch);
    rows_[i]->Button->GetRect().SetFullWidth(width);
  }
}

void ReActionTalkView::SetInteractable(bool isInteractable) {
  for (auto& row : rows_) isInteractable ? row->Enable() : row->Disable();
}

void ReActionTalkView::OnSelectButtonClick(Object& button) {
  answer_ = Util::GetId(button);
  if (auto animator = button.Get<Kas::Animator>()) animator->SetTrigger("Enter");
  tappedRow_ = button.GetParent()->Get<ChoiceButton>();
  if (tappedRow_ && tappedRow_->AnimatorEx) tappedRow_->AnimatorEx->PlayAnimation();
}

}  // namespace Kas
