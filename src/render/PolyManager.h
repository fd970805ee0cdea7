#pragma once

#include "core/Singleton.h"
#include "engine/graphics/MeshRenderer.h"
#include "protocol/game/DrawFrame.h"

namespace Kas {

/// Draws the shapes that the core builds itself. Each shape keeps its object, which is hidden while the core doesn't
/// list it.
class PolyManager : public MonoSingleton<PolyManager> {
 public:
  void DrawPoly(const Game::DrawFrame& frame);

 private:
  struct PolyInfo {
    Ref<MeshRenderer> Renderer;
    bool Updated = false;
  };
  PolyInfo MakePoly(int number);
  std::map<int, PolyInfo> polyList_;
};

}  // namespace Kas
