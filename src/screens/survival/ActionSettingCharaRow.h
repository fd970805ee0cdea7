#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "screens/parts/PersonName.h"
#include "screens/survival/SurvivalCamp.h"

namespace Kas {

/// A person of the camp: who it is and how strong and, where the template has room for it, how skilled, and what to do
/// today. Pictures of faces and names go by the place in the core's list.
class ActionSettingCharaRow : public Component {
 public:
  FIELD(Ref<Image>, Face);
  FIELD(std::string, Faces);  // an atlas: "1" is the first person
  FIELD(Ref<Image>, Strength);
  FIELD(Asset<SpriteSet>, IconAtlas);
  FIELD(Ref<CanvasGroup>, Group, None);  // faint where a thing is of no use
  FIELD(Ref<Object>, Useful, None);      // marks whom it would help
  FIELD(Ref<PersonName>, Name, None);
  FIELD(Ref<Label>, CollectLevel, None);
  FIELD(Ref<Label>, CleanLevel, None);
  FIELD(Ref<Object>, Levels, None);  // around these, where they are seen only while somebody is chosen
  FIELD(Ref<Image>, Target, None);   // of the day: a picture of the place
  FIELD(std::string, Places, "");    // an atlas of these
  FIELD(Ref<Object>, Able, None);    // what only those have who can act
  FIELD(Ref<Object>, Unable, None);  // says why the others can't

  int CharaId = 0;
  int TargetSpot = 0;

  bool CanAct() const { return canAct_; }
  void Show(int place, const SurvivalCamp::Character& person);
  void ChangeTarget(int spot);
  void SetSelected(bool isSelected);
  void ShowUse(bool canUse);
  void ShowLevels(bool isShown) { Levels->SetActive(isShown); }
  void SetInteractable(bool isInteractable) { GetObject().Get<Button>()->Interactable = isInteractable; }

 private:
  bool canAct_ = true;
};

}  // namespace Kas
