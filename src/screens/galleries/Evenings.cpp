#include "screens/galleries/Evenings.h"

#include "content/G.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Sounds.h"
#include "input/VirtualInputManager.h"
#include "ui/FrameState.h"
#include "ui/Popup.h"

namespace Kas {

void ExplainLockedEvening(int characterId) {
  AppUtil::PlayNgSe();
  auto message = Marker::T("{0}と、もっと親しくなると見られます。\n贈り物は、いい近道です。")
                     .Format({G::FindCharacterNameById(characterId, false)});
  Popup::Open(
      {.Message = message.Text(), .YesButtonText = "OK", .SingleButton = true, .TargetResource = "PopupNormal"});
}

bool ReplayExit::IsRequested(const Game::UpdateFrame& frame) {
  if (GameSetting::IsKa1 ? Ka1State::IsPocketbookOpen(frame) : Ka2State::IsHandbookOpen(frame)) pause_.Begin();
  return VirtualInputManager::HasTappedBack && pause_.IsOver();
}

}  // namespace Kas
