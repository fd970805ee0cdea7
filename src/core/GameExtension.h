#pragma once

#include "core/AppUtil.h"
#include "engine/scene/Vector.h"
#include "protocol/game/Geometry.h"

/// The core's vectors and colours as ours, and back.
namespace Kas::GameExtension {

/// In the core's 3D space x runs the other way.
inline Vector3 ToEngineVector3(const Game::KasVector3& from) { return {-from.X, from.Y, from.Z}; }
inline Vector3 ToRawVector3(const Game::KasVector3& from) { return {from.X, from.Y, from.Z}; }
inline Vector2 ToVector(const Game::KasVector2& from) { return {from.X, from.Y}; }

/// From a point of the core's screen.
inline Vector2 ToUiPosition(const Game::KasVector2& from) { return AppUtil::NativeToUiPosition(from.X, from.Y); }

inline Game::KasVector2 ToKasVector(Vector2 from) { return {.X = from.X, .Y = from.Y}; }
inline Game::KasVector3 ToKasVector(Vector3 from) { return {.X = from.X, .Y = from.Y, .Z = from.Z}; }

/// Channels from 0 to 255 become 0 to 1; in the vector they stay as they are.
inline Color ToColor(const Game::KasColor& from) {
  return {float(from.R) / 255, float(from.G) / 255, float(from.B) / 255, float(from.A) / 255};
}
inline Vector3 ToColorVec3(const Game::KasColor& from) { return {float(from.R), float(from.G), float(from.B)}; }

}  // namespace Kas::GameExtension
