#include "ui/FoldsUpright.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/UiSpace.h"
#include "ui/AppCanvasScalerRect.h"

namespace Kas {

REGISTER(FoldsUpright);
REGISTER(FollowsFold);
REGISTER(LengthensUpright);

// Heights of a sheet, from its middle.
static constexpr float top = 540, underHeading = 384, bottom = -516;
static constexpr float heading = top - underHeading, half = underHeading - bottom, folded = heading + 2 * half;

static float GetScale() { return std::min(UiSpace::GetGainOfTurning(), UiSpace::GetScreenSize().Y / folded); }

/// Where the halves begin on the screen.
static float GetUpper() { return (folded / 2 - heading) * GetScale(); }
static float GetLower() { return GetUpper() - half * GetScale(); }

/// So that this point comes to lie there.
static Rect::Fold Move(Vector2 from, Vector2 to, float scale) { return {scale, to - from * scale}; }

// ---- the heading

Rect::Fold FoldsUpright::GetHeading(bool isRight, float most) {
  if (open.empty() || !open.back()->IsFolded()) return {};
  constexpr float edge = UiSpace::Width / 2;
  float x = isRight ? edge : -edge;
  return Move({x, underHeading}, {x, GetUpper() + open.back()->GetRise()},
              std::min({GetScale(), most, open.back()->Heading}));
}

void FoldsUpright::Enabled() {
  Arranger::Enabled();
  open.push_back(this);
}
void FoldsUpright::Disabled() {
  Arranger::Disabled();
  std::erase(open, this);
}

// ---- the sheet

bool FoldsUpright::IsFolded() const { return UiSpace::IsUprightPhone(); }

/// As far as there is room.
float FoldsUpright::GetRise() const { return std::min(Rise, (UiSpace::GetScreenSize().Y - folded * GetScale()) / 2); }

void FoldsUpright::Apply() {
  if (Backing) Backing->SetActive(IsFolded());
  FoldBelow(GetObject());
}

/// Sheets hold others of their size, such as a list and what stands there in its place.
static bool IsSheet(const Object& object, const Rect& rect) {
  return rect.AnchorMin == Vector2{0, 0} && rect.AnchorMax == Vector2{1, 1} && rect.Size == Vector2{0, 0} &&
         !object.Get<Graphic>();
}

/// Has its own way on phones held upright.
static bool StandsApart(const Object& object) {
  return object.Get<FoldsUpright>() || object.Get<FollowsFold>() || object.Get<GrowsUpright>();
}

void FoldsUpright::FoldBelow(const Object& object) const {
  for (auto& child : object.GetChildren()) {
    auto rect = child->Get<Rect>();
    if (!rect || !child->IsActive() || StandsApart(*child)) continue;
    if (IsSheet(*child, *rect)) FoldBelow(*child);
    else rect->Folded = IsFolded() ? FindPlace(*rect) : Rect::Fold{};
  }
}

Rect::Fold FoldsUpright::FindPlace(Rect& rect) const {
  rect.Folded = {};
  auto sheet = rect.GetParentRect()->GetRectangle();
  auto box = rect.GetRectangleIn(sheet);
  auto middle = rect.GetPlacementIn(sheet)({box.X + box.Width / 2, box.Y + box.Height / 2});
  float scale = GetScale(), upper = GetUpper() + GetRise();
  bool isPicture = bool(rect.GetObject().Get<Image>());
  if (WideLeft && &*WideLeft == &rect.GetObject()) return Move({Middles.X, underHeading}, {0, upper}, scale);
  if (box.Width > UiSpace::Width && box.Height > top) return {};  // the ground
  if (Width > 0) return Move({Middles.X, underHeading}, {0, upper}, UiSpace::Width / Width);
  if (middle.Y > top) return {};  // hangs from the screen's edge
  if (middle.Y > underHeading && box.Height > 0) return GetHeading(middle.X > 0, Heading);

  constexpr float seam = 60;  // what lies on it belongs to the left half, or holds both together
  if (isPicture && std::abs(middle.X) < seam) return Move({}, {0, 4 * UiSpace::GetScreenSize().Y}, 1);
  bool isLine = !isPicture && box.Width > half && middle.X - box.Width / 2 < -seam && middle.X + box.Width / 2 > seam;
  if (!isLine && middle.X > seam)
    return Move({Middles.Y, underHeading}, {0, GetLower() + GetRise() + Closer * scale}, scale);
  auto place = Move({Middles.X, underHeading}, {0, upper}, scale);
  if (!isLine) return place;

  constexpr float margin = 48;  // a line of text goes on to the screen's edge
  Vector2 start{middle.X - box.Width / 2, middle.Y}, begin = start * place.Scale + place.Shift;
  return Move(start, begin, std::min(scale, (UiSpace::Width / 2 - margin - begin.X) / box.Width));
}

// ---- where all grows as one

float FoldsUpright::GetMoreHeight() const {
  if (Width <= 0 || !IsFolded()) return 0;
  return 2 * half * GetScale() * Width / UiSpace::Width - half;
}

void LengthensUpright::Apply() {
  auto& rect = GetRect();
  rect.Size.Y = Height;
  auto sheet = GetObject().GetAbove<FoldsUpright>();
  float more = sheet ? sheet->GetMoreHeight() : 0;
  if (more <= 0) return;
  rect.Size.Y += more;
  if (!ReachesEdge) return;
  auto placement = rect.GetPlacement();
  rect.SetFullHeight((placement.Origin.Y + UiSpace::GetScreenSize().Y / 2) / placement.YAxis.Y);
}

}  // namespace Kas
