#include "screens/story/ReActionTalkView.h"

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/Requests.h"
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
  Choice->Disable();
  Choice->ShowAnswer();
}

void ReActionTalkView::EnterMode(int mode, const Game::UpdateFrame&) {
  isOffered_ = false;
  if (mode == Hidden) Choice->Clear();
}

void ReActionTalkView::BeforeProcess(const Game::UpdateFrame& frame) {
  if (mode_ == Hidden && frame.ScriptData.ReActionNowMax == 0) {
    gameViewState_.Active = areContentsShown_ = false;
    ShowBacklogButton();
  }
  if (mode_ == Choosing) Choose(frame);
  if (mode_ == Closing && !Choice->IsShowingAnswer()) Animator->SetBool("Opend", false);
}

void ReActionTalkView::Choose(const Game::UpdateFrame& frame) {
  if (!isOffered_) return Offer(frame);
  if (auto answer = Choice->TakeAnswer()) WriteMessage(Game::UpdateMessageRequest{.Selected = *answer});
}

void ReActionTalkView::Offer(const Game::UpdateFrame& frame) {
  isOffered_ = gameViewState_.Active = areContentsShown_ = true;
  Contents->SetActive(true);  // before its rows are measured
  HideBacklogButton();
  auto& taken = frame.ScriptData.ReActionSelected;
  std::vector<AnswerList::Answer> remarks;
  for (auto& value : frame.ScriptData.ReactionTalkValues) {
    auto text = value.Name;
    std::erase_if(text, [](int unit) { return unit == u'【' || unit == u'】' || unit == '[' || unit == ']'; });
    remarks.push_back({AppUtil::UnicodeToString(text), remarks.size() < taken.size() && taken[remarks.size()]});
  }
  int screenWidth = CamScaler::CurrentScreenInfo ? CamScaler::CurrentScreenInfo->UiFullWidth : 1920;
  Choice->MaxWidth = float(screenWidth / 2) - Choice->Indent;
  Animator->SetBool("Opend", true);
  Choice->Offer(remarks);
  Choice->EnableAfter(SelectView::WaitSecond);
}

void ReActionTalkView::OnSelectButtonClick(Object& button) {
  Choice->SetAnswer(button);
  Choice->ShowAnswer();
}

}  // namespace Kas
