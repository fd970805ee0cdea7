#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// Makes a button's picture invisible while the first title's message window is switched off. For other
/// content: nothing here uses it.
class UiButtonViewOffController : public Component {
 public:
  void Start() override { image_ = GetObject().GetBelow<Image>(); }
  void Update() override;

 private:
  Ref<Image> image_;
};

}  // namespace Kas
