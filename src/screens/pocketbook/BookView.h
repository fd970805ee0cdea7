#pragma once

#include <map>

#include "ui/BaseGameView.h"

namespace Kas {

/// What both titles' handbooks have in common. The core says which of their pages is open.
class BookView : public BaseGameView<int> {
 public:
  /// For a page, until the book's next frame.
  void SetBackButtonAction(Mergeable<BackAction> action) {
    gameViewState_.AppBrowserState.ShowBackButton = std::move(action);
  }

 protected:
  /// The first page opens: what was saved automatically is kept, and nobody goes on speaking.
  static void BeginReading();
  /// Keys and pad begin at the page's chosen row, or where they left it, or at its first control. Back is the page's
  /// even where there is nothing to choose.
  void AskForKeys(Object& page);
  /// They come to it from whatever lies below.
  void BeginKeys() { first_ = None; }

 private:
  Ref<Object> FindFirst(Object& page) const;  // none while something lies over it

  Ref<Object> first_;                          // where keys and pad began
  bool isAtFirst_ = false;                     // they haven't moved on
  std::map<const Object*, Ref<Object>> last_;  // where they were, in each group of controls
};

}  // namespace Kas
