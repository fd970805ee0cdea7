#include "standin/games/OpenPage.h"

namespace Kas::Standin {

std::string_view OpenPage::GetText(std::string_view table, std::string_view row) const {
  auto* found = session_.Script.FindRow(table, row);
  return found ? session_.In(found->Text) : "";
}

}  // namespace Kas::Standin
