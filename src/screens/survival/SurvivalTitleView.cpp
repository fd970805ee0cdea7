#include "screens/survival/SurvivalTitleView.h"

#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "protocol/game/System.h"

namespace Kas {

REGISTER(SurvivalTitleView);
REGISTER(Ka2SurvivalTitleView);

static constexpr int continueGame = 2;

template <class Part, size_t Count>
static Part FindPart(const Part (&parts)[Count], int mode) {
  return mode >= 0 && size_t(mode) < Count ? parts[mode] : Part::None;
}

SurvivalTitleView::Part SurvivalTitleView::GetPart(int mode) const {
  using enum Part;
  static constexpr Part parts[] = {None, Between, Between,  Entering, Between,
                                   Menu, Leaving, Language, TakeSave, LoseSave};
  return FindPart(parts, mode);
}

void SurvivalTitleView::EnterMode(int mode, const Game::UpdateFrame&) {
  auto part = GetPart(mode);
  bool isMenu = part == Part::Menu;
  selected_ = isMenu && ForceContinue ? continueGame : 0;
  TopMenu->SetActive(isMenu || part == Part::Entering || part == Part::Between);
  AskLanguage->SetActive(part == Part::Language);
  AskTakeSave->SetActive(part == Part::TakeSave);
  AskLostSave->SetActive(part == Part::LoseSave);
  gameViewState_.AppBrowserState.ShowSurvivalCurtain = true;
  if (part == Part::Entering && !gameViewState_.Active && ItemMax) WriteMessage(Game::DebugSurvivalItemMaxRequest());
  part == Part::Language ? ShowBackButton() : HideBackButton();
  for (auto& window : {TopMenu, AskLanguage, AskTakeSave, AskLostSave})
    if (window->IsActive()) EventSystem::OfferFocus(window->GetInChildren<Button>()->GetObject());
}

/// In modes between two parts, the page stays as it is, shown or hidden.
void SurvivalTitleView::BeforeProcess(const Game::UpdateFrame&) {
  if (auto part = GetPart(mode_); part != Part::Between) gameViewState_.Active = part != Part::None;
}

/// Each tap is sent once.
void SurvivalTitleView::Process(int mode, const Game::UpdateFrame&) {
  SendRequest(GetPart(mode), std::exchange(selected_, 0), state_++ == 0);
}

void SurvivalTitleView::SendRequest(Part part, int selected, bool isNew) {
  using enum Part;
  if (part == Menu && ForceContinue) selected = continueGame;
  if (part == Menu || part == Language || part == TakeSave || (part == LoseSave && (isNew || selected != 0)))
    WriteMessage(Game::SurvivalTitleRequest{.Select = selected});
}

void SurvivalTitleView::OnButtonClick(Object& button) { selected_ = Util::GetId(button); }

// ---- title 2

SurvivalTitleView::Part Ka2SurvivalTitleView::GetPart(int mode) const {
  using enum Part;
  static constexpr Part parts[] = {None, Entering, Entering, Entering, Menu, Leaving, TakeSave, LoseSave};
  return FindPart(parts, mode);
}

void Ka2SurvivalTitleView::BeforeProcess(const Game::UpdateFrame& frame) {
  SurvivalTitleView::BeforeProcess(frame);
  if (frame.Ka2SurvivalTitle.State == GameKa2::Ka2Progress::State::EProgressStateEnd) gameViewState_.Active = false;
}

void Ka2SurvivalTitleView::SendRequest(Part part, int selected, bool) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalTitleRequest{.SelectTitle = part == Part::Menu ? selected : 0,
                                                      .SelectWindow1 = part == Part::TakeSave ? selected : 0,
                                                      .SelectWindow2 = part == Part::LoseSave ? selected : 0});
}

}  // namespace Kas
