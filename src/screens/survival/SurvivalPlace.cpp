#include "screens/survival/SurvivalPlace.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/Marker.h"
#include "core/Util.h"

namespace Kas {

REGISTER(SurvivalPlace);

static std::optional<std::string> FindName(int spot) {
  return G::ResolveMessage("T", fmt::format("行き先{}", spot), "", true);
}

void SurvivalPlace::Apply() {
  constexpr int first = 2;  // 0 and 1 are rest and cleaning
  int spot = Util::GetId(GetObject());
  auto name = FindName(spot);
  if (!name && !FindName(first)) name = Marker::T("行き先{0}").Format({spot - first + 1}).Text();
  GetObject().SetActive(name.has_value());
  Name->Text = name.value_or("");
  ShowPicture(*Picture, Pictures, spot);
}

}  // namespace Kas
