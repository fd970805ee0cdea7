#pragma once

#include "screens/galleries/FullPicture.h"
#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Title 1's gallery of sketches, which are shown full-screen. The core decides which one is shown.
class SqArtworkGallery : public SqGallery {
 public:
  FIELD(Ref<FullPicture>, Picture);

  METHOD(OnLeftClick) { Turn(-99); }
  METHOD(OnRightClick) { Turn(99); }

  void Created() override;
  void Enabled() override;
  void UpdateItem(const SequenceInfo& info) override;

 private:
  enum { Viewing = 4, StillViewing = 5 };
  static bool IsViewing(int mode) { return mode == Viewing || mode == StillViewing; }
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void EnterMode() override;
  void ShowMode() override;
  void Choose(const Ref<SequenceInfoParam>& row) override;
  void OnBackClick() override;
  void Turn(int direction);

  bool hasChosen_ = false;
};

}  // namespace Kas
