#pragma once

#include "engine/ui/CanvasGroup.h"
#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Films of title 1. The list comes back a moment after a film has ended.
class SqMovieGallery : public SqGallery {
 public:
  void AddListItem(const SequenceInfo& info) override;

 private:
  void ShowMode() override;
  bool CanConfirm() const override { return mode_ == Choosing; }

  TapPause afterFilm_;
};

}  // namespace Kas
