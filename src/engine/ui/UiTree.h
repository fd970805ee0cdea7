#pragma once

#include <array>
#include <vector>

#include "engine/ui/Graphic.h"

namespace Kas {

class Canvas;
class CanvasGroup;

/// A list of all active rectangles of the scene, with their places on the screen. While nothing changes, nothing is
/// calculated or gathered again.
class UiTree {
 public:
  /// Draws the UI over the current picture; called in each frame.
  static void Draw();
  /// Updates the batch with everything that is drawn. Returns whether it has changed.
  static bool Gather();
  static const QuadBatch& GetBatch();
  /// Whether the last screen stays while pictures of a new one are being decoded. If false, the frame waits for them.
  static inline bool DecodesInBackground = false;

  /// Returns the topmost object that pointers can hit at this point of the UI's space.
  static Ref<Object> FindHit(Vector2 world);
  /// Whether a single other object covers this whole rectangle, so that pointers can't hit it.
  static bool IsCovered(const Kas::Rect& rect);

 private:
  using Fields = std::array<Vector2, 7>;
  struct Node {
    Kas::Rect* Rect;
    const CanvasGroup* Group;  // on the object itself
    const Kas::Canvas* Canvas;
    int Parent;  // index in the list; -1: the screen
    int SortingOrder;
    bool IsMask;

    UiTree::Fields Fields;  // the values in Rect from which the members below were calculated
    Kas::Rectangle Rectangle;
    Kas::Placement Placement;
    Kas::Rectangle Clip;  // the area that masks leave visible
    bool IsClipped;
    float Alpha;
    bool BlocksPointers;
    bool HasChanged;
  };
  static bool UpdateList();  // returns whether the list has changed
  static void AddToList(const Object& object, int parent, int sortingOrder);
  static void Place(Node& node);
  static void PlaceAll();
  static void DrawGraphic(Graphic& graphic, const Node& node);

  static inline std::vector<Node> nodes;                         // parents first
  static inline std::vector<std::pair<Graphic*, int>> graphics;  // with the indexes of their nodes, in drawing order
  static inline bool isStale = false;
};

}  // namespace Kas
