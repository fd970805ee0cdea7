#pragma once

#include <tuple>

#include "core/Singleton.h"
#include "engine/graphics/MeshRenderer.h"
#include "protocol/game/DrawFrame.h"
#include "render/HitColors.h"

namespace Kas {

/// Draws the core's pictures in the 3D world, and flat areas that are only there to be touched. Each keeps its object,
/// which is hidden while the core doesn't list it.
class BillboardManager : public MonoSingleton<BillboardManager> {
 public:
  void DrawBillboard(const Game::DrawFrame& frame);
  /// Whether one that was ever shown has this hit colour.
  bool HasColor(Vector3 color) const;
  static int GetHitColorNo(Vector3 color) { return HitColors::Find(HitColors::OfBillboards, color); }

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
