#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "input/CommandRequesters.h"
#include "protocol/game/Pocketbook.h"
#include "ui/GameViewChild.h"

namespace Kas {

/// The first page of title 1's handbook, with buttons for all other pages, auto mode, help and the like.
class PbTop : public GameViewChild {
 public:
  FIELD(Ref<Auto>, AutoButton);        // shown while auto mode is disabled
  FIELD(Ref<Auto>, AutoActiveButton);  // shown while it is enabled
  /// Indexed by ButtonIndex. An entry may be none.
  FIELD(std::vector<Ref<Button>>, Buttons);
  FIELD(Ref<Object>, ChapterLabel);  // hidden if the chapter has no name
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
  /// Enables or disables a button, unless the page is closing.
  void SetInteractable(Button& button, bool isInteractable);

 private:
  enum ButtonIndex { Map, Kotodama, Present, Report, System, Regulation, AutoOff = 7, AutoOn, Log, View, Help };

  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void SetButtons(const Game::UpdateFrame& frame);
  void Enable(std::initializer_list<ButtonIndex> buttons, bool isInteractable);
  void CloseWithMenu(const Game::UpdateFrame& frame);
  Task Close();
  void Open(Game::PbRequest::PbMode page);

  Ref<ClipAnimation> animation_;
  Ref<CanvasGroup> canvasGroup_;
  int menuState_ = 0, closeStep_ = 0;
  bool isSurvival_ = false, isClosing_ = false;
};

}  // namespace Kas
