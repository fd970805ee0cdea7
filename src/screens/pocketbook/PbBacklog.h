#pragma once

#include "engine/animation/ClipAnimation.h"
#include "screens/pocketbook/BookLog.h"
#include "screens/pocketbook/BookPage.h"
#include "ui/TapPause.h"

namespace Kas {

/// The page of title 1's handbook with everything that was said so far.
class PbBacklog : public BookPage {
 public:
  FIELD(Ref<BookLog>, Log);
  FIELD(Ref<ClipAnimation>, Opening);

  void Enabled() override { pause_.Begin(); }

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;

  TapPause pause_{0.6};
};

}  // namespace Kas
