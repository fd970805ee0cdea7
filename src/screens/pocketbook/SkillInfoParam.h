#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// A skill that the player can learn.
struct LearnableSkill {
  int Id = 0;
  std::string Name;
  int Kakera = 0;  // its price
  bool IsGet = false;
};

/// Shows what a skill costs, or that it has been learned: in a row of the list, or next to the text about the skill.
class SkillInfoParam : public Component {
 public:
  FIELD(Ref<Object>, ObjGet);     // shown if it has been learned
  FIELD(Ref<Object>, ObjKakera);  // shown if not; contains the price
  FIELD(Ref<Label>, Number);

  void SetInfo(const LearnableSkill& info);
};

}  // namespace Kas
