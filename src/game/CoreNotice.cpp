#include "game/CoreNotice.h"

#include "core/Marker.h"
#include "engine/ui/EventSystem.h"
#include "game/GameManager.h"

namespace Kas {

REGISTER(CoreNotice);

void CoreNotice::Update() {
  auto failure = GameManager::HasInstance() ? GameManager::Instance->GetFailure() : "";
  bool couldRestart = RestartButton->IsActiveInScene();
  Contents->SetActive(!failure.empty());
  if (failure.empty()) return;

  bool canRestart = GameManager::Instance->CanRestart();
  auto message = canRestart ? Marker::T("ゲームが止まりました。\nセーブデータは無事です。")
                            : Marker::T("ゲームが応答しません。\n一度閉じて、もう一度開いてください。");
  Message->Text = message.Text();
  Reason->Text = std::move(failure);
  RestartText->Text = Marker::T("再開する").Text();
  RestartButton->SetActive(canRestart);
  if (canRestart && !couldRestart) EventSystem::Highlight(RestartButton);
}

void CoreNotice::OnRestartButtonClick() { GameManager::Instance->StartAgain(); }

}  // namespace Kas
