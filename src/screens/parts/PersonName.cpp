#include "screens/parts/PersonName.h"

#include <fmt/format.h>

#include "content/G.h"

namespace Kas {

REGISTER(PersonName);

void PersonName::Show(int person) {
  person_ = person;
  Apply();
}

void PersonName::Apply() {
  ShowPicture(*Image, Names, UiAtlasMarker::GetName(fmt::format("{}{:03}", Prefix, person_)));
  bool hasPicture = Image->GetObject().IsActive();
  GetObject().Get<Label>()->Text = hasPicture ? "" : G::FindCharacterNameById(person_, false);
  if (!hasPicture) return;
  Image->SetNativeSize();
  auto& rect = Image->GetRect();
  float width = rect.GetFullSize().X * rect.Scale.X, maxWidth = rect.GetParentRect()->GetFullSize().X;
  if (Fits && width > maxWidth) rect.SetFullSize(rect.GetFullSize() * (maxWidth / width));
}

}  // namespace Kas
