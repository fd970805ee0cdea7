#pragma once

#include "content/Resource.h"
#include "ui/IGameView.h"
#include "ui/widgets/ImageViewer.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// A full-screen picture that the player can zoom and drag. The back button is hidden while nobody uses the picture;
/// the back key always works.
class FullPicture : public Component {
 public:
  FIELD(Ref<ImageViewer>, Viewer);
  FIELD(Ref<ImageFit>, Fit);
  FIELD(Ref<Object>, First, None);  // the focus starts here

  /// Opens the picture in front of the screen that `state` belongs to.
  void Open(GameViewState& state);
  void ShowFile(const std::string& path);    // the path of a file in the content
  void ShowBundle(const std::string& name);  // shown once it has loaded, unless another picture was requested meanwhile
  void Close(bool keepsPicture = false);
  /// Whether nobody has used the picture for a while. Its buttons are hidden then.
  bool IsIdle() const { return isIdle_; }

 private:
  void Show(const Asset<Sprite>& picture);
  void SetIdle(bool isIdle);
  void HideOthers();

  GameViewState* state_ = nullptr;
  RcObject<Sprite> picture_;
  bool isIdle_ = false;
  std::vector<Ref<Object>> hidden_;  // its siblings, inactive while it is open so that keys and pad can't reach them
  int requestId_ = 0;                // number of the last requested picture; earlier ones that load late aren't shown
};

/// Loads a picture from the content. If it can't be read, this logs a warning and returns none.
Asset<Sprite> LoadPicture(const std::string& path);

}  // namespace Kas
