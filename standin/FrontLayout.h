#pragma once

#include "standin/Canvas.h"

/// Where the front end's screens have what this picture has to fit: all places that are known of them, on a screen of
/// 1920 x 1080. On a higher one, what hangs from its upper edge or stands at the lower one goes with it.
/// A test compares them with the screens.
namespace Kas::Standin::FrontLayout {

/// What lies over a room, and catches what is meant for a thing behind it.
struct Room {
  Area Stick, Eye;  // at the lower edge
  Area Ways;        // at the upper one: menu, map, leave
};
constexpr Room Ka1Room{{120, 720, 288, 288}, {1608, 792, 240, 228}, {1452, 0, 372, 120}};
constexpr Room Ka2Room{{120, 720, 288, 288}, {1632, 864, 192, 168}, {1416, 0, 408, 120}};

// What is locked
constexpr Area Plate{456, 84, 1008, 648}, Dial{630, 300, 156, 192}, Shelf{390, 852, 180, 168};
constexpr float DialStep = 168, ShelfStep = 192;  // from one to the next

// The drum: its dish, and the cord
constexpr Area Dish{204, 632, 360, 240}, Cord{1252, 100, 140, 780};

// Lenses stand around the middle of their ring
constexpr Place Lenses{960, 1164};
constexpr float LensRadius = 396, LensStep = 26;  // degrees

constexpr Place Tell{1752, 780};      // the button for whoever has sewn the picture cloth
constexpr float AboveLampMoth = 100;  // what hangs higher above the picture lies in dusk

// The handbooks' pages that are left free
constexpr Area LeftPage{96, 168, 864, 864}, RightPage{960, 168, 864, 864};

}  // namespace Kas::Standin::FrontLayout
