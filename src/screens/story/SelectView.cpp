#include "screens/story/SelectView.h"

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
  if (mode == Choosing) Choice->SetInteractable(false);
}

void SelectView::EnterMode(int mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Choosing:
      choosingSince_ = Time::Game;
      isReady_ = false;
      answer_ = -1;
      break;
    case Chosen:
      if (!tappedRow_) break;
      tappedRow_->Enter();
      tappedRow_->EnterAnimation->PlayAnimation();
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
  Choice->Top = Choice->GetObject().Get<Rect>()->Position.Y = script.GameMode == 0 ? Height : SurvivalHeight;
  std::vector<AnswerStair::Answer> answers;
  for (auto& [name, isTaken] : script.Choice.Values) {
    auto text = name;
    std::erase_if(text, [](int unit) { return unit == u'【' || unit == u'】'; });
    answers.push_back({AppUtil::UnicodeToString(text), isTaken});
  }
  Animator->SetBool("Opend", true);
  Choice->Offer(answers);
  isYesNo_ = Choice->IsYesNo();
}

/// Taps count only after a moment, so that nobody chooses by skipping through the text.
void SelectView::Choose() {
  HideMenuButton();
  HideBacklogButton();
  if (!isReady_) {
    double wait = (isYesNo_ ? WaitSecondForYesNo : WaitSecond) + slack;
    isReady_ = Time::Game >= choosingSince_ + wait;
    if (!isReady_) return;
    Choice->SetInteractable(true);
    if (auto& rows = Choice->GetRows(); !rows.empty()) EventSystem::BeginAt(rows.front()->Button->GetObject());
    return;
  }
  WriteMessage(Game::UpdateMessageRequest{.Selected = AutoSelect > 0 ? AutoSelect : answer_});
  answer_ = -1;
}

void SelectView::OnSelectButtonClick(Object& button) {
  answer_ = Util::GetId(button);
  tappedRow_ = button.GetParent()->Get<ChoiceButton>();
}

}  // namespace Kas
