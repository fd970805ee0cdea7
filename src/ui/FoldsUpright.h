#pragma once

#include "engine/ui/Layout.h"

namespace Kas {

/// The sheet of a page: 1920 x 1080 units around the screen's middle. On a phone held upright it folds: what lies on
/// its right half stands below the left one, as large as on the same screen turned.
class FoldsUpright : public Arranger {
 public:
  FIELD(float, Width, 0);              // all that is so wide grows as one, without a fold
  FIELD(Vector2, Middles, -432, 432);  // of both halves; the first is also that of a width
  FIELD(float, Rise, 0);               // stands so much higher, its heading too
  FIELD(float, Heading, 1.5f);         // how much larger that may be; long ones need their room
  FIELD(float, Closer, 0);             // the lower half begins so much further up
  FIELD(Ref<Object>, WideLeft, None);  // belongs to the left half, though it reaches beyond
  FIELD(Ref<Object>, Backing, None);   // is there only while this is folded

  void Apply() override;
  void Enabled() override;
  void Disabled() override;

  /// For what stands in a page's upper edge: as the page has it that opened last.
  static Rect::Fold GetHeading(bool isRight, float most);
  /// How much higher than elsewhere it is, where all grows as one.
  float GetMoreHeight() const;

 private:
  bool IsFolded() const;
  float GetRise() const;
  void FoldBelow(const Object& object) const;
  Rect::Fold FindPlace(Rect& rect) const;
  static inline std::vector<FoldsUpright*> open;
};

/// Stands in a page's upper edge, outside of its sheet.
class FollowsFold : public Arranger {
 public:
  FIELD(bool, IsRight, false);  // in the right corner
  FIELD(float, Most, 2);        // how much larger it may be

  void Apply() override { GetRect().Folded = FoldsUpright::GetHeading(IsRight, Most); }
};

/// Goes on further down on a sheet that grows as one. Its pivot lies on its upper edge.
class LengthensUpright : public Arranger {
 public:
  FIELD(float, Height);             // elsewhere; the rectangle's Size
  FIELD(bool, ReachesEdge, false);  // of the screen

  void Apply() override;
};

}  // namespace Kas
