#include "render/BillboardManager.h"

#include <fmt/format.h>

#include "core/GameExtension.h"
#include "core/LogOnce.h"
#include "render/BlendLook.h"
#include "render/CameraManager.h"
#include "render/ModelManager.h"
#include "render/SpriteManager.h"

namespace Kas {

REGISTER(BillboardManager);

namespace {

using Entry = Game::DrawFrame::BillboardInfo;

/// Returns the left corners, then the right ones, as the core sees them; each side from top to bottom.
std::array<Vector3, 4> GetCorners(const Entry& entry) {
  std::array<Vector3, 4> corners;
  auto& coordinates = entry.Pos4;
  if (entry.Is_3dSprite && coordinates.size() < 12) throw std::runtime_error("a 3D sprite needs four corners");
  for (size_t i = 0; i < 4; ++i) {
    if (entry.Is_3dSprite) corners[i] = {-coordinates[i * 3], coordinates[i * 3 + 1], coordinates[i * 3 + 2]};
    else corners[i] = {(i < 2 ? 0 : entry.Zoomx) - entry.Cx, entry.Cy - (i % 2 ? entry.Zoomy : 0), 0};
    corners[i] = RequireFinite(corners[i] * 0.1f);
  }
  return corners;
}

void SetUvs(Mesh& mesh, const Entry& entry, const Texture& texture) {
  constexpr int flippedX = 0x20, flippedY = 0x10;
  Vector2 first{0, 0}, last{1, 1};
  if (texture) {
    auto width = float(texture.GetWidth()), height = float(texture.GetHeight());
    first = {entry.U / width, entry.V / height};
    last = {(entry.U + entry.W) / width, (entry.V + entry.H) / height};
    if (entry.Attr & flippedX) std::swap(first.X, last.X);
    if (entry.Attr & flippedY) std::swap(first.Y, last.Y);
  }
  mesh.Uvs = {{first.X, 1 - first.Y}, {first.X, 1 - last.Y}, {last.X, 1 - first.Y}, {last.X, 1 - last.Y}};
  mesh.SecondUvs.assign(4, (mesh.Uvs[0] + mesh.Uvs[3]) * 0.5f);  // the point around which the picture turns
}

int GetOrder(int64_t priority) { return int(std::clamp<int64_t>(priority, -32768, 32767)); }

}  // namespace

BillboardManager::BillboardInfo BillboardManager::MakeBillboard(const Entry& entry) {
  auto name = fmt::format("billboard:{}", entry.No);
  auto& object = GetObject().AddChild(name);
  object.Add<Transform>();
  auto& renderer = object.Add<MeshRenderer>();
  renderer.Mesh = std::make_shared<Mesh>();
  renderer.Mesh->Indexes = {2, 1, 0, 2, 3, 1};
  renderer.Materials = {std::make_shared<Material>(name, Asset<Shader>::Get("Model"))};
  renderer.Materials[0]->Queue = DrawQueue::Over;  // after light beams, which would cover people otherwise
  renderer.Materials[0]->HasMipmaps = true;
  return {renderer, {}, false};
}

void BillboardManager::UpdateBillboard(MeshRenderer& renderer, const Entry& entry) {
  if (!entry.Is_3dSprite) {
    renderer.Layer = ModelManager::GetLayerFromOffscreenType(entry.Offscr == 1 ? 3 : 0);
    renderer.SortingOrder = 0;
  } else if (entry.Is_3dInterface) {
    renderer.Layer = Layer::SpriteInterface;
    renderer.SortingOrder = GetOrder(entry.Pri);
  } else {
    renderer.Layer = ModelManager::GetLayerFromOffscreenType(0);
    renderer.SortingOrder = entry.Depth ? 0 : GetOrder(entry.No + int64_t(entry.Pri) * 100);
  }

  auto texture = SpriteManager::Instance->GetTexture(entry.TexFileNo);
  auto corners = GetCorners(entry);
  renderer.Mesh->Positions.assign(corners.begin(), corners.end());
  SetUvs(*renderer.Mesh, entry, texture);
  renderer.Mesh->MarkDirty();

  auto& material = *renderer.Materials[0];
  auto color = GameExtension::ToColor(entry.Col);
  material.SetTexture(texture);
  material.SetColor(color);
  material.Set("_OffColor", color);
  material.Set("_Angle", -entry.Rot);
  material.Blend = BlendLook::Of(entry.AlphaMode).Billboard;
  material.TestsDepth = !entry.Is_3dInterface;

  auto& transform = *renderer.GetObject().Get<Transform>();
  transform.Position = RequireFinite(GameExtension::ToEngineVector3(entry.Pos) * 0.1f);
  if (entry.RotFlag)
    transform.Rotation = Quaternion::FromDegrees(RequireFinite({entry.Vrot.X, -entry.Vrot.Y, -entry.Vrot.Z}));
  else ModelManager::TurnToCamera(transform);
}

void BillboardManager::DrawBillboard(const Game::DrawFrame& frame) {
  for (auto& [key, billboard] : billboardList_) billboard.Updated = false;
  DrawEach(frame.Billboards, [this](const Entry& entry) {
    auto color = GameExtension::ToColorVec3(entry.Col);
    int hitColor = GetHitColorNo(color);
    if (hitColor == -1 && (entry.TexFileNo == -1 || (!entry.IsSprite && !entry.Is_3dSprite))) return;
    auto& billboard = billboardList_[{entry.No, entry.SprNo, entry.TexFileNo, hitColor}];
    if (!billboard.Renderer) billboard = MakeBillboard(entry);
    billboard.Updated = false;
    UpdateBillboard(*billboard.Renderer, entry);
    billboard.OffCol = color;
    billboard.Updated = true;
  });
  for (auto& [key, billboard] : billboardList_) billboard.Renderer->GetObject().SetActive(billboard.Updated);
}

bool BillboardManager::HasColor(Vector3 color) const {
  return std::any_of(billboardList_.begin(), billboardList_.end(),
                     [&](auto& item) { return item.second.OffCol == color; });
}

}  // namespace Kas
