#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

namespace Kas {

/// The contents of a screen, which fade in and out and take input only while they are fully shown.
class ViewContents : public Component {
 public:
  FIELD(Ref<CanvasGroup>, Group);
  bool IsShow = false;

  METHOD(Show);
  METHOD(Hide);
  METHOD(DeActivateUi);  // at once

  void Created() override;
  void Update() override;

 private:
  void ResetCommonButtons();
  void SetTouchable(bool isTouchable);

  std::vector<Ref<Button>> commonButtons_;
  bool prevEnabled_ = false;
  double changedAt_ = 0;
};

}  // namespace Kas
