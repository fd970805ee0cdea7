#pragma once

#include <map>

#include "engine/ui/Selectable.h"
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
  /// Keys and pad begin at the page's chosen row, or where they left it, or at its first control.
  void AskForKeys(const Object& page);
  /// They come to it from whatever lies below.
  void BeginKeys() { firstControl_ = None; }

 private:
  Ref<Selectable> FindFirst(const Object& page) const;

  Ref<Selectable> firstControl_;                   // where keys and pad began
  bool isAtFirst_ = false;                         // they haven't moved on
  std::map<const Object*, Ref<Selectable>> last_;  // where they were, in each group of controls
};

}  // namespace Kas
