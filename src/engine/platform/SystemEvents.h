#pragma once

union SDL_Event;

namespace Kas {

/// Passes what the system reports on to the event door. The scale is that of pixels to the system's own unit.
void TakeSystemEvent(const SDL_Event& event, float scale);

}  // namespace Kas
