#pragma once

#include "engine/ui/Label.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The puzzles in the locked car. The core draws the shelf, the things on it, and the lock. This screen adds the touch
/// controls for them, and a keyboard for the password.
class Ka2EscapeView : public CoreModeView<&Game::UpdateFrame::Ka2Escape> {
 public:
  FIELD(Ref<Object>, ItemDetail);
  FIELD(Ref<Rect>, DetailPicture);  // the enlarged thing; other things can be dropped on it
  FIELD(Ref<Object>, NumberUi);
  FIELD(Ref<Object>, KeyboardUi);
  FIELD(Ref<Label>, Typed);
  FIELD(Ref<CanvasGroup>, Shelf);
  FIELD(std::vector<Ref<Rect>>, DragItemIcon);  // the things on the shelf, which can be dragged
  FIELD(std::vector<Ref<Object>>, DialArrows);  // the arrows of each dial

  SETTING(bool, LogEnabled, false);

  METHOD(OnCloseButton);
  METHOD(OnClickItemButton, Object& item);
  METHOD(OnDragItemUseStartButton);
  METHOD(OnDragItemUseDownButton, Object& item);  // called while the thing is dragged
  METHOD(OnDragItemUseUpButton, Object& item);
  METHOD(OnClickNumberSelectButton, Object& dial);  // selects a dial; the same finger can then turn it
  METHOD(OnDragNumber);
  METHOD(OnClickNumberUpButton);
  METHOD(OnClickNumberDownButton);
  METHOD(OnClickNumberOKButton);
  METHOD(OnClickKeyboardButton, Object& key);
  METHOD(OnClickKeyboardBSButton);
  METHOD(OnClickKeyboardOKButton);

  void Destroyed() override;

 private:
  using Escape = GameKa2::Ka2Escape;

  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void ShowButtons(const Game::UpdateFrame& frame);
  void SetPassword(const std::string& password);
  void SelectDial(int dial);
  int FindItemAt(const Object& dragged) const;
  void UseInRoom();

  static bool IsDirectionPressed();

  int detailId_ = -1, dropTargetId_ = -1;
  std::string password_;
  int selectedDial_ = 0;       // the selected dial, or -1
  float lastTurnY_ = 0;        // where the finger was when the number last changed
  bool isUsePending_ = false;  // a thing is held, but hasn't been moved far enough to be used
  bool isSpeaking_ = false;
};

}  // namespace Kas
