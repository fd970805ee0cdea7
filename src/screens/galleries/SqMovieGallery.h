#pragma once

#include "engine/ui/CanvasGroup.h"
#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Title 1's gallery of movies. The list comes back a moment after a movie has ended.
class SqMovieGallery : public SqGallery {
 public:
  void AddListItem(const SequenceInfo& info) override;

 private:
  void ShowMode() override;
  bool CanConfirm() const override { return mode_ == Choosing; }

  TapPause filmPause_;
};

}  // namespace Kas
