#pragma once

#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Evenings of title 1, to be lived through again. While one is played, a button leads on to the next.
class SqEventGallery : public SqGallery {
 public:
  FIELD(Ref<Object>, ButtonNext);

  METHOD(OnClickNextButton);

 private:
  void UpdateView(const Game::UpdateFrame& frame) override;
  void EnterMode() override { pause_.Begin(); }
  void ShowMode() override;
};

}  // namespace Kas
