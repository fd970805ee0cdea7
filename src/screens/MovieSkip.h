#pragma once

#include "engine/async/Promise.h"

namespace Kas {

/// Whether a key or the pad's button wants what a tap on the movie does.
bool IsSkipPressed();

/// Pauses the movie and asks whether to skip it. Resolved with whether the core was told to; else the movie goes on.
Promise<bool> AskToSkipMovie();

}  // namespace Kas
