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

static const bool isAdded = Scene::AddCallback(Phase::DrawInterface, [](double) { UiTree::Draw(); });

/// The batch on the screen, and the batch being built. Never deleted, as the graphics context may be gone before them.
static auto* shownBatch = new QuadBatch;
static auto* nextBatch = new QuadBatch;
const QuadBatch& UiTree::GetBatch() { return *shownBatch; }

// ---- which rectangles there are

namespace {
enum class Kind { Other, Rect, Graphic, Group, Canvas, Mask };
}  // namespace

/// Finds out the kind only once for each class, since a tree has many components of few classes.
static Kind GetKind(Component& component) {
  static std::unordered_map<const Class*, Kind> kinds;
  auto [entry, isNew] = kinds.try_emplace(&component.GetClass(), Kind::Other);
  if (!isNew) return entry->second;
  auto& kind = entry->second;
  if (dynamic_cast<Rect*>(&component)) kind = Kind::Rect;
  else if (dynamic_cast<Graphic*>(&component)) kind = Kind::Graphic;
  else if (dynamic_cast<CanvasGroup*>(&component)) kind = Kind::Group;
  else if (dynamic_cast<Canvas*>(&component)) kind = Kind::Canvas;
  else if (dynamic_cast<Mask*>(&component)) kind = Kind::Mask;
  return kind;
}

void UiTree::AddToList(const Object& object, int parent, int sortingOrder) {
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
  int index = -1;
  if (node.Rect) {
    node.Parent = parent;
    node.SortingOrder = sortingOrder;
    index = int(nodes.size());
    nodes.push_back(node);
  } else graphics.resize(firstGraphic);
  for (auto& child : object.GetChildren()) AddToList(*child, index, sortingOrder);
}

bool UiTree::UpdateList() {
  static uint64_t listedChangeCount = 0;
  static Vector2 screen;
  bool isSame = listedChangeCount == Scene::ChangeCount && screen == UiSpace::GetScreenSize();
  for (auto& node : nodes) isSame = isSame && (!node.Canvas || node.Canvas->SortingOrder == node.SortingOrder);
  if (isSame) return false;
  listedChangeCount = Scene::ChangeCount;
  screen = UiSpace::GetScreenSize();
  nodes.clear();
  graphics.clear();
  AddToList(Scene::GetRoot(), -1, 0);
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

/// Returns the axis-aligned rectangle around a box that may be rotated.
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
  auto parentRectangle = node.Parent < 0 ? UiSpace::GetScreen() : parent.Rectangle;
  node.Fields = GetFields(*node.Rect);
  node.Rectangle = node.Rect->GetRectangleIn(parentRectangle);
  node.Placement = node.Rect->GetPlacementIn(parentRectangle);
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
  node.Clip = node.Parent >= 0 && parent.IsClipped ? Intersect(parent.Clip, bounds) : bounds;
}

/// Recalculates only the rectangles that have changed, and those below them.
void UiTree::PlaceAll() {
  if (UpdateList()) {
    isStale = true;
    return;
  }
  for (auto& node : nodes) {
    node.HasChanged =
        (node.Parent >= 0 && nodes[size_t(node.Parent)].HasChanged) || node.Fields != GetFields(*node.Rect);
    if (node.Group && !node.HasChanged) {
      float parentAlpha = node.Parent >= 0 ? nodes[size_t(node.Parent)].Alpha : 1;
      bool parentBlocks = node.Parent < 0 || nodes[size_t(node.Parent)].BlocksPointers;
      node.HasChanged = node.Alpha != parentAlpha * node.Group->Alpha ||
                        node.BlocksPointers != (parentBlocks && node.Group->BlocksPointers);
    }
    if (!node.HasChanged) continue;
    Place(node);
    isStale = true;
  }
}

// ---- what is seen

bool UiTree::Gather() {
  static int glyphVersion = 0;
  PlaceAll();
  for (auto& [graphic, node] : graphics) isStale |= graphic->CheckForChange();
  isStale |= shownBatch->LacksGlyphs() && glyphVersion != GlyphMaker::GetVersion();
  if (!std::exchange(isStale, false)) return false;
  glyphVersion = GlyphMaker::GetVersion();
  nextBatch->Clear();
  nextBatch->WaitsForPictures = !DecodesInBackground;
  for (auto& [graphic, node] : graphics) DrawGraphic(*graphic, nodes[size_t(node)]);
  if ((isStale = nextBatch->LacksPictures())) return false;
  std::swap(shownBatch, nextBatch);
  nextBatch->Clear();
  return true;
}

void UiTree::DrawGraphic(Graphic& graphic, const Node& node) {
  if (node.Alpha <= 0) return;
  bool hasSize = node.Rectangle.Width > 0 && node.Rectangle.Height > 0;  // texts are drawn even without a size
  if (node.IsClipped && hasSize) {
    auto visible = Intersect(node.Clip, GetBounds(node.Placement, node.Rectangle));
    if (visible.Width <= 0 || visible.Height <= 0) return;
  }
  DrawContext context{node.Placement, node.Rectangle, node.Alpha, node.IsClipped ? &node.Clip : nullptr};
  Scene::Guard(graphic, "Draw", [&] { graphic.Draw(*nextBatch, context); });
}

void UiTree::Draw() {
  if (!Device::IsOpen()) return;
  Gather();
  shownBatch->Draw(UiSpace::GetScreen());
}

Ref<Object> UiTree::FindHit(Vector2 world) {
  PlaceAll();
  for (auto each = graphics.rbegin(); each != graphics.rend(); ++each) {
    auto& node = nodes[size_t(each->second)];
    if (!each->first->IsTarget || !node.BlocksPointers || (node.IsClipped && !node.Clip.Contains(world))) continue;
    if (node.Rectangle.Contains(node.Placement.ApplyInverse(world))) return each->first->GetObject();
  }
  return None;
}

bool UiTree::IsCovered(const Kas::Rect& rect) {
  PlaceAll();
  auto isOwn = [&](auto& each) { return EventSystem::IsWithin(each.first->GetObject(), rect.GetObject()); };
  auto ownGraphic = std::find_if(graphics.rbegin(), graphics.rend(), isOwn);
  if (ownGraphic == graphics.rend()) return false;
  auto middle = rect.GetWorldCenter(), half = rect.GetFullSize() * 0.5f;
  return std::any_of(graphics.rbegin(), ownGraphic, [&](auto& each) {
    auto& node = nodes[size_t(each.second)];
    if (!each.first->IsTarget || !node.BlocksPointers) return false;
    return std::ranges::all_of(std::array{middle - half, middle + half}, [&](Vector2 corner) {
      return (!node.IsClipped || node.Clip.Contains(corner)) &&
             node.Rectangle.Contains(node.Placement.ApplyInverse(corner));
    });
  });
}

}  // namespace Kas
