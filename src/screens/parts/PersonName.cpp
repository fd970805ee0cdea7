#include "screens/parts/PersonName.h"

#include <fmt/format.h>

namespace Kas {

REGISTER(PersonName);

void PersonName::Show(int person) {
  person_ = person;
  Apply();
}

void PersonName::Apply() {
  auto& image = GetImage();
  ShowPicture(image, Names, UiAtlasMarker::GetName(fmt::format("{}{:03}", Prefix, person_)));
  if (!GetObject().IsActive()) return;
  image.SetNativeSize();
  auto& rect = image.GetRect();
  float width = rect.GetFullSize().X * rect.Scale.X, room = rect.GetParentRect()->GetFullSize().X;
  if (Fits && width > room) rect.SetFullSize(rect.GetFullSize() * (room / width));
}

}  // namespace Kas
