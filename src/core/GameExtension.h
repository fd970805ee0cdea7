#pragma once

#include "core/AppUtil.h"
#include "engine/scene/Vector.h"
#include "protocol/game/Geometry.h"

/// Converts the core's vectors and colours to the engine's, and back.
namespace Kas::GameExtension {

/// Mirrors x, which runs the other way in the core's 3D space. ToRawVector3 leaves it as it is.
inline Vector3 ToEngineVector3(const Game::KasVector3& from) { return {-from.X, from.Y, from.Z}; }
inline Vector3 ToRawVector3(const Game::KasVector3& from) { return {from.X, from.Y, from.Z}; }
inline Vector2 ToVector(const Game::KasVector2& from) { return {from.X, from.Y}; }

/// Converts a point of the core's screen to UI space.
inline Vector2 ToUiPosition(const Game::KasVector2& from) { return AppUtil::NativeToUiPosition(from.X, from.Y); }

inline Game::KasVector2 ToKasVector(Vector2 from) { return {.X = from.X, .Y = from.Y}; }
inline Game::KasVector3 ToKasVector(Vector3 from) { return {.X = from.X, .Y = from.Y, .Z = from.Z}; }

/// ToColor turns channels from 0 to 255 into 0 to 1; ToColorVec3 leaves them as they are.
inline Color ToColor(const Game::KasColor& from) {
  return {float(from.R) / 255, float(from.G) / 255, float(from.B) / 255, float(from.A) / 255};
}
inline Vector3 ToColorVec3(const Game::KasColor& from) { return {float(from.R), float(from.G), float(from.B)}; }

}  // namespace Kas::GameExtension
