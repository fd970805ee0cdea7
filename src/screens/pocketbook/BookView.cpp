#include "screens/pocketbook/BookView.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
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

static bool CanBeChosen(const Ref<Object>& object) {
  auto control = object ? object->Get<Selectable>() : None;
  return control && control->Navigates && object->IsActiveInScene() && control->IsInteractable();
}

static bool IsChosenRow(const Object& object) {
  if (auto row = object.Get<StaysChosen>()) return row->IsChosen();
  auto place = object.Get<MapInfoParam>();
  return place && place->SelectBg->IsActive();
}

Ref<Object> BookView::FindFirst(Object& page) const {
  std::vector<Ref<Object>> controls;
  bool isCovered = false;  // by what the core or another screen shows
  for (auto& control : page.GetAllBelow<Selectable>()) {
    auto& object = control->GetObject();
    if (CanBeChosen(object)) controls.push_back(object);
    else isCovered |= object.IsActiveInScene() && !CanvasGroup::IsInteractable(object);
  }
  for (auto& control : controls)
    if (IsChosenRow(*control)) return control;
  if (controls.empty()) return isCovered ? Ref<Object>() : page;
  auto last = last_.find(&*controls[0]->GetParent());
  return last != last_.end() && CanBeChosen(last->second) ? last->second : controls[0];
}

/// A list may be there later than its page, and choose another row by itself: as long as nobody has moved, keys and pad
/// follow.
void BookView::AskForKeys(Object& page) {
  if (!EventSystem::IsInScope(page)) return;  // a question lies over it
  auto selected = EventSystem::GetSelected();
  bool isOnPage = CanBeChosen(selected) && EventSystem::IsBelow(*selected, page);
  if (isOnPage) last_[&*selected->GetParent()] = selected;
  isOnPage |= selected && selected == EventSystem::WayBack;  // which is the page's, too
  isAtFirst_ = isAtFirst_ && selected == first_;
  bool isNewPage = !CanBeChosen(first_);
  if (isOnPage && !isAtFirst_ && !isNewPage) return;
  auto first = FindFirst(page);
  if (!first || (isAtFirst_ && first == first_)) return;
  bool follows = isOnPage && isAtFirst_, comes = isNewPage && EventSystem::IsNavigating();
  isAtFirst_ = true;
  first_ = first;
  EventSystem::BeginAt(first);
  if (follows || comes) EventSystem::Select(first);
}

}  // namespace Kas
