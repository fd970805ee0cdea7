#include "screens/pocketbook/Ka2PbTop.h"

#include <algorithm>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"
#include "protocol/game_ka2/Survival.h"

namespace Kas {

REGISTER(Ka2PbTop);

using PbMode = GameKa2::Ka2PbRequest::PbMode;

void Ka2PbTop::Enabled() {
  Ka2PocketbookViewChild::Enabled();
  isClosing_ = false;
  GetObject().Get<ClipAnimation>()->Replay();
}

Ka2PbTop::Mode Ka2PbTop::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuTop));
}

BackButtonHandler::Predicate Ka2PbTop::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) { return GetCanInput(frame); };
}

void Ka2PbTop::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EPbTopStateMain) {
    WriteMessage(GameKa2::Ka2PbRequest{.Mode = PbMode::Top});
  } else if (mode == Mode::EPbTopStateFrameOut) {
    isClosing_ = true;
    GetObject().Get<ClipAnimation>()->Replay(-2);
    ResourceCache::ReleaseAll();
  }
}

// ---- which buttons are enabled

void Ka2PbTop::UpdateView(const Game::UpdateFrame& frame) {
  isSurvival_ = frame.UpdateSurvival.IsActive || frame.ScriptCtr.GameMode == 1;
  if (!isClosing_) SetButtons(frame);
  UpdateGame(frame);
}

/// Later rules override earlier ones.
void Ka2PbTop::SetButtons(const Game::UpdateFrame& frame) {
  bool isAuto = Ka2State::IsAuto(frame);
  Buttons.at(AutoActive)->GetObject().SetActive(isAuto);
  Buttons.at(Auto)->GetObject().SetActive(!isAuto);
  PetAlert->SetActive(frame.Ka2Savedata.Ka2AdventureData.PetGlowFlg);

  const auto pages = {Map, Kotodama, Present, Report, Regulation, Pet, System};
  auto& script = frame.Ka2ScriptData;
  int flags = AppUtil::GetWord(script.FlgData, Game::SCDATA_FLG_POCKET_BOOK);
  auto& friendships = frame.Ka2Savedata.Ka2AdventureData.ProfLevel;
  bool hasFriends = std::any_of(friendships.begin(), friendships.end(), [](int level) { return level != 0; });
  if (flags & Game::SCDATA_FLG_PB_OPEN) {
    Enable({Report, Present, Pet, Regulation}, hasFriends);
    Enable({Map}, flags & Game::SCDATA_FLG_PB_MAP);
    Enable({Kotodama}, flags & Game::SCDATA_FLG_PB_KOTODAMA && script.KotodamaNumGet > 0);
    Enable({System}, true);
  } else {
    Enable(pages, false);
  }
  Enable({Auto, AutoActive, View}, Ka2State::IsMessageWindowOpen(frame));
  Enable({Help}, flags & Game::SCDATA_FLG_PB_CONTROL);
  Enable({Log}, true);

  constexpr int prizes = 20;
  if (frame.Ka2Lotterbox.Mode == prizes) OfferOnlyGifts();

  constexpr int debateTalk = 22, debateEnd = 25, duelStart = 200, duelEnd = 210;
  // The first and last mode of each of the trial's games. In the modes after LastSilent, somebody speaks.
  constexpr struct {
    int First, Last, LastSilent;
  } games[] = {{12, 25, 21}, {130, 137, 137}, {160, 167, 167}, {140, 146, 146}, {duelStart, 212, duelEnd}};
  int trialMode = int(frame.Ka2HsTrial.Mode);
  for (auto& game : games) {
    if (trialMode < game.First || trialMode > game.Last) continue;
    Enable(pages, true);
    Enable({Map}, false);
    if (trialMode <= game.LastSilent) Enable({Auto, AutoActive, View}, false);
  }
  if (trialMode >= debateTalk && trialMode <= debateEnd) Enable({Auto, AutoActive, View}, true);
  constexpr int lastDrawings = 300, drawingsTalk = 304;
  int drawingsMode = frame.Ka2ClimaxInfer.Mode;
  bool isDuel = trialMode >= duelStart && trialMode <= duelEnd;
  if (!isDuel && ((drawingsMode >= 1 && drawingsMode <= lastDrawings) || drawingsMode == drawingsTalk)) {
    Enable({Auto, AutoActive}, drawingsMode == drawingsTalk);
    Enable({View}, false);
  }

  if (frame.Ka2HsMainMenu.Mode == decltype(frame.Ka2HsMainMenu.Mode)::EMainMenuStateVendingMachine) OfferOnlyGifts();
  if (isSurvival_) {
    constexpr int atHome = 100;
    Enable({Help}, frame.ScriptCtr.SurvivalMode == atHome);
    Enable({Map}, false);
  }
  if (int(frame.Ka2AdvVending.Mode) > 0) OfferOnlyGifts();
  bool isSomebodyElse = AppUtil::GetWord(script.WakData, Game::SCDATA_WAK_PLAYER) != 0;
  if (isSomebodyElse) Enable({Kotodama, Report, Present, Pet}, false);
}

/// Enables only what the player needs at a machine that sells gifts or gives them away.
void Ka2PbTop::OfferOnlyGifts() {
  Enable({Map, Kotodama, Report, Regulation, Pet, System, Log}, false);
  Enable({Present, Help}, true);
}

void Ka2PbTop::Enable(std::initializer_list<ButtonIndex> buttons, bool isInteractable) {
  for (auto button : buttons) Buttons.at(button)->Interactable = isInteractable;
}

// ---- the buttons

void Ka2PbTop::Open(PbMode page) {
  if (AcceptsTaps()) WriteMessage(GameKa2::Ka2PbRequest{.Mode = page});
}
void Ka2PbTop::OnMapButtonClick() { Open(PbMode::Map); }
void Ka2PbTop::OnKotodamaButtonClick() { Open(PbMode::Kotodama); }
void Ka2PbTop::OnPresentButtonClick() { Open(PbMode::Present); }
void Ka2PbTop::OnReportButtonClick() { Open(PbMode::Report); }
void Ka2PbTop::OnRequlationButtonClick() { Open(PbMode::Regulation); }
void Ka2PbTop::OnPetButtonClick() { Open(PbMode::Pet); }
void Ka2PbTop::OnSystemButtonClick() { Open(PbMode::System); }
void Ka2PbTop::OnBackLogClick() { Open(PbMode::BackLog); }

void Ka2PbTop::OnBackClick() {
  if (!isClosing_) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack);
}

void Ka2PbTop::OnAutoFeedClick() {
  if (!AcceptsTaps()) return;
  WriteMessage(Game::MessageAutoRequest{});
  OnBackClick();
}

void Ka2PbTop::OnViewButtonClick() {
  if (!AcceptsTaps()) return;
  Enable({View}, false);
  WriteMessage(Game::HideWindowRequest{.Hide = true});
  OnBackClick();
}

void Ka2PbTop::OnHelpButtonClick() {
  if (!AcceptsTaps()) return;
  Enable({Help}, false);
  if (isSurvival_) WriteMessage(GameKa2::Ka2UpdateSurvivalActionSelectRequest{.HelpRequest = true});
  else WriteMessage(Game::HelpRequest{.Open = true});
  OnBackClick();
}

}  // namespace Kas
