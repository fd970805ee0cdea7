#include "screens/story/MovieSkip.h"

#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "media/VideoManager.h"
#include "protocol/game/Media.h"
#include "ui/Popup.h"

namespace Kas {

static Promise<bool> AskToSkip() {
  AppUtil::PlayMenuOpenSe();
  VideoManager::Instance->SetPause(true, true);
  Popup::Option question{.Message = Marker::T("スキップしますか？").Text(), .FirstFocusYesButton = false};
  return Popup::Open(question).Then([](bool isYes) {
    if (!VideoManager::Instance->IfPlaying()) return false;  // the core has ended it meanwhile
    if (isYes) {
      AppUtil::PlayDialogOkSe();
      WriteMessage(Game::MovieRequest{.Skip = true});
    } else {
      VideoManager::Instance->SetPause(true, true);
      AppUtil::PlayDialogCancelSe();
    }
    return isYes;
  });
}

void MovieSkip::Ask(Component& view, std::function<void()> skipped) {
  isAsking_ = true;
  auto answer = AskToSkip();
  answer.Done([this, view = Ref(view), skipped = std::move(skipped)](bool isSkipped) {
    if (!view) return;
    isAsking_ = false;
    if (isSkipped) skipped();
  });
}

}  // namespace Kas
