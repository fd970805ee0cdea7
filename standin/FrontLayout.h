#pragma once

#include "standin/Canvas.h"

/// Positions on the front end's screens that the core's picture has to match, for a screen of 1920 x 1080. On a taller
/// one, whatever is at the top or bottom edge moves with that edge. A test compares these positions with the screens.
namespace Kas::Standin::FrontLayout {

/// Controls in front of a room. Touches on them don't reach the things behind.
struct Room {
  Area Stick, Eye;  // at the screen's bottom edge
  Area TopButtons;  // at its top edge: the buttons for menu, map and leaving
};
constexpr Room Ka1Room{{120, 720, 288, 288}, {1608, 792, 240, 228}, {1452, 0, 372, 120}};
constexpr Room Ka2Room{{120, 720, 288, 288}, {1632, 864, 192, 168}, {1416, 0, 408, 120}};

// A locked room: the plate with what the player has opened, a lock's first dial, and the first place on the shelf
constexpr Area Plate{456, 84, 1008, 648}, Dial{630, 300, 156, 192}, Shelf{390, 852, 180, 168};
constexpr float DialStep = 168, ShelfStep = 192;  // the distances between neighbours

// The drum: its dish, and the cord
constexpr Area Dish{204, 632, 360, 240}, Cord{1252, 100, 140, 780};

// The lenses are in the upper half of a ring around this point
constexpr Point Lenses{960, 1164};
constexpr float LensRadius = 396, LensStep = 26;  // the step is in degrees

constexpr Point TellButton{1752, 780};   // the button below the finished picture cloth
constexpr float LampMothHeadroom = 100;  // on a tall screen, the moth's game is visible this far above the picture

// The parts of the handbooks' pages that the core draws
constexpr Area LeftPage{96, 168, 864, 864}, RightPage{960, 168, 864, 864};

}  // namespace Kas::Standin::FrontLayout
