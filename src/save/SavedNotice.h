#pragma once

#include "engine/animation/UIPlayable.h"

namespace Kas {

/// A notice that hangs from the screen's top edge for a moment after the player has saved.
class SavedNotice : public Component {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its state is "Saved"

  static void Show();

  void Created() override { current = *this; }

 private:
  static inline Ref<SavedNotice> current;
};

}  // namespace Kas
