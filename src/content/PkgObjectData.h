#pragma once

#include "engine/assets/Bundle.h"

namespace Kas {

/// An element of a pack of the core.
struct PkgObject {
  std::string Tag;
  AnyAsset Obj;
  AnyAsset AnimationClip;  // of a model, if it has one
};

/// The main asset of a bundle that replaces one of the core's packs: its elements, in the core's order.
struct PkgObjectData {
  std::vector<PkgObject> Objects;
};

}  // namespace Kas
