#include "screens/story/SelectView.h"

#include "core/AppUtil.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(SelectView);

static constexpr int galleryPlaying = 2;

int SelectView::GetMode(const Game::UpdateFrame& frame) {
  int galleryMode = frame.UpdateShinmitsuEventGallery.Mode;
  bool wasReplay = isReplay_;
  if (galleryMode != 0) isReplay_ = galleryMode == galleryPlaying;
  bool hasLeftReplay = wasReplay && !isReplay_;  // leaving a replayed event also ends its choice
  return hasLeftReplay && mode_ != Hidden ? Closing : frame.ScriptCtr.SelectMode;
}

void SelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Choosing) Choice->Disable();
}

void SelectView::EnterMode(int mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Choosing:
      Choice->EnableAfter((Choice->IsYesNo() ? WaitSecondForYesNo : WaitSecond) + AnswerList::ExtraSeconds);
      break;
    case Chosen:
      Choice->ShowAnswer();
      break;
    case Closing:
    case Hidden:  // some cores skip Closing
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
  std::vector<AnswerList::Answer> answers;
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
