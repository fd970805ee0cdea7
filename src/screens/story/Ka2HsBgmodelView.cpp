#include "screens/story/Ka2HsBgmodelView.h"

namespace Kas {

REGISTER(Ka2HsBgmodelView);

}  // namespace Kas
