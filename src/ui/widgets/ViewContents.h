#pragma once

#include "engine/ui/CanvasGroup.h"

namespace Kas {

/// The contents of a screen, which fade in and out and take input only while they are fully shown. Until then controls
/// have their normal look.
class ViewContents : public Component {
 public:
  FIELD(Ref<CanvasGroup>, Group);
  bool IsShow = false;

  METHOD(Show);
  METHOD(Hide);
  METHOD(DeActivateUi);  // at once

  void Update() override;

 private:
  void SetTouchable(bool isTouchable);

  bool prevEnabled_ = false;
  double changedAt_ = 0;
};

}  // namespace Kas
