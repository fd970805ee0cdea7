#include "screens/parts/PersonCard.h"

#include "content/G.h"

namespace Kas {

REGISTER(PersonCard);

void PersonCard::Apply() {
  ShowPicture(*Picture, Pictures, Person);
  if (Name) Name->Text = G::FindCharacterNameById(Person, false);
}

}  // namespace Kas
