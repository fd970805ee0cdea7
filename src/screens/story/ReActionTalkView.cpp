#include "screens/story/ReActionTalkView.h"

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
  bool isOver = areContentsShown_ && frame.ScriptData.ReActionNowMax == 0;  // another save was loaded meanwhile
  if (isOver || Ka1State::IsNormalWindowOpen(frame)) BaseGameView::UpdateView(frame);
}

int ReActionTalkView::GetMode(const Game::UpdateFrame& frame) {
  bool isOver = frame.ScriptData.ReActionNowMax == 0 && mode_ == Hidden;
  return isOver ? Hidden : frame.ScriptData.ReActionMode;
}

void ReActionTalkView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode != Choosing) return;
  gameViewState_.Active = false;
  ShowBacklogButton();
  Stair->SetInteractable(false);
  if (tappedRow_) tappedRow_->Enter();
}

void ReActionTalkView::EnterMode(int mode, const Game::UpdateFrame&) {
  isOffered_ = isReady_ = false;
  if (mode == Hidden) Stair->Clear();
}

void ReActionTalkView::BeforeProcess(const Game::UpdateFrame& frame) {
  if (mode_ == Hidden && frame.ScriptData.ReActionNowMax == 0) {
    gameViewState_.Active = areContentsShown_ = false;
    ShowBacklogButton();
  }
  if (mode_ == Choosing) Choose(frame);
  if (mode_ == Closing &&
      (!tappedRow_ || !tappedRow_->EnterAnimation || !tappedRow_->EnterAnimation->IsPlayingAnimation()))
    Animator->SetBool("Opend", false);
}

void ReActionTalkView::Choose(const Game::UpdateFrame& frame) {
  if (!isOffered_) return Offer(frame);
  if (!isReady_) {
    isReady_ = Time::Game >= choosingSince_ + SelectView::WaitSecond;
    if (!isReady_) return;
    Stair->SetInteractable(true);
    auto& taken = frame.ScriptData.ReActionSelected;
    auto next = size_t(std::find(taken.begin(), taken.end(), false) - taken.begin());
    auto& rows = Stair->GetRows();
    if (!rows.empty()) EventSystem::BeginAt(rows[next < rows.size() ? next : 0]->Button->GetObject());
    return;
  }
  WriteMessage(Game::UpdateMessageRequest{.Selected = std::exchange(answer_, -1)});
}

void ReActionTalkView::Offer(const Game::UpdateFrame& frame) {
  isOffered_ = gameViewState_.Active = areContentsShown_ = true;
  choosingSince_ = Time::Game;
  Contents->SetActive(true);  // before its rows are measured
  HideBacklogButton();
  tappedRow_ = None;
  answer_ = -1;
  auto& taken = frame.ScriptData.ReActionSelected;
  std::vector<AnswerStair::Answer> remarks;
  for (auto& value : frame.ScriptData.ReactionTalkValues) {
    auto text = value.Name;
    std::erase_if(text, [](int unit) { return unit == u'【' || unit == u'】' || unit == '[' || unit == ']'; });
    remarks.push_back({AppUtil::UnicodeToString(text), remarks.size() < taken.size() && taken[remarks.size()]});
  }
  int screen = CamScaler::CurrentScreenInfo ? CamScaler::CurrentScreenInfo->UiFullWidth : 1920;
  Stair->MaxWidth = float(screen / 2) - Stair->Indent;
  Animator->SetBool("Opend", true);
  Stair->Offer(remarks);
}

void ReActionTalkView::OnSelectButtonClick(Object& button) {
  answer_ = Util::GetId(button);
  if (auto animator = button.Get<Kas::Animator>()) animator->SetTrigger("Enter");
  tappedRow_ = button.GetParent()->Get<ChoiceButton>();
  if (tappedRow_ && tappedRow_->EnterAnimation) tappedRow_->EnterAnimation->PlayAnimation();
}

}  // namespace Kas
