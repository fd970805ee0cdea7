#pragma once

#include "engine/animation/ClipAnimation.h"
#include "screens/pocketbook/BookLog.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page of title 2's handbook with everything that was said so far.
class Ka2PbBacklog : public GameViewChild {
 public:
  FIELD(Ref<BookLog>, Log);
  FIELD(Ref<ClipAnimation>, Opening);

  void Enabled() override { pause_.Begin(); }

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
  Task Close();

  TapPause pause_{0.6};
};

}  // namespace Kas
