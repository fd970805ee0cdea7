#pragma once

#include <tuple>

#include "core/Singleton.h"
#include "engine/graphics/MeshRenderer.h"
#include "protocol/game/DrawFrame.h"
#include "render/HitColors.h"

namespace Kas {

/// Draws the core's billboards: pictures in the 3D world, and areas without a picture that can be touched. Each has an
/// object of its own, which is hidden in frames that don't list the billboard.
class BillboardManager : public MonoSingleton<BillboardManager> {
 public:
  void DrawBillboard(const Game::DrawFrame& frame);
  /// Whether any billboard has this hit colour, even a hidden one.
  bool HasColor(Vector3 color) const;
  static int GetHitColorNo(Vector3 color) { return HitColors::Find(HitColors::BillboardColors, color); }

 private:
  using Entry = Game::DrawFrame::BillboardInfo;
  using Key = std::tuple<int, int, int, int>;  // number, sprite, texture, hit colour
  struct BillboardInfo {
    Ref<MeshRenderer> Renderer;
    Vector3 OffCol;
    bool Updated = false;
  };
  BillboardInfo MakeBillboard(const Entry& entry);
  void UpdateBillboard(MeshRenderer& renderer, const Entry& entry);

  std::map<Key, BillboardInfo> billboardList_;
};

}  // namespace Kas
