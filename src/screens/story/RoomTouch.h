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

/// What fingers do in a room that the core draws, in both titles: a short tap picks, a stick walks, and a finger that
/// rests looks closely: then up to four things around it get their names in a list. Drags are the camera's.
class RoomTouch : public Component {
 public:
  FIELD(Ref<TouchArea>, CameraPad);
  FIELD(Ref<CameraCommandRequester>, Camera);  // on it
  FIELD(Ref<Joystick>, Stick);
  FIELD(Ref<CanvasGroup>, Filter);               // comes up while a finger rests
  FIELD(Ref<Object>, Widget);                    // the list
  FIELD(Ref<Object>, Cancel, None);              // its way out
  FIELD(Ref<Rect>, ButtonRoot);                  // stands where the finger was
  FIELD(Ref<PoolBehaviour>, BaseObsItem);        // marks
  FIELD(Ref<PoolBehaviour>, BaseObsListButton);  // names
  FIELD(Ref<Rect>, Right);                       // the two columns of names
  FIELD(Ref<Rect>, Left);

  FIELD(float, EdgeMargin, 400);  // this near to an edge all names stand on the other side

  METHOD(OnTap);
  METHOD(OnClickObsButton, Object& button);
  METHOD(OnClickCanceButton);

  /// What a screen asks once a core frame.
  void Walk();
  /// The point that was tapped, in parts of the screen from its lower left corner.
  std::optional<Vector2> TakeTap();
  /// Begins to look closely where a finger rests; false: not now.
  void CheckLongPress(bool isAllowed);

  /// Tells the core what was picked, which ends looking closely. Names that were chosen have no colour: the last one
  /// stays.
  void Select(int id, std::optional<int> color = {});

  /// Presses on the picture are also the message window's, which lies below it.
  void ShareTouches(Ref<TouchArea> messages) { CameraPad->SiblingTouchArea = messages; }
  /// For some seconds nothing is picked or looked at closely: after a pick, a message, and the handbook.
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
  double spentPress_ = 0;  // when it began, from which nobody looks closely any more
  Vector2 observed_;       // where the finger rested
  bool isObserving_ = false;
  ScreenLocker::BackKeyHandler backKey_;
  int color_ = 0;               // of what was picked last
  float right_ = 0, left_ = 0;  // where the columns of names stand beside the finger
};

}  // namespace Kas
