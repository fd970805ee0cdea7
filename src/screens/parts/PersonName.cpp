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
  bool isThere = Image->GetObject().IsActive();
  GetObject().Get<Label>()->Text = isThere ? "" : G::FindCharacterNameById(person_, false);
  if (!isThere) return;
  Image->SetNativeSize();
  auto& rect = Image->GetRect();
  float width = rect.GetFullSize().X * rect.Scale.X, room = rect.GetParentRect()->GetFullSize().X;
  if (Fits && width > room) rect.SetFullSize(rect.GetFullSize() * (room / width));
}

}  // namespace Kas
