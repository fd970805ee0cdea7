#include "screens/survival/SurvivalItem.h"

namespace Kas {

REGISTER(SurvivalItem);

void SurvivalItem::Show(const SurvivalCamp::Item& item, bool isAvailable) {
  constexpr float faint = 0.55f;
  ItemInfo = item;
  ShowItem(*Icon, Things, Atlas, item);
  Unknown->SetActive(false);
  Name->Text = item.Name;
  Num->Text = item.Count > 0 ? std::to_string(item.Count) : "";
  Group->Alpha = isAvailable ? 1 : faint;
}

}  // namespace Kas
