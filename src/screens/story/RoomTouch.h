#pragma once

#include "core/CoreFrame.h"
#include "engine/ui/CanvasGroup.h"
#include "input/CommandRequesters.h"
#include "input/Joystick.h"
#include "input/TouchArea.h"
#include "screens/story/ObservationInfoParam.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// Touch control for the rooms that the core draws, in both titles. A short tap picks something, the stick walks, a
/// drag turns the camera, and a long press looks closely: it lists the names of up to four things around the finger.
class RoomTouch : public Component {
 public:
  FIELD(Ref<TouchArea>, CameraPad);
  FIELD(Ref<CameraCommandRequester>, Camera);  // on the same object as CameraPad
  FIELD(Ref<Joystick>, Stick);
  FIELD(Ref<CanvasGroup>, Filter);               // fades in during a long press
  FIELD(Ref<Object>, Widget);                    // the list of names
  FIELD(Ref<Object>, Cancel, None);              // closes the list
  FIELD(Ref<Rect>, ButtonRoot);                  // holds both columns of names; moves to where the finger was
  FIELD(Ref<PoolBehaviour>, BaseObsItem);        // creates the marks
  FIELD(Ref<PoolBehaviour>, BaseObsListButton);  // creates the names
  FIELD(Ref<Rect>, Right);                       // the two columns of names
  FIELD(Ref<Rect>, Left);

  FIELD(float, EdgeMargin, 400);  // if an edge is closer than this, all names go to the other side

  METHOD(OnTap);
  METHOD(OnClickObsButton, Object& button);
  METHOD(OnClickCanceButton);

  /// Sends the core the direction of the stick. Call it once in each core frame.
  void Walk();
  /// Returns the position of a new tap, once: (0, 0) is the screen's bottom left corner, (1, 1) the top right one.
  std::optional<Vector2> TakeTap();
  /// Looks closely once a finger has rested long enough. `isAllowed` is false while that isn't possible.
  void CheckLongPress(bool isAllowed);

  /// Sends the core what was picked, and stops looking closely. Without a colour, as when a name was chosen, the
  /// previous colour is sent again.
  void Select(int id, std::optional<int> color = {});

  /// Also passes presses on the picture to the message window behind it.
  void ShareTouches(Ref<TouchArea> messages) { CameraPad->SiblingTouchArea = messages; }
  /// Ignores taps and long presses for some seconds: after a pick, after a message, and after the handbook.
  void Block(double seconds = 0.6) { blockedUntil_ = Time::Game + seconds; }
  bool IsObserving() const { return isObserving_; }
  void Setup(const Game::SuperObservationInfoList& list);
  void StopObserving();

  void Start() override;
  void Update() override;
  void Disabled() override;

 private:
  using Info = Game::SuperObservationInfoList::SuperObservationInfo;
  void ShowFilter(double alpha);
  void Observe();
  void PlaceNames(float edge);
  void AddObsItem(const Info& info, ObservationInfoParam::Kind kind);

  double blockedUntil_ = 0;
  Vector2 tap_;
  CoreEdge isTapped_;
  double expiredPress_ = 0;   // start time of a press that can no longer become a long one
  Vector2 observedPosition_;  // where the finger rested
  bool isObserving_ = false;
  ScreenLocker::BackKeyHandler backKey_;
  int pickedColor_ = 0;           // of what was picked last
  float rightX_ = 0, leftX_ = 0;  // the columns' usual distance from the finger
};

}  // namespace Kas
