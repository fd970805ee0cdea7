#include "screens/pocketbook/BookView.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "save/SaveDataManager.h"
#include "screens/pocketbook/BookList.h"

namespace Kas {

void BookView::BeginReading() {
  SaveDataManager::Instance->CommitAutoSaveData();
  if (!AudioManager::HasInstance()) return;
  AudioManager::Instance->Play(Game::AudioInfo::FileType::Voice, Game::AudioInfo::Mode::ModeExecStop, 0, -1, 0, false);
}

void BookView::AskForKeys(const Object& page) {
  auto canBeChosen = [](const Ref<Selectable>& control) {
    return control && control->Navigates && control->GetObject().IsActiveInScene() && control->IsInteractable();
  };
  if (canBeChosen(firstControl_)) return;
  auto controls = page.GetAllBelow<Selectable>();
  auto isChosenRow = [&](const Ref<Selectable>& control) {
    auto row = control->GetObject().Get<BookRow>();
    return row && row->SelectBg->IsActive() && canBeChosen(control);
  };
  auto first = std::find_if(controls.begin(), controls.end(), isChosenRow);
  if (first == controls.end()) first = std::find_if(controls.begin(), controls.end(), canBeChosen);
  if (first == controls.end()) return;
  firstControl_ = *first;
  EventSystem::BeginAt(firstControl_->GetObject());
}

}  // namespace Kas
