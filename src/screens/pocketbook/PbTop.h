#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "input/CommandRequesters.h"
#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The handbook's first page: the way to all others, and what else the player can ask for.
class PbTop : public GameViewChild {
 public:
  FIELD(Ref<Auto>, AutoButton);        // shown while the story doesn't read on by itself
  FIELD(Ref<Auto>, AutoActiveButton);  // and while it does
  /// By the places that the rules below name; a place may stay empty.
  FIELD(std::vector<Ref<Button>>, Buttons);
  FIELD(Ref<Object>, ChapterLabel);  // gone where the story names no chapter
  FIELD(Ref<Label>, Chapter);

  METHOD(OnMapButtonClick);
  METHOD(OnKotodamaButtonClick);
  METHOD(OnPresentButtonClick);
  METHOD(OnReportButtonClick);
  METHOD(OnRegulationButtonClick);
  METHOD(OnSystemButtonClick);
  METHOD(OnBackLogClick);
  METHOD(OnBackClick) override;
  METHOD(OnAutoFeedClick);
  METHOD(OnViewButtonClick);
  METHOD(OnHelpButtonClick);
  METHOD(QuitApplication);

  void Created() override;
  void Enabled() override;
  void Disabled() override { isClosing_ = false; }
  void UpdateView(const Game::UpdateFrame& frame) override;
  /// Nothing changes while the page closes.
  void SetInteractable(Button& button, bool isInteractable);

 private:
  enum Place { Map, Kotodama, Present, Report, System, Regulation, AutoOff = 7, AutoOn, Log, View, Help };

  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void SetButtons(const Game::UpdateFrame& frame);
  void Enable(std::initializer_list<Place> places, bool isInteractable);
  void FollowMenu(const Game::UpdateFrame& frame);
  Task GoAway();
  void Open(Game::PbRequest::PbMode page);

  Ref<ClipAnimation> animation_;
  Ref<CanvasGroup> canvasGroup_;
  int menuState_ = 0, step_ = 0;
  bool isSurvival_ = false, isClosing_ = false;
};

}  // namespace Kas
