#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// The base of components that place or size objects. They do so once a frame, before drawing; inner ones come first.
class Arranger : public Component {
 public:
  virtual void Apply() = 0;  // places or sizes the objects now
  void Enabled() override;
  void Disabled() override;

 private:
  static void ApplyAll(double seconds);
  int depth_ = 0;
  static inline std::vector<Arranger*> all;
  static const bool isAdded;
};

enum class LayoutType { Row, Column, Grid };

/// Places the active children one after the other, in their order: rows to the right, columns downwards.
class Layout : public Arranger {
 public:
  FIELD(LayoutType, Type, LayoutType::Column);
  FIELD(float, Gap, 0);
  FIELD(bool, ShrinksGap, false);  // makes the gaps smaller if a column is too high for the object
  FIELD(Vector2, Margin, 0, 0);    // on each side
  FIELD(Vector2, Align, 0, 1);     // where the children are placed if there is room left: 0 1 is the top left corner
  FIELD(Vector2, Cell, 0, 0);      // size of a grid's cells; in rows and columns, each child keeps its size
  FIELD(int, Columns, 1);          // of a grid
  FIELD(bool, FitsWidth, false);   // the object becomes as wide as its children need
  FIELD(bool, FitsHeight, false);
  FIELD(bool, StretchesItems, false);  // children become as high as their row, or as wide as their column

  void Apply() override;

 private:
  Vector2 GetItemSize(const Rect& item) const;
  std::vector<Rect*> items_;
};

/// Makes an object as large as a text needs, such as a button around its words.
class FitText : public Arranger {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Vector2, Margin, 0, 0);  // on both sides together
  FIELD(Vector2, MinSize, 0, 0);
  FIELD(float, Step, 1);  // sizes are multiples of this
  FIELD(bool, FitsWidth, true);
  FIELD(bool, FitsHeight, false);

  void Apply() override;
};

}  // namespace Kas
