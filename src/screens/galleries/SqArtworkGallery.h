#pragma once

#include "screens/galleries/FullPicture.h"
#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Sketches of title 1, as large as the screen. The core knows which one is shown.
class SqArtworkGallery : public SqGallery {
 public:
  FIELD(Ref<FullPicture>, Picture);

  METHOD(OnLeftClick) { Turn(-99); }
  METHOD(OnRightClick) { Turn(99); }

  void Created() override;
  void Enabled() override;
  void UpdateItem(const SequenceInfo& info) override;

 private:
  enum { Looking = 4, LookingOn = 5 };
  static bool IsLooking(int mode) { return mode == Looking || mode == LookingOn; }
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void EnterMode() override;
  void ShowMode() override;
  void Choose(const Ref<SequenceInfoParam>& row) override;
  void OnBackClick() override;
  void Turn(int way);

  bool hasChosen_ = false;
};

}  // namespace Kas
