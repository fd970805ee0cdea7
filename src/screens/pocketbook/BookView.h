#pragma once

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
  /// Keys and pad begin at the page's first control that can be chosen, which is another one when a page has turned.
  void AskForKeys(const Object& page);

 private:
  Ref<Selectable> firstControl_;
};

}  // namespace Kas
