#include "screens/story/SelectView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(SelectView);

static constexpr int galleryPlays = 2;

int SelectView::GetMode(const Game::UpdateFrame& frame) {
  int gallery = frame.UpdateShinmitsuEventGallery.Mode;
  bool wasReplay = isReplay_;
  if (gallery != 0) isReplay_ = gallery == galleryPlays;
  bool isReplayLeft = wasReplay && !isReplay_;  // whoever leaves a replayed event leaves its choice as well
  return isReplayLeft && mode_ != Hidden ? Closing : frame.ScriptCtr.SelectMode;
}

void SelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Choosing) Choice->Close();
}

void SelectView::EnterMode(int mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Choosing:
      Choice->Open((Choice->IsYesNo() ? WaitSecondForYesNo : WaitSecond) + AnswerStair::Slack);
      break;
    case Chosen:
      Choice->ShowAnswer();
      break;
    case Closing:
    case Hidden:  // also when the core leaves out the one before
      if (!Animator->GetBool("Opend")) break;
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
}

void SelectView::Choose() {
  HideMenuButton();
  HideBacklogButton();
  if (auto answer = Choice->TakeAnswer())
    WriteMessage(Game::UpdateMessageRequest{.Selected = AutoSelect > 0 ? AutoSelect : *answer});
}

}  // namespace Kas
