#include "engine/platform/Input.h"

namespace Kas {

Input Input::now;

}  // namespace Kas
