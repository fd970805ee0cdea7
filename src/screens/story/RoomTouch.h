#pragma once

#include <algorithm>

#include "core/CoreFrame.h"
#include "engine/platform/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "input/Joystick.h"
#include "input/TouchArea.h"
#include "screens/story/ObservationInfoParam.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// What fingers do in a room that the core draws, in both titles: a drag looks around, a short tap picks, a stick
/// walks, and a finger that rests looks closely: then up to four things around it get their names in a list.
class RoomTouch : public Component {
 public:
  FIELD(Ref<TouchArea>, CameraPad);
  FIELD(Ref<Joystick>, Stick);
  FIELD(Ref<CanvasGroup>, Filter);               // comes up while a finger rests
  FIELD(Ref<Object>, Widget);                    // the list
  FIELD(Ref<Object>, Cancel, None);              // its way out
  FIELD(Ref<Rect>, ButtonRoot);                  // stands where the finger was
  FIELD(Ref<PoolBehaviour>, BaseObsItem);        // marks
  FIELD(Ref<PoolBehaviour>, BaseObsListButton);  // names
  FIELD(Ref<Rect>, Right);                       // the two columns of names
  FIELD(Ref<Rect>, Left);

  FIELD(float, Speed, 0.5f);      // of the camera
  FIELD(float, EdgeMargin, 400);  // this near to an edge all names stand on the other side

  METHOD(OnClickObsButton, Object& button);
  METHOD(OnClickCanceButton);
  METHOD(OnClickInRing);

  static constexpr double PickPause = 0.6;  // seconds, after a pick

  /// What a screen asks once a core frame.
  void Walk();
  void MoveCamera();
  /// The point that was tapped, in parts of the screen from its lower left corner.
  std::optional<Vector2> TakeTap();
  /// Begins to look closely where a finger rests; false: not now.
  void CheckLongPress(bool isAllowed);

  /// Tells the core what was picked, which ends looking closely. Names that were chosen have no colour: the last one
  /// stays.
  void Select(int id, std::optional<int> color = {});

  /// Presses on the picture are also the message window's, which lies below it.
  void ShareTouches(Ref<TouchArea> messages) { CameraPad->SiblingTouchArea = messages; }
  /// For some seconds nothing can be picked: it was meant for something else.
  void Block(double seconds = PickPause) {
    blockedUntil_ = std::max(blockedUntil_, Time::Game + seconds);
    isTapWaiting_ = false;
  }
  /// For some seconds a tap waits its turn, since the core still thinks about the last one.
  void Delay(double seconds) { delayedUntil_ = Time::Game + seconds; }
  bool IsObserving() const { return isObserving_; }
  void Setup(const Game::SuperObservationInfoList& list);
  void StopObserving();

  void Start() override;
  void Update() override;
  void Disabled() override;

 private:
  using Info = Game::SuperObservationInfoList::SuperObservationInfo;
  void FollowFinger();
  bool IsFree() const { return Time::Game > std::max(blockedUntil_, delayedUntil_); }
  void ShowFilter(double alpha);
  void Observe();
  void Choose(const Info& info);
  void PlaceNames(float edge);
  void AddObsItem(const Info& info, ObservationInfoParam::Kind kind);
  void StopCamera();
  float GetWayFromPress(const Touch& touch) const;

  double pressedAt_ = 0, blockedUntil_ = 0, delayedUntil_ = 0;
  Vector2 pressPoint_, lastPad_, tap_;
  CoreEdge isTapped_;
  bool isTapWaiting_ = false;
  bool isPressOnPad_ = false;
  bool isResting_ = false;  // since the press began
  bool isObserving_ = false;
  ScreenLocker::BackKeyHandler backKey_;
  bool isCameraHeld_ = false, isStopDue_ = false;
  int idleFrames_ = 0;
  int color_ = 0;               // of what was picked last
  float right_ = 0, left_ = 0;  // where the columns of names stand beside the finger
};

}  // namespace Kas
