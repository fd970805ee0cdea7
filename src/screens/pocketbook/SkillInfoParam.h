#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// What a conductor can learn.
struct LearnableSkill {
  int Id = 0;
  std::string Name;
  int Kakera = 0;  // its price
  bool IsGet = false;
};

/// On a row about a skill, or beside what is told of one, where skills can be bought.
class SkillInfoParam : public Component {
 public:
  FIELD(Ref<Object>, ObjGet);     // it has been learnt
  FIELD(Ref<Object>, ObjKakera);  // else, what it costs
  FIELD(Ref<Label>, Number);

  void SetInfo(const LearnableSkill& info);
};

}  // namespace Kas
