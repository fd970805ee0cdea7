#include "screens/story/Ka2DiffWindowView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"

namespace Kas {

REGISTER(Ka2DiffWindowView);

void Ka2DiffWindowView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = GameSetting::TouchEnabled && mode_ != Mode::EdiffWindowStateInit;
}

static Ref<SelectButton> Find(const std::vector<Ref<SelectButton>>& row, int difficulty) {
  return difficulty >= 0 && size_t(difficulty) < row.size() ? row[size_t(difficulty)] : None;
}

void Ka2DiffWindowView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  bool isOpen = mode >= Mode::EdiffWindowStateFrameIn && mode <= Mode::EdiffWindowStateMain;
  if (!isOpen) return Dialog->DeActivate();
  if (mode != Mode::EdiffWindowStateFrameIn || !GameSetting::TouchEnabled) return;
  auto& option = frame.Ka2SystemData.Option;
  SelectButton::SelectOnly(SelectInference, Find(SelectInference, option.InferenceDifficulty));
  SelectButton::SelectOnly(SelectAction, Find(SelectAction, option.ActionDifficulty));
  Dialog->Text->Text.clear();
  Dialog->Activate();
}

void Ka2DiffWindowView::Process(Mode mode, const Game::UpdateFrame& frame) {
  GameKa2::Ka2UpdateDiffWindowRequest request;
  if (mode == Mode::EdiffWindowStateMain) {
    if (state_++ == 0) Dialog->EnableAnswers();
    Dialog->Text->Text = AppUtil::UnicodeToString(frame.Ka2Diff_Window.Desc);
    request = {.SelectInference = selectInference_, .SelectAction = selectAction_};
  }
  WriteMessage(request);
  selectInference_ = selectAction_ = 0;
}

void Ka2DiffWindowView::OnInferenceClick(const Ref<SelectButton>& button) {
  SelectButton::SelectOnly(SelectInference, button);
  selectInference_ = Util::GetId(*button);
}
void Ka2DiffWindowView::OnActionClick(const Ref<SelectButton>& button) {
  SelectButton::SelectOnly(SelectAction, button);
  selectAction_ = Util::GetId(*button);
}
void Ka2DiffWindowView::OnOkClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
