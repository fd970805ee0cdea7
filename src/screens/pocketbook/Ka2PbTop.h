#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The first page of title 2's handbook, with buttons to everything that the story allows now.
class Ka2PbTop : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbTop::Mode> {
 public:
  FIELD(std::vector<Ref<Button>>, Buttons);  // indexed by ButtonIndex
  FIELD(Ref<Object>, PetAlert);              // shown while the pet needs something

  METHOD(OnMapButtonClick);
  METHOD(OnKotodamaButtonClick);
  METHOD(OnPresentButtonClick);
  METHOD(OnReportButtonClick);
  METHOD(OnRequlationButtonClick);
  METHOD(OnPetButtonClick);
  METHOD(OnSystemButtonClick);
  METHOD(OnBackLogClick);
  METHOD(OnAutoFeedClick);
  METHOD(OnViewButtonClick);
  METHOD(OnHelpButtonClick);
  METHOD(OnBackClick) override;

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  using Mode = enum GameKa2::Ka2PbTop::Mode;
  enum ButtonIndex { Map, Kotodama, Present, Report, Regulation, Pet, System, Auto, AutoActive, Log, View, Help };

  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  bool GetCanInput(const Game::UpdateFrame& frame) override { return GetMode(frame) == Mode::EPbTopStateMain; }
  BackButtonHandler::Predicate GetCanClickBackButton() override;

  void SetButtons(const Game::UpdateFrame& frame);
  void OfferOnlyGifts();
  void Enable(std::initializer_list<ButtonIndex> buttons, bool isInteractable);
  bool AcceptsTaps() const { return !isClosing_ && CanInput(); }
  void Open(GameKa2::Ka2PbRequest::PbMode page);

  bool isSurvival_ = false, isClosing_ = false;
};

}  // namespace Kas
