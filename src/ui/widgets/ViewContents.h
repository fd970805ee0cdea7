#pragma once

#include "engine/ui/CanvasGroup.h"
#include "ui/FadingAlpha.h"

namespace Kas {

/// The contents of a screen, which fade in and out and take input only while they are fully shown. Until then, controls
/// don't react, but look as usual.
class ViewContents : public Component {
 public:
  FIELD(Ref<CanvasGroup>, Group);
  bool IsShow = false;

  METHOD(Show);
  METHOD(Hide);
  METHOD(DeActivateUi);  // hides them at once, without a fade

  void Update() override;
  void Disabled() override;

 private:
  void SetTouchable(bool isTouchable);

  FadingAlpha fade_;
};

}  // namespace Kas
