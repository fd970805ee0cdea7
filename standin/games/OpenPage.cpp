#include "standin/games/OpenPage.h"

namespace Kas::Standin {

std::vector<const Line*> OpenPage::GetRows(std::string_view table) const {
  std::vector<const Line*> rows;
  if (auto* all = session_.Script.FindNamed("table", table))
    for (auto& row : all->Options)
      if (char last = row.Arguments[0].back(); last != '.' && last != '+') rows.push_back(&row);
  return rows;
}

std::string_view OpenPage::GetText(std::string_view table, std::string_view row) const {
  auto* found = session_.Script.FindRow(table, row);
  return found ? session_.In(found->Text) : "";
}

}  // namespace Kas::Standin
