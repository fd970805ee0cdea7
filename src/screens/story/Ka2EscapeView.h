#pragma once

#include "engine/ui/Label.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The puzzles of the car that has stopped with its door locked. The core draws the shelf, what lies on it, and the
/// lock; here is what can be touched on them, and the keyboard.
class Ka2EscapeView : public CoreModeView<&Game::UpdateFrame::Ka2Escape> {
 public:
  FIELD(Ref<Object>, ItemDetail);
  FIELD(Ref<Rect>, DetailPicture);  // of the thing that is shown; others can be used on it
  FIELD(Ref<Object>, NumberUi);
  FIELD(Ref<Object>, KeyboardUi);
  FIELD(Ref<Label>, Typed);
  FIELD(Ref<CanvasGroup>, Shelf);
  FIELD(std::vector<Ref<Rect>>, DragItemIcon);  // each in its place on the shelf
  FIELD(std::vector<Ref<Object>>, Turns);       // the arrows of each dial

  SETTING(bool, LogEnabled, false);

  METHOD(OnCloseButton);
  METHOD(OnClickItemButton, Object& item);
  METHOD(OnDragItemUseStartButton);
  METHOD(OnDragItemUseDownButton, Object& item);  // while it moves
  METHOD(OnDragItemUseUpButton, Object& item);
  METHOD(OnClickNumberSelectButton, Object& dial);  // chosen, and perhaps turned by the same finger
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
  void SetDigit(int digit);
  int FindItemAt(const Object& dragged) const;
  void UseInRoom();

  static bool IsSteered();

  int detailId_ = -1, usedOn_ = -1;
  std::string password_;
  int nowDigit_ = 0;           // the dial that turns
  float turnedFrom_ = 0;       // where the finger was at the last number
  bool useDragCheck_ = false;  // a thing is held, and hasn't been moved yet
  bool isSpeaking_ = false;
};

}  // namespace Kas
