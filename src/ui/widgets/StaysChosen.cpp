#include "ui/widgets/StaysChosen.h"

#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"

namespace Kas {

REGISTER(StaysChosen);

void StaysChosen::Created() {
  if (auto button = GetObject().Get<Button>()) button->Click.Add([this] { Press(); });
}

void StaysChosen::Press() { (EventSystem::IsNavigating() && IsChosen() ? Opened : Chosen).Fire(*this); }

void StaysChosen::OnSelect() {
  isReached_ = EventSystem::IsNavigating();
  Update();
}

/// Makes the chosen row the list's entrance. Otherwise, keys that return to the list from a control next to it would
/// choose another row.
void StaysChosen::Update() {
  if (auto list = IsChosen() ? GetObject().GetInParent<ScrollView>() : None) list->EntryControl = GetObject();
  if (!isReached_ || !GetObject().Get<Selectable>()->IsInteractable()) return;
  isReached_ = false;
  if (!IsChosen()) Chosen.Fire(*this);
}

}  // namespace Kas
