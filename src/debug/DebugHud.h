#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Kas {

/// Displays debug data over the game: which buttons each layer shows or hides (AppBrowserState), which script files the
/// core runs, the hidden picture in which touches are looked up, and the loaded assets.
class DebugHud : public Component {
 public:
  FIELD(Ref<RawImage>, OffscreenImage);
  FIELD(Ref<Label>, ViewListText);
  FIELD(Ref<Label>, FileNameText);
  FIELD(Ref<Label>, AssetListText);
  FIELD(Ref<Label>, PkgResourceListText);

  static void Toggle();
  void Update() override;

 private:
  void ShowFileNames();
  double lastUpdatedAt_ = -1;
};

}  // namespace Kas
