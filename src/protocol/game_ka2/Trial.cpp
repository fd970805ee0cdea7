#include "protocol/game_ka2/Trial.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2HsTrial);
REGISTER_MESSAGE(Ka2HsTrialBullet);
REGISTER_MESSAGE(Ka2HsTrialBullet::Bullet);
REGISTER_MESSAGE(Ka2HsTrialComplete);
REGISTER_MESSAGE(Ka2HsTrialWindow);
REGISTER_MESSAGE(Ka2HsHanron);
REGISTER_MESSAGE(Ka2ClimaxInfer);
REGISTER_MESSAGE(Ka2UpdateTrialRequest);
REGISTER_MESSAGE(Ka2UpdateClimaxInferRequest);
REGISTER_MESSAGE(Ka2UpdateHanronRequest);
REGISTER_MESSAGE(Ka2UpdateSpotSelectRequest);

}  // namespace Kas::GameKa2
