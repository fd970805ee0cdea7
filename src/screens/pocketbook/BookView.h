#pragma once

#include <map>

#include "ui/BaseGameView.h"

namespace Kas {

/// The base of both titles' handbooks. The core decides which page is open.
class BookView : public BaseGameView<int> {
 public:
  /// Lets a page set the back button, until the book's next frame.
  void SetBackButtonAction(Mergeable<BackAction> action) {
    gameViewState_.AppBrowserState.ShowBackButton = std::move(action);
  }

 protected:
  /// Call this when the first page opens: it writes the autosave, and stops the voice that is speaking.
  static void OnBookOpened();
  /// Call this in each frame, for the open page. The focus starts at its selected row, else where it last was on this
  /// page, else at the first control. The page gets the back key even if it has no controls.
  void UpdateFocus(Object& page);
  /// Call this when the screen opens: UpdateFocus then takes the focus from whatever is behind it.
  void ResetFocus() { initialFocus_ = None; }

 private:
  Ref<Object> FindInitialFocus(Object& page) const;  // returns none while something covers the page

  Ref<Object> initialFocus_;                        // the control at which the focus started
  bool isAtInitialFocus_ = false;                   // the player hasn't moved the focus yet
  std::map<const Object*, Ref<Object>> lastFocus_;  // the control that last had the focus, by its parent
};

}  // namespace Kas
