#include "screens/pocketbook/SkillInfoParam.h"

namespace Kas {

REGISTER(SkillInfoParam);

void SkillInfoParam::SetInfo(const LearnableSkill& info) {
  ObjGet->SetActive(info.IsGet);
  ObjKakera->SetActive(!info.IsGet);
  Number->Text = std::to_string(info.Kakera);
}

}  // namespace Kas
