#include "screens/survival/ActionSettingCharaRow.h"

#include <fmt/format.h>

#include "screens/survival/RestingLook.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(ActionSettingCharaRow);

void ActionSettingCharaRow::Show(int index, const SurvivalCamp::Character& person) {
  using enum SurvivalCamp::Survival::Status;
  static constexpr std::pair<SurvivalCamp::Survival::Status, int> strengths[] = {
      {Fine, 0}, {Normal, 1}, {Caution, 2}, {None, 3}, {NotAction, 3}, {Hyper, 4}};
  CharaId = person.Id;
  canAct_ = person.Hp > 0;
  ShowPicture(*Face, Faces, index + 1);
  for (auto& [status, number] : strengths)
    if (status == person.Status) Strength->Sprite = IconAtlas->FindOrNull(fmt::format("SvKodosetHpIcon{:03}", number));
  if (Name) Name->Show(index + 1);
  if (CollectLevel) CollectLevel->Text = std::to_string(person.CollectLevel);
  if (CleanLevel) CleanLevel->Text = std::to_string(person.CleanLevel);
  if (Able) Able->SetActive(canAct_);
  if (Unable) Unable->SetActive(!canAct_);
}

void ActionSettingCharaRow::ChangeTarget(int spot) {
  TargetSpot = spot;
  ShowPicture(*Target, Places, spot);
}

void ActionSettingCharaRow::SetSelected(bool isSelected) {
  SetRestingLook(*GetObject().Get<Button>(), isSelected ? "Chosen" : canAct_ ? "Normal" : "Disabled");
}

void ActionSettingCharaRow::ShowUseful(bool isUseful) {
  constexpr float faint = 0.4f;
  Group->Alpha = isUseful ? 1 : faint;
  Useful->SetActive(isUseful);
}

}  // namespace Kas
