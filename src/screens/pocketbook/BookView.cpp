#include "screens/pocketbook/BookView.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/MapList.h"
#include "ui/widgets/StaysChosen.h"

namespace Kas {

void BookView::BeginReading() {
  SaveDataManager::Instance->CommitAutoSaveData();
  if (!AudioManager::HasInstance()) return;
  AudioManager::Instance->Play(Game::AudioInfo::FileType::Voice, Game::AudioInfo::Mode::ModeExecStop, 0, -1, 0, false);
}

static bool CanBeChosen(const Ref<Selectable>& control) {
  return control && control->Navigates && control->GetObject().IsActiveInScene() && control->IsInteractable();
}

static bool IsChosenRow(const Object& object) {
  if (auto row = object.Get<StaysChosen>()) return row->IsChosen();
  auto place = object.Get<MapInfoParam>();
  return place && place->SelectBg->IsActive();
}

Ref<Selectable> BookView::FindFirst(const Object& page) const {
  auto controls = page.GetAllBelow<Selectable>();
  std::erase_if(controls, [](auto& control) { return !CanBeChosen(control); });
  for (auto& control : controls)
    if (IsChosenRow(control->GetObject())) return control;
  if (controls.empty()) return None;
  auto last = last_.find(&*controls[0]->GetObject().GetParent());
  return last != last_.end() && CanBeChosen(last->second) ? last->second : controls[0];
}

/// A list may be there later than its page, and choose another row by itself: as long as nobody has moved, keys and pad
/// follow.
void BookView::AskForKeys(const Object& page) {
  if (!EventSystem::IsInScope(page)) return;  // a question lies over it
  auto selected = EventSystem::GetSelected();
  auto control = selected ? selected->Get<Selectable>() : None;
  bool isOnPage = CanBeChosen(control) && EventSystem::IsBelow(*selected, page);
  if (isOnPage) last_[&*selected->GetParent()] = control;
  isAtFirst_ = isAtFirst_ && control == firstControl_;
  bool isNewPage = !CanBeChosen(firstControl_) || (selected && !control);  // a leaf asks for keys by itself
  if (isOnPage && !isAtFirst_ && !isNewPage) return;
  auto first = FindFirst(page);
  if (!first || (isAtFirst_ && first == firstControl_)) return;
  bool follows = isOnPage && isAtFirst_, comes = isNewPage && EventSystem::IsNavigating();
  isAtFirst_ = true;
  firstControl_ = first;
  EventSystem::BeginAt(first->GetObject());
  if (follows || comes) EventSystem::Select(first->GetObject());
}

}  // namespace Kas
