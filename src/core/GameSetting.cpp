#include "core/GameSetting.h"

#include "engine/scene/Class.h"

namespace Kas {

REGISTER(GameSetting);

}  // namespace Kas
