#include "game/CoreNotice.h"

#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "game/GameManager.h"

namespace Kas {

REGISTER(CoreNotice);

void CoreNotice::Update() {
  auto failure = GameManager::HasInstance() ? GameManager::Instance->GetFailure() : "";
  if (failure.empty()) return Show(None);
  Show(GameManager::Instance->CanRestart() ? Stopped : Silent);
  shown_->GetDescendant("Detail").Get<Label>()->Text = std::move(failure);
}

void CoreNotice::Show(const Ref<Object>& notice) {
  if (shown_ == notice) return;
  if (shown_) shown_->SetActive(false);
  shown_ = notice;
  EventSystem::CaptureInput(notice);
  if (!notice) return;
  notice->SetActive(true);
  if (notice == Stopped) EventSystem::Highlight(notice->GetDescendant("Answer:true"));
}

void CoreNotice::OnRestartButtonClick() { GameManager::Instance->Restart(); }

}  // namespace Kas
