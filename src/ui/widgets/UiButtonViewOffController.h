#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// Makes a button's picture invisible while the player hides title 1's message window. Kept for other content; nothing
/// here uses it.
class UiButtonViewOffController : public Component {
 public:
  void Start() override { image_ = GetObject().GetInChildren<Image>(); }
  void Update() override;

 private:
  Ref<Image> image_;
};

}  // namespace Kas
