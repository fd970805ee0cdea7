#include "screens/galleries/Friendships.h"

#include "content/G.h"
#include "core/Marker.h"
#include "core/Sounds.h"
#include "ui/Popup.h"

namespace Kas {

void TellOfFriendship(int characterId) {
  AppUtil::PlayNgSe();
  auto message = Marker::T("{0}と、もっと親しくなると見られます。\n贈り物は、いい近道です。")
                     .Format({G::FindCharacterNameById(characterId)});
  Popup::Open(
      {.Message = message.Text(), .YesButtonText = "OK", .SingleButton = true, .TargetResource = "PopupNormal"});
}

}  // namespace Kas
