#pragma once

#include "screens/galleries/Evenings.h"
#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Title 1's gallery of evenings, which can be played again. While one is played, a button leads back to the list.
class SqEventGallery : public SqGallery {
 public:
  FIELD(Ref<Object>, ButtonNext);

  METHOD(OnClickNextButton);

 private:
  void UpdateView(const Game::UpdateFrame& frame) override;
  void EnterMode() override { pause_.Begin(); }
  void ShowMode() override { ShowList(mode_ == Opening || mode_ == Choosing, mode_ == Choosing); }

  ReplayExit replayExit_;
};

}  // namespace Kas
