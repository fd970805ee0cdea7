#include "screens/story/Ka2SelectView.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "engine/async/Tween.h"

namespace Kas {

REGISTER(Ka2SelectView);

static bool IsSurvival(const Game::UpdateFrame& frame) { return frame.ScriptCtr.GameMode == 1; }

void Ka2SelectView::Created() {
  BaseGameView::Created();
  canvasGroup_ = Contents->Get<CanvasGroup>();
  activeChoice_ = Choice;
  SetInputActive(false);
}

void Ka2SelectView::SetInputActive(bool isActive) {
  canvasGroup_->BlocksPointers = canvasGroup_->Interactable = isActive;
  if (!isActive) SvChoice->SetActive(false);
}

// ---- the core's modes

/// Once shown, the screen stays active until CloseLater, since a core may leave a choice at any point.
void Ka2SelectView::BeforeProcess(const Game::UpdateFrame& frame) {
  auto& isActive = gameViewState_.Active;
  isActive = GameSetting::TouchEnabled && (isActive || frame.ScriptCtr.SelectMode > 0);
}

void Ka2SelectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Closed:
      CloseLater();
      ReleaseMenuButton();
      ReleaseBacklogButton();
      break;
    case Opening:
      Animator->SetBool("Opend", false);  // the previous answers may still be visible
      SetInputActive(false);
      break;
    case Preparing:
      HideMenuButtonImmediately();
      HideBacklogButtonImmediately();
      break;
    case Offering:
      SetUp(frame);
      break;
    case Choosing:
      activeChoice_->EnableAfter((activeChoice_->IsYesNo() ? WaitSecondForYesNo : WaitSecond) +
                                 AnswerList::ExtraSeconds);
      break;
    case Chosen:
      SetInputActive(false);
      activeChoice_->ShowAnswer(frame.ScriptCtr.SelectPos + 1);
      break;
    case Survival:
      reserveEnter_ = false;
      activeChoice_->EnableAfter(0);
      HideBacklogButton();
      HideMenuButton();
      SvChoice->SetActive(true);
      break;
  }
}

void Ka2SelectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Choosing) activeChoice_->Disable();
  if (mode == Survival) SetInputActive(false);
}

void Ka2SelectView::Process(int mode, const Game::UpdateFrame&) {
  GameKa2::Ka2UpdateSelectRequest request;
  if (mode == Choosing && Animator->IsInState("Idle")) Animator->SetBool("Opend", true);
  if (mode == Choosing || mode == Survival) request.Select = TakeAnswer();
  if (mode == Chosen) CloseLater();
  if (mode == Survival && std::exchange(reserveEnter_, request.Select > 0))  // confirms the answer one frame later
    CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
  WriteMessage(request);
}

int Ka2SelectView::TakeAnswer() {
  auto answer = activeChoice_->TakeAnswer();
  if (!answer) return 0;
  SetInputActive(true);
  return std::max(*answer, 0);
}

void Ka2SelectView::CloseLater() {
  CallLater(*this, 0.5, [this] {
    if (mode_ != Closed && mode_ != Chosen && mode_ != Leaving) return;  // the next choice has begun
    Animator->SetBool("Opend", false);
    gameViewState_.Active = false;
  });
}

// ---- the answers

void Ka2SelectView::SetUp(const Game::UpdateFrame& frame) {
  bool isTitle = frame.Ka2HsSequence.Mode == GameKa2::Ka2HsSequence::Mode::ESequence_Type_Title;
  Choice->GetObject().SetActive(!isTitle);
  TitleChoice->GetObject().SetActive(isTitle);
  activeChoice_ = isTitle ? TitleChoice : Choice;
  SetButtonSprite(frame);
  bool isRaised = AppUtil::IsSpfFlgTrue(frame.Ka2ScriptData.SpfFlg, Game::SCDATA_SPF_SAIBAN_SET);
  Choice->Bottom = isRaised ? ButtonBase->GetRect().Position.Y : Bottom;
  bool isSurvival = IsSurvival(frame) && int(frame.Ka2HsTrial.Mode) == 0;
  Choice->Gap = IsSurvival(frame) ? SurvivalGap : 0;
  Choice->NewColor = isSurvival ? SurvivalColor : NewColor;
  Choice->TakenColor = isSurvival ? SurvivalTakenColor : TakenColor;
  ButtonBase->ButtonImage->Color = isSurvival ? SurvivalPlateColor : PlateColor;
  std::vector<AnswerList::Answer> answers;
  for (auto& [name, isTaken] : frame.ScriptCtr.Choice.Values)
    answers.push_back({AppUtil::UnicodeToString(name), isTaken});
  Animator->SetBool("Opend", true);
  activeChoice_->Offer(answers);
}

/// Chooses the pictures behind the answers. Trials and survival mode have their own; in the story, their highlight
/// changes along with the message window's.
void Ka2SelectView::SetButtonSprite(const Game::UpdateFrame& frame) {
  auto set = [this](std::string_view normal, std::string_view flash) {
    auto get = [this](std::string_view name) { return Asset<Sprite>::Get(fmt::format("{}/{}", SpriteAtlas, name)); };
    ButtonBase->SetSprite(get(normal), get(flash));
  };
  if (int(frame.Ka2HsTrial.Mode) != 0) return set("TrialChoicePl001", "TrialChoicePl000");
  if (IsSurvival(frame)) return set("SvChoicePl001", "SvChoicePl000");
  constexpr const char* flashes[] = {"AdvChoicePl000", "AdvChoicePl001", "AdvChoicePl000",
                                     "AdvChoicePl001", "AdvChoicePl002", "AdvChoicePl002"};
  int time = AppUtil::GetWord(frame.Ka2ScriptData.WakData, Game::SCDATA_WAK_TIME);
  if (time >= 0 && size_t(time) < std::size(flashes)) set("AdvChoicePl005", flashes[time]);
}

}  // namespace Kas
