#include "screens/pocketbook/PbSystem.h"

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/game/System.h"
#include "screens/pocketbook/BookPage.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbSystem);

using Request = Game::SystemRequest;

bool PbSystem::CanSave(const Game::UpdateFrame& frame) {
  auto& script = frame.ScriptData;
  if (frame.ScriptCtr.BriefingMode > 0 || AppUtil::IsSpfFlgTrue(script.SpfFlg, Game::SCDATA_SPF_KOTODAMA_SELECT))
    return frame.CanSave;
  return AppUtil::GetWord(script.FlgData, Game::SCDATA_FLG_POCKET_BOOK) & Game::SCDATA_FLG_PB_SAVE;
}

void PbSystem::UpdateView(const Game::UpdateFrame& frame) {
  auto& top = *GameViews::Get<PocketbookView>().PbTop;
  for (auto& button : {SaveButton, LoadButton}) top.SetInteractable(*button, CanSave(frame));
  constexpr int thisPage = 6, optionsPage = 10;  // the options are in front of this page
  bool isBelowOptions = frame.PbState.Current == optionsPage;
  isFrameOut_ |= isBelowOptions;  // keeps this page from closing with them
  UpdateGame(frame);
  bool wantsToLoad = std::exchange(wantsToLoad_, false);
  if (!Ka1State::IsPageSettled(frame)) return;
  WriteMessage(Request{.LoadButtonClicked = wantsToLoad});
  if (isBelowOptions || !CanvasGroup::IsInteractable(GetObject())) return;
  auto pending = std::exchange(pendingButton_, {});
  if (frame.PbState.Current == thisPage) Press(pending);
}

void PbSystem::Press(const std::string& name) {
  for (auto& button : {SaveButton, LoadButton, TitleButton})
    if (button->GetObject().Name == name) button->Press();
}

BackButtonHandler::Predicate PbSystem::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return frame.Ka1PbSystem.Mode == Mode::PbTopsysMain && Ka1State::IsPageSettled(frame);
  };
}

void PbSystem::OnBackClick() {
  if (pause_.TryTap()) BookPage::Leave();
}

void PbSystem::OnSaveButtonClick() {
  if (pause_.TryTap()) WriteMessage(Request{.SaveButtonClicked = true});
}
void PbSystem::OnLoadButtonClick() { wantsToLoad_ = true; }
void PbSystem::OnOptionButtonClick() {
  if (pause_.TryTap()) WriteMessage(Request{.OptionButtonClicked = true});
}
void PbSystem::OnTitleButtonClick() {
  if (pause_.TryTap()) WriteMessage(Request{.TitlebackButtonClicked = true});
}
void PbSystem::Cllose() { GetObject().SetActive(false); }

}  // namespace Kas
