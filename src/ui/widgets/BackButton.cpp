#include "ui/widgets/BackButton.h"

#include "ui/Browser.h"

namespace Kas {

REGISTER(BackButton);

void BackButton::Fire() { Browser::Back(); }
void BackButton::Enable() { SetInteractable(true); }
void BackButton::Disable() { SetInteractable(false); }
void BackButton::SetInteractable(bool isInteractable) { GetObject().Get<Button>()->Interactable = isInteractable; }

}  // namespace Kas
