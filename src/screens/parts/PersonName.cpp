#include "screens/parts/PersonName.h"

#include <fmt/format.h>

namespace Kas {

REGISTER(PersonName);

void PersonName::Show(int person) {
  SetSprite(fmt::format("{}{:03}", Prefix, person));
  GetObject().SetActive(bool(Image->GetShownSprite()));
  if (!Image->GetShownSprite()) return;
  Image->SetNativeSize();
  auto& rect = Image->GetRect();
  float width = rect.GetFullSize().X * rect.Scale.X, room = rect.GetParentRect()->GetFullSize().X;
  if (Fits && width > room) rect.SetFullSize(rect.GetFullSize() * (room / width));
}

}  // namespace Kas
