#include "screens/survival/SurvivalPlace.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/Util.h"

namespace Kas {

REGISTER(SurvivalPlace);

void SurvivalPlace::Apply() {
  int spot = Util::GetId(GetObject());
  auto name = G::ResolveMessage("T", fmt::format("行き先{}", spot), "", true);
  GetObject().SetActive(name.has_value());
  Name->Text = name.value_or("");
  ShowPicture(*Picture, Pictures, spot);
}

}  // namespace Kas
