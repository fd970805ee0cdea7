#pragma once

#include "engine/graphics/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace Kas {

/// A window in a page, through which one sees what the core draws there. Where the page folds (FoldsUpright), the
/// core's picture can't follow: a camera beside this shows that part of it in the window's new place, as large.
class CoreWindow : public Arranger {
 public:
  FIELD(Ref<Object>, Beside, None);  // covers what the page's ground leaves free there; folded pages have a whole one

  void Apply() override;

 private:
  void Aim(Camera& camera) const;
  void FitTarget(Camera& camera) const;
};

}  // namespace Kas
