#include "screens/pocketbook/BookView.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "media/AudioManager.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/MapList.h"
#include "ui/widgets/StaysChosen.h"

namespace Kas {

void BookView::OnBookOpened() {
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
  auto mapRow = object.Get<MapInfoParam>();
  return mapRow && mapRow->SelectBg->IsActive();
}

Ref<Object> BookView::FindInitialFocus(Object& page) const {
  std::vector<Ref<Object>> controls;
  bool isCovered = false;  // by what the core or another screen shows
  for (auto& control : page.GetAllInChildren<Selectable>()) {
    auto& object = control->GetObject();
    if (CanBeChosen(object)) controls.push_back(object);
    else isCovered |= object.IsActiveInScene() && !CanvasGroup::IsInteractable(object);
  }
  for (auto& control : controls)
    if (IsChosenRow(*control)) return control;
  if (controls.empty()) return isCovered ? Ref<Object>() : page;
  auto last = lastFocus_.find(&*controls[0]->GetParent());
  return last != lastFocus_.end() && CanBeChosen(last->second) ? last->second : controls[0];
}

/// A list may arrive after its page has opened, and then select another row by itself. The focus follows the selected
/// row until the player moves it.
void BookView::UpdateFocus(Object& page) {
  if (!EventSystem::IsInScope(page)) return;  // a question lies over it
  auto selected = EventSystem::GetSelected();
  bool isOnPage = CanBeChosen(selected) && EventSystem::IsWithin(*selected, page);
  if (isOnPage) lastFocus_[&*selected->GetParent()] = selected;
  isOnPage |= selected && selected == EventSystem::BackButton;  // which belongs to the page, too
  isAtInitialFocus_ = isAtInitialFocus_ && selected == initialFocus_;
  bool isNewPage = !CanBeChosen(initialFocus_);
  if (isOnPage && !isAtInitialFocus_ && !isNewPage) return;
  auto first = FindInitialFocus(page);
  if (!first || (isAtInitialFocus_ && first == initialFocus_)) return;
  bool isFollowingRow = isOnPage && isAtInitialFocus_, isEnteringPage = isNewPage && EventSystem::IsNavigating();
  isAtInitialFocus_ = true;
  initialFocus_ = first;
  EventSystem::OfferFocus(first);
  if (isFollowingRow || isEnteringPage) EventSystem::Select(first);
}

}  // namespace Kas
