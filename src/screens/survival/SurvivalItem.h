#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "screens/survival/SurvivalCamp.h"

namespace Kas {

/// A thing of the camp as a tile.
class SurvivalItem : public Component {
 public:
  FIELD(Ref<Image>, Icon);
  FIELD(std::string, Atlas);       // has a picture for each kind of things
  FIELD(std::string, Things, "");  // an atlas of the story's own ones
  FIELD(Ref<Object>, Unknown);     // in its place
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, Num);
  FIELD(Ref<CanvasGroup>, Group);  // faint when there is none, or when none can be made
  FIELD(Ref<UIPlayable>, Anima);   // "Flash" when one is made

  SurvivalCamp::Item ItemInfo;

  void Show(const SurvivalCamp::Item& item, bool isThere);
  void Flash() { Anima->Play("Flash"); }
};

}  // namespace Kas
