#pragma once

#include "engine/async/Promise.h"

namespace Kas {

/// Pauses the movie and asks whether to skip it. Resolved with whether the core was told to; else the movie goes on.
Promise<bool> AskToSkipMovie();

}  // namespace Kas
