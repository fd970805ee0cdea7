#include "render/PolyManager.h"

#include <fmt/format.h>

#include <cstring>

#include "core/GameExtension.h"
#include "core/LogOnce.h"
#include "render/BlendLook.h"
#include "render/ModelManager.h"
#include "render/SpriteManager.h"

namespace Kas {

REGISTER(PolyManager);

namespace {

using PolyType = enum Game::DrawFrame::PolyType;

/// Reads the values of a buffer one after the other.
class Reader {
 public:
  explicit Reader(const std::string& bytes) : next_(bytes.data()) {}
  template <class T>
  T Take() {
    T value;
    std::memcpy(&value, next_, sizeof value);
    next_ += sizeof value;
    return value;
  }

 private:
  const char* next_;
};

size_t CheckCount(const std::string& bytes, int count, size_t size) {
  if (count < 0 || size_t(count) > bytes.size() / size) throw std::out_of_range("a polygon has less data than it says");
  return size_t(count);
}

void ReadMesh(Mesh& mesh, const Game::DrawFrame::VtxDat& data, PolyType type) {
  bool hasTexture = type == PolyType::Tex || type == PolyType::TexCol;
  size_t cornerCount = CheckCount(data.Vb, data.VbNum, hasTexture ? 24 : 16);
  size_t indexCount = CheckCount(data.Ib, data.IbNum, 2);
  mesh.Positions.clear();
  mesh.Colors.clear();
  mesh.Uvs.clear();
  mesh.Indexes.clear();
  float scale = hasTexture ? 0.1f : 0.01f;
  for (Reader reader(data.Vb); mesh.Positions.size() < cornerCount;) {
    auto x = reader.Take<float>(), y = reader.Take<float>(), z = reader.Take<float>();
    mesh.Positions.push_back(RequireFinite(Vector3{-x, y, z} * scale));
    if (hasTexture) {
      auto u = reader.Take<float>(), v = reader.Take<float>();
      mesh.Uvs.push_back({u, 1 - v});
    }
    auto color = reader.Take<uint32_t>();
    mesh.Colors.push_back(type == PolyType::Tex ? 0xFFFFFFFF : color);
  }
  for (Reader reader(data.Ib); mesh.Indexes.size() < indexCount;) {
    mesh.Indexes.push_back(reader.Take<uint16_t>());
    if (mesh.Indexes.back() >= cornerCount) throw std::out_of_range("a polygon has an index beyond its last vertex");
  }
  mesh.MarkDirty();
}

void UpdatePoly(MeshRenderer& renderer, const Game::DrawFrame::PolyInfo& info) {
  if (info.Type != PolyType::Vec && info.Type != PolyType::Tex && info.Type != PolyType::TexCol)
    throw std::runtime_error("not supported type " + FastEnum<PolyType>::ToString(info.Type));
  renderer.Layer = ModelManager::GetLayerFromOffscreenType(info.OffscrType);
  int priority = std::clamp(info.Pri, -32768, 32767);
  if (!ModelManager::IsOffscreenType(info.OffscrType)) renderer.SortingOrder = std::abs(priority) - 1000;
  else renderer.SortingOrder = priority == 0 ? -2000 : -priority;
  renderer.GetObject().Get<Transform>()->Position = RequireFinite(GameExtension::ToEngineVector3(info.Pos) * 0.1f);
  ReadMesh(*renderer.Mesh, info.VtxPoly, info.Type);

  auto& material = *renderer.Materials[0];
  auto isBeyond = [](const Vector2& uv) { return std::min(uv.X, uv.Y) < 0 || std::max(uv.X, uv.Y) > 1; };
  material.Repeats = std::any_of(renderer.Mesh->Uvs.begin(), renderer.Mesh->Uvs.end(), isBeyond);
  auto color = GameExtension::ToColor(info.OffscrType > 2 ? info.OffscrColor : info.Color);
  material.SetColor(color);
  material.Set("_OffColor", color);
  material.SetTexture(info.TexNo > 0 ? SpriteManager::Instance->GetTexture(info.TexNo) : Texture());
  auto& look = BlendLook::Of(info.AlphaMode);
  material.Blend = look.Blend;
  material.SetSwitch("FLAT", look.Tint == Tint::Flat);
}

}  // namespace

PolyManager::PolyInfo PolyManager::MakePoly(int number) {
  auto name = fmt::format("poly:{}", number);
  auto& object = GetObject().AddChild(name);
  object.Add<Transform>();
  auto& renderer = object.Add<MeshRenderer>();
  renderer.Mesh = std::make_shared<Mesh>();
  renderer.Materials = {std::make_shared<Material>(name, Asset<Shader>::Get("Model"))};
  return {renderer};
}

void PolyManager::DrawPoly(const Game::DrawFrame& frame) {
  for (auto& [number, poly] : polyList_) poly.Updated = false;
  DrawEach(frame.PolyInfos, [this](const Game::DrawFrame::PolyInfo& info) {
    auto& poly = polyList_[info.No];
    if (!poly.Renderer) poly = MakePoly(info.No);
    poly.Updated = false;
    UpdatePoly(*poly.Renderer, info);
    poly.Updated = true;
  });
  for (auto& [number, poly] : polyList_) poly.Renderer->GetObject().SetActive(poly.Updated);
}

}  // namespace Kas
