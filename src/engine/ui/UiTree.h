#pragma once

#include <array>
#include <vector>

#include "engine/ui/Graphic.h"

namespace Kas {

class Canvas;
class CanvasGroup;

/// All rectangles of the scene that are on, in one list, with where they lie. What stays as it was is neither worked
/// out nor gathered again.
class UiTree {
 public:
  /// Draws the UI over what the screen shows; each frame does.
  static void Draw();
  /// Brings the batch up to date. False when everything looks as it did the last time.
  static bool Gather();
  static const QuadBatch& GetBatch();
  /// On: while pictures of a new screen are being decoded, the last one stays. Off: the frame waits for them.
  static inline bool LetsPicturesCome = false;

  /// The topmost target at a point of the UI's space.
  static Ref<Object> FindHit(Vector2 world);
  /// Whether one target above it hides all of this rectangle from touches.
  static bool IsCovered(const Kas::Rect& rect);

 private:
  using Fields = std::array<Vector2, 7>;
  struct Node {
    Kas::Rect* Rect;
    const CanvasGroup* Group;  // on the object itself
    const Kas::Canvas* Canvas;
    int Parent;  // in the list; -1: the screen
    int SortingOrder;
    bool IsMask;

    UiTree::Fields Fields;  // of the rectangle, when the rest was worked out
    Kas::Rectangle Rectangle;
    Kas::Placement Placement;
    Kas::Rectangle Clip;  // what the masks above leave
    bool IsClipped;
    float Alpha;
    bool BlocksPointers;
    bool HasChanged;
  };
  static bool List();
  static void ListBelow(const Object& object, int parent, int sortingOrder);
  static void Place(Node& node);
  static void PlaceAll();
  static void DrawGraphic(Graphic& graphic, const Node& node);

  static inline std::vector<Node> nodes;                         // parents first
  static inline std::vector<std::pair<Graphic*, int>> graphics;  // with their nodes, from the bottom up
  static inline bool isStale = false;
};

}  // namespace Kas
