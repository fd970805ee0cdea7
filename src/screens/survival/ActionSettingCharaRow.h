#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "screens/parts/PersonName.h"
#include "screens/survival/SurvivalCamp.h"

namespace Kas {

/// A row about a person of the camp: face, strength and, where the template has room for them, skill levels and today's
/// task. The pictures of faces and names are numbered like the core's list of people.
class ActionSettingCharaRow : public Component {
 public:
  FIELD(Ref<Image>, Face);
  FIELD(std::string, Faces);  // an atlas: "1" is the first person
  FIELD(Ref<Image>, Strength);
  FIELD(Asset<SpriteSet>, IconAtlas);
  FIELD(Ref<CanvasGroup>, Group, None);  // dimmed if the selected thing doesn't help the person
  FIELD(Ref<Object>, Useful, None);      // shown if the selected thing helps the person
  FIELD(Ref<PersonName>, Name, None);
  FIELD(Ref<Label>, CollectLevel, None);
  FIELD(Ref<Label>, CleanLevel, None);
  FIELD(Ref<Object>, Levels, None);  // holds both levels, if they are only shown while the player chooses a person
  FIELD(Ref<Image>, Target, None);   // a picture of the place where the person goes today
  FIELD(std::string, Places, "");    // the atlas with these pictures
  FIELD(Ref<Object>, Able, None);    // shown if the person can act
  FIELD(Ref<Object>, Unable, None);  // shown if not, and says why

  int CharaId = 0;
  int TargetSpot = 0;

  bool CanAct() const { return canAct_; }
  void Show(int index, const SurvivalCamp::Character& person);
  void ChangeTarget(int spot);
  void SetSelected(bool isSelected);
  void ShowUseful(bool isUseful);
  void ShowLevels(bool isShown) { Levels->SetActive(isShown); }
  void SetInteractable(bool isInteractable) { GetObject().Get<Button>()->Interactable = isInteractable; }

 private:
  bool canAct_ = true;
};

}  // namespace Kas
