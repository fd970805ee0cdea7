#include "engine/ui/UiTree.h"

#include <algorithm>
#include <unordered_map>

#include "engine/graphics/Device.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiSpace.h"

namespace Kas {

static const bool joined = Scene::Join(Phase::DrawInterface, [](double) { UiTree::Draw(); });

/// What is shown, and what is being gathered. They live as long as the GPU does.
static auto* shown = new QuadBatch;
static auto* next = new QuadBatch;
const QuadBatch& UiTree::GetBatch() { return *shown; }

// ---- which rectangles there are

namespace {
enum class Kind { Other, Rect, Graphic, Group, Canvas, Mask };
}  // namespace

/// Asked once for each class, since a tree has many components of few classes.
static Kind GetKind(Component& component) {
  static std::unordered_map<const Class*, Kind> kinds;
  auto [known, isNew] = kinds.try_emplace(&component.GetClass(), Kind::Other);
  if (!isNew) return known->second;
  auto& kind = known->second;
  if (dynamic_cast<Rect*>(&component)) kind = Kind::Rect;
  else if (dynamic_cast<Graphic*>(&component)) kind = Kind::Graphic;
  else if (dynamic_cast<CanvasGroup*>(&component)) kind = Kind::Group;
  else if (dynamic_cast<Canvas*>(&component)) kind = Kind::Canvas;
  else if (dynamic_cast<Mask*>(&component)) kind = Kind::Mask;
  return kind;
}

void UiTree::ListBelow(const Object& object, int parent, int sortingOrder) {
  if (!object.IsActiveInScene() || object.IsDestroyed()) return;
  Node node{};
  size_t firstGraphic = graphics.size();
  for (auto& component : object.GetComponents()) {
    if (!component->IsEnabled()) continue;
    switch (GetKind(*component)) {
      case Kind::Rect:
        node.Rect = static_cast<Rect*>(component.get());
        break;
      case Kind::Graphic:
        graphics.emplace_back(static_cast<Graphic*>(component.get()), int(nodes.size()));
        break;
      case Kind::Group:
        node.Group = static_cast<CanvasGroup*>(component.get());
        break;
      case Kind::Canvas:
        node.Canvas = static_cast<Canvas*>(component.get());
        sortingOrder = node.Canvas->SortingOrder;
        break;
      case Kind::Mask:
        node.IsMask = true;
        break;
      case Kind::Other:
        break;
    }
  }
  int place = -1;
  if (node.Rect) {
    node.Parent = parent;
    node.SortingOrder = sortingOrder;
    place = int(nodes.size());
    nodes.push_back(node);
  } else graphics.resize(firstGraphic);
  for (auto& child : object.GetChildren()) ListBelow(*child, place, sortingOrder);
}

bool UiTree::List() {
  static uint64_t listed = 0;
  static Vector2 screen;
  bool isSame = listed == Scene::Changes && screen == UiSpace::GetScreenSize();
  for (auto& node : nodes) isSame = isSame && (!node.Canvas || node.Canvas->SortingOrder == node.SortingOrder);
  if (isSame) return false;
  listed = Scene::Changes;
  screen = UiSpace::GetScreenSize();
  nodes.clear();
  graphics.clear();
  ListBelow(Scene::GetRoot(), -1, 0);
  std::stable_sort(graphics.begin(), graphics.end(), [](auto& a, auto& b) {
    return nodes[size_t(a.second)].SortingOrder < nodes[size_t(b.second)].SortingOrder;
  });
  for (auto& node : nodes) Place(node);
  return true;
}

// ---- where they lie

static std::array<Vector2, 7> GetFields(const Rect& rect) {
  return {rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.Position, rect.Size, rect.Scale, {rect.Rotation, 0}};
}

/// The upright rectangle around one that may be turned.
static Rectangle GetBounds(const Placement& placement, const Rectangle& box) {
  Vector2 corners[] = {placement({box.X, box.Y}), placement({box.X + box.Width, box.Y}),
                       placement({box.X, box.Y + box.Height}), placement({box.X + box.Width, box.Y + box.Height})};
  auto low = corners[0], high = corners[0];
  for (auto& corner : corners) {
    low = {std::min(low.X, corner.X), std::min(low.Y, corner.Y)};
    high = {std::max(high.X, corner.X), std::max(high.Y, corner.Y)};
  }
  return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

void UiTree::Place(Node& node) {
  static const Node screen{};
  auto& parent = node.Parent < 0 ? screen : nodes[size_t(node.Parent)];
  auto room = node.Parent < 0 ? UiSpace::GetScreen() : parent.Rectangle;
  node.Fields = GetFields(*node.Rect);
  node.Rectangle = node.Rect->GetRectangleIn(room);
  node.Placement = node.Rect->GetPlacementIn(room);
  node.Alpha = node.Group ? node.Group->Alpha : 1;
  node.BlocksPointers = !node.Group || node.Group->BlocksPointers;
  node.IsClipped = node.IsMask;
  if (node.Parent >= 0) {
    node.Placement = parent.Placement * node.Placement;
    node.Alpha *= parent.Alpha;
    node.BlocksPointers &= parent.BlocksPointers;
    node.IsClipped |= parent.IsClipped;
    node.Clip = parent.Clip;
  }
  if (!node.IsMask) return;
  auto bounds = GetBounds(node.Placement, node.Rectangle);
  node.Clip = node.Parent >= 0 && parent.IsClipped ? GetCommon(parent.Clip, bounds) : bounds;
}

/// Works out again only what has changed, and what stands below it.
void UiTree::PlaceAll() {
  if (List()) {
    isStale = true;
    return;
  }
  for (auto& node : nodes) {
    node.HasChanged =
        (node.Parent >= 0 && nodes[size_t(node.Parent)].HasChanged) || node.Fields != GetFields(*node.Rect);
    if (node.Group && !node.HasChanged) {
      float above = node.Parent >= 0 ? nodes[size_t(node.Parent)].Alpha : 1;
      bool blocks = node.Parent < 0 || nodes[size_t(node.Parent)].BlocksPointers;
      node.HasChanged =
          node.Alpha != above * node.Group->Alpha || node.BlocksPointers != (blocks && node.Group->BlocksPointers);
    }
    if (!node.HasChanged) continue;
    Place(node);
    isStale = true;
  }
}

// ---- what is seen

bool UiTree::Gather() {
  static int glyphs = 0;
  PlaceAll();
  for (auto& [graphic, node] : graphics) isStale |= graphic->TakeChange();
  isStale |= shown->LacksGlyphs() && glyphs != GlyphMaker::GetVersion();
  if (!std::exchange(isStale, false)) return false;
  glyphs = GlyphMaker::GetVersion();
  next->Clear();
  next->WaitsForPictures = !LetsPicturesCome;
  for (auto& [graphic, node] : graphics) DrawGraphic(*graphic, nodes[size_t(node)]);
  if ((isStale = next->LacksPictures())) return false;
  std::swap(shown, next);
  next->Clear();
  return true;
}

void UiTree::DrawGraphic(Graphic& graphic, const Node& node) {
  if (node.Alpha <= 0) return;
  bool hasSize = node.Rectangle.Width > 0 && node.Rectangle.Height > 0;  // a text may stand without
  if (node.IsClipped && hasSize) {
    auto seen = GetCommon(node.Clip, GetBounds(node.Placement, node.Rectangle));
    if (seen.Width <= 0 || seen.Height <= 0) return;
  }
  DrawPlace place{node.Placement, node.Rectangle, node.Alpha, node.IsClipped ? &node.Clip : nullptr};
  Scene::Guard(graphic, "Draw", [&] { graphic.Draw(*next, place); });
}

void UiTree::Draw() {
  if (!Device::IsOpen()) return;
  Gather();
  shown->Draw(UiSpace::GetScreen());
}

Ref<Object> UiTree::FindHit(Vector2 world) {
  PlaceAll();
  for (auto each = graphics.rbegin(); each != graphics.rend(); ++each) {
    auto& node = nodes[size_t(each->second)];
    if (!each->first->IsTarget || !node.BlocksPointers || (node.IsClipped && !node.Clip.Contains(world))) continue;
    if (node.Rectangle.Contains(node.Placement.GetInner(world))) return each->first->GetObject();
  }
  return None;
}

bool UiTree::IsCovered(const Kas::Rect& rect) {
  PlaceAll();
  auto isOwn = [&](auto& each) { return EventSystem::IsBelow(each.first->GetObject(), rect.GetObject()); };
  auto own = std::find_if(graphics.rbegin(), graphics.rend(), isOwn);
  if (own == graphics.rend()) return false;
  auto middle = rect.GetWorldCenter(), half = rect.GetFullSize() * 0.5f;
  return std::any_of(graphics.rbegin(), own, [&](auto& each) {
    auto& node = nodes[size_t(each.second)];
    if (!each.first->IsTarget || !node.BlocksPointers) return false;
    return std::ranges::all_of(std::array{middle - half, middle + half}, [&](Vector2 corner) {
      return (!node.IsClipped || node.Clip.Contains(corner)) &&
             node.Rectangle.Contains(node.Placement.GetInner(corner));
    });
  });
}

}  // namespace Kas
