#include "screens/parts/PersonName.h"

#include <fmt/format.h>

namespace Kas {

REGISTER(PersonName);

void PersonName::Show(int person) {
  SetSprite(fmt::format("{}{:03}", Prefix, person));
  GetObject().SetActive(bool(Image->GetShownSprite()));
  if (Image->GetShownSprite()) Image->SetNativeSize();
}

}  // namespace Kas
