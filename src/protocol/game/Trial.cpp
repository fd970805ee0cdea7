#include "protocol/game/Trial.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(HsTrial);
REGISTER_MESSAGE(HsTrial::TrialEffectTimeAdd);
REGISTER_MESSAGE(HsTrialCriminal);
REGISTER_MESSAGE(Ka1HsTrialBullet);
REGISTER_MESSAGE(Ka1HsTrialBullet::Bullet);
REGISTER_MESSAGE(Ka1HsTrialWindow);
REGISTER_MESSAGE(Ka1UpdateHsTrialBulletRequest);
REGISTER_MESSAGE(UpdateSaibanRequest);

}  // namespace Kas::Game
