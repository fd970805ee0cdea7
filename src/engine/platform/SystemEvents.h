#pragma once

union SDL_Event;

namespace Kas {

/// Passes an event of the system on to the input queue. The scale is the number of pixels in one of the system's units.
void HandleSystemEvent(const SDL_Event& event, float scale);

}  // namespace Kas
