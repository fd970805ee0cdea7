#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Kas {

/// Shows over the game what each layer of screens wishes of the buttons, which of its files the core runs, the picture
/// by which touches are told apart, and what is loaded.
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
