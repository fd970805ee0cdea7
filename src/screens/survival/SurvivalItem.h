#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "screens/survival/SurvivalCamp.h"

namespace Kas {

/// A tile that shows one of the camp's things.
class SurvivalItem : public Component {
 public:
  FIELD(Ref<Image>, Icon);
  FIELD(std::string, Atlas);       // the atlas with a picture for each kind of thing
  FIELD(std::string, Things, "");  // the atlas with pictures of the story's own things
  FIELD(Ref<Object>, Unknown);     // shown instead of Icon if the thing is unknown
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, Num);
  FIELD(Ref<CanvasGroup>, Group);  // dimmed if the camp has none, or can't make one
  FIELD(Ref<UIPlayable>, Anima);   // "Flash" when one is made

  SurvivalCamp::Item ItemInfo;

  void Show(const SurvivalCamp::Item& item, bool isAvailable);
  void Flash() { Anima->Play("Flash"); }
};

}  // namespace Kas
