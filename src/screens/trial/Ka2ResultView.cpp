#include "screens/trial/Ka2ResultView.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/ui/Layout.h"

namespace Kas {

REGISTER(Ka2ResultView);

using enum Game::KaCtrl;

void Ka2ResultView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  bool isAfterHearing = frame.Ka2AdvResult.Type == GameKa2::Ka2AdvResult::Type::EResultTypeSaiban;
  switch (mode) {
    case Mode::EResultStateInit:
      reserveEnter_ = false;
      return HideBackButton();
    case Mode::EResultStateLoading:
      NextButton->SetActive(false);
      return MakeButtons(frame.Ka2AdvResult.PhaseMax);
    case Mode::EResultStateMain:
      Top->Clear();
      Top->GetObject().SetActive(true);
      NextButton->SetActive(isAfterHearing);
      return isAfterHearing ? HideBackButton() : ShowBackButton();
    case Mode::EResultStateDetails:
      NextButton->SetActive(false);
      return ShowBackButton();
    default:
      return HideBackButton();
  }
}

void Ka2ResultView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode != Mode::EResultStateMain) return;
  Top->GetObject().SetActive(false);
  NextButton->SetActive(false);
}

/// Creates a button for each part. If there are many, they are narrower.
void Ka2ResultView::MakeButtons(int count) {
  constexpr int maxCount = 40;
  count = std::min(count, maxCount);
  ButtonBase->DestroyAll();
  Top->GetObject().SetActive(false);
  float gap = Top->GetObject().Get<Layout>()->Gap, rowWidth = Top->GetRect().GetFullSize().X + gap;
  for (int phase = 1; phase <= count; ++phase) {
    auto& button = ButtonBase->Create();
    button.Name = fmt::format("Button:{}", phase);
    float& width = button.Get<Rect>()->Size.X;
    width = std::min(width, rowWidth / float(count) - gap);
  }
}

void Ka2ResultView::Process(Mode mode, const Game::UpdateFrame&) {
  GameKa2::Ka2UpdateAdvResultRequest request;
  if (mode == Mode::EResultStateMain) request.Select = Top->Getvalue(true);
  if (mode == Mode::EResultStateFrameInGradeWait && TouchHandler->IsPushing())
    CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
  WriteMessage(request);
  if (std::exchange(reserveEnter_, request.Select > 0)) CoreFrame::PushKeyControl(CtrlReload);
}

void Ka2ResultView::OnNextButtonClick() { CoreFrame::PushKeyControl(CtrlMenuEnter); }

}  // namespace Kas
