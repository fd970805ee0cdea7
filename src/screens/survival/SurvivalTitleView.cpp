#include "screens/survival/SurvivalTitleView.h"

#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "protocol/game/System.h"

namespace Kas {

REGISTER(SurvivalTitleView);

/// The second title's screen is the same one; its settings are found by its own name as well.
class Ka2SurvivalTitleView : public SurvivalTitleView {};
REGISTER(Ka2SurvivalTitleView);

/// What the modes of both titles' cores mean.
SurvivalTitleView::Part SurvivalTitleView::GetPart(int mode) {
  using enum Part;
  static constexpr Part ka1[] = {None, None, None, Entering, None, Menu, Leaving, Language, TakeSave, LoseSave};
  static constexpr Part ka2[] = {None, Entering, Entering, Entering, Menu, Leaving, TakeSave, LoseSave};
  auto parts = GameSetting::IsKa1 ? std::span<const Part>(ka1) : ka2;
  return mode >= 0 && size_t(mode) < parts.size() ? parts[size_t(mode)] : None;
}

int SurvivalTitleView::GetMode(const Game::UpdateFrame& frame) {
  return GameSetting::IsKa1 ? frame.SurvivalTitle.Mode : int(frame.Ka2SurvivalTitle.Mode);
}

void SurvivalTitleView::EnterMode(int mode, const Game::UpdateFrame&) {
  constexpr int goesOn = 2;
  auto part = GetPart(mode);
  bool isMenu = part == Part::Menu;
  selected_ = isMenu && ForceContinue ? goesOn : 0;
  TopMenu->SetActive(isMenu || part == Part::Entering);
  AskTakeSave->SetActive(part == Part::TakeSave);
  AskLostSave->SetActive(part == Part::LoseSave);
  gameViewState_.AppBrowserState.ShowSurvivalCurtain = true;
  if (part == Part::Entering && !gameViewState_.Active && ItemMax) WriteMessage(Game::DebugSurvivalItemMaxRequest());
  if (part == Part::LoseSave && GameSetting::IsKa1) WriteMessage(Game::SurvivalTitleRequest());
  for (auto& window : {TopMenu, AskTakeSave, AskLostSave})
    if (window->IsActive()) EventSystem::BeginAt(window->GetBelow<Button>()->GetObject());
}

void SurvivalTitleView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool hasEnded = !GameSetting::IsKa1 && frame.Ka2SurvivalTitle.State == GameKa2::Ka2Progress::State::EProgressStateEnd;
  gameViewState_.Active = GetPart(mode_) != Part::None && !hasEnded;
}

/// Each tap is told once.
void SurvivalTitleView::Process(int mode, const Game::UpdateFrame&) {
  using enum Part;
  auto part = GetPart(mode);
  int selected = std::exchange(selected_, 0);
  if (!GameSetting::IsKa1)
    return WriteMessage(GameKa2::Ka2UpdateSurvivalTitleRequest{.SelectTitle = part == Menu ? selected : 0,
                                                               .SelectWindow1 = part == TakeSave ? selected : 0,
                                                               .SelectWindow2 = part == LoseSave ? selected : 0});
  if (part == Menu || part == Language || part == TakeSave || (part == LoseSave && selected != 0))
    WriteMessage(Game::SurvivalTitleRequest{.Select = selected});
}

void SurvivalTitleView::OnButtonClick(Object& button) { selected_ = Util::GetId(button); }

}  // namespace Kas
