#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// Makes a button's picture invisible while the first title's handbook has its window switched off.
class UiButtonViewOffController : public Component {
 public:
  /// The handbook says so; until it does, nothing changes.
  static inline bool (*IsWindowOff)() = nullptr;

  void Start() override { image_ = GetObject().GetBelow<Image>(); }
  void Update() override;

 private:
  Ref<Image> image_;
};

}  // namespace Kas
