#pragma once

#include "core/Singleton.h"

namespace Kas {

/// Hides the pointer while the mouse rests.
class WindowsExtension : public MonoSingleton<WindowsExtension> {
 public:
  FIELD(bool, AutoHideMouseCursor, true);
  FIELD(float, MouseCursorTime, 3);  // seconds until it is hidden

  bool IsPointerShown() const { return isShown_; }

 private:
  void Start() override;
  void Update() override;
  void Show(bool isShown);

  double timeLeft_ = 0;
  Vector2 position_;
  bool isShown_ = true;
};

}  // namespace Kas
