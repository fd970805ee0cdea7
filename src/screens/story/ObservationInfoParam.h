#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Rect.h"
#include "protocol/game/Adventure.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// A thing or a person that was found by looking closely: the mark on it, or its name in the list beside it. A line
/// leads from the mark to the name.
class ObservationInfoParam : public Component {
 public:
  enum Kind { RightUp, RightDown, LeftDown, LeftUp };  // where the line leads

  FIELD(Ref<ClipAnimation>, Anim);   // "ObservationRightUpOpen" and so on
  FIELD(Ref<Image>, Name, None);     // a plate
  FIELD(std::string, Names, "");     // an atlas of plates, if the content brings it: "CommonName007"
  FIELD(Asset<Sprite>, Sign, None);  // for what has none
  FIELD(Ref<Rect>, LineObj, None);
  FIELD(Ref<Object>, Lit, None);  // while the name is chosen

  Game::SuperObservationInfoList::SuperObservationInfo Info;

  void SetParam(const Game::SuperObservationInfoList::SuperObservationInfo& info, Kind kind, Ref<Object> icon);
  void LateUpdate() override;

 private:
  Ref<Object> iconObj_;  // the name in the list
};

}  // namespace Kas
