#pragma once

#include "engine/animation/UIPlayable.h"

namespace Kas {

/// Hangs from the upper edge for a moment, once the player has saved.
class SavedNotice : public Component {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its state is "Saved"

  static void Show();

  void Created() override { current = *this; }

 private:
  static inline Ref<SavedNotice> current;
};

}  // namespace Kas
