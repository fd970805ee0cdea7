#include "save/SavedNotice.h"

namespace Kas {

REGISTER(SavedNotice);

void SavedNotice::Show() {
  if (current) current->Playable->Play("Saved");
}

}  // namespace Kas
