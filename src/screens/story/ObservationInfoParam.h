#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Rect.h"
#include "protocol/game/Adventure.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// Something that was found by looking closely, a thing or a person: either the mark on it, or its name in the list
/// next to it. A line leads from the mark to the name.
class ObservationInfoParam : public Component {
 public:
  enum Kind { RightUp, RightDown, LeftDown, LeftUp };  // where the line leads

  FIELD(Ref<ClipAnimation>, Anim);   // "ObservationRightUpOpen" and so on
  FIELD(Ref<Image>, Name, None);     // a picture of the name
  FIELD(std::string, Names, "");     // the atlas with these pictures, such as "CommonName007"; it can be missing
  FIELD(Asset<Sprite>, Sign, None);  // shown if there is no such picture
  FIELD(Ref<Rect>, LineObj, None);
  FIELD(Ref<Object>, Lit, None);  // shown while the name is highlighted

  Game::SuperObservationInfoList::SuperObservationInfo Info;

  void SetParam(const Game::SuperObservationInfoList::SuperObservationInfo& info, Kind kind, Ref<Object> icon);
  void LateUpdate() override;

 private:
  Ref<Object> iconObj_;  // the name in the list
};

}  // namespace Kas
