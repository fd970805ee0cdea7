#pragma once

#include "content/Resource.h"
#include "ui/IGameView.h"
#include "ui/widgets/ImageViewer.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// A picture as large as the screen, to be pinched and dragged. The way back is seen only around touches; the back key
/// always works.
class FullPicture : public Component {
 public:
  FIELD(Ref<ImageViewer>, Viewer);
  FIELD(Ref<ImageFit>, Fit);
  FIELD(Ref<Object>, First, None);  // where keys and pad begin

  /// Over the screen that this state belongs to.
  void Open(GameViewState& state);
  void ShowFile(const std::string& path);    // of the content
  void ShowBundle(const std::string& name);  // when it has loaded, unless another one is wanted by then
  void Close(bool keepsPicture = false);
  /// Nobody touches it.
  bool IsIdle() const { return isIdle_; }

 private:
  void Show(const Asset<Sprite>& picture);
  void SetIdle(bool isIdle);
  void HideOthers();

  GameViewState* state_ = nullptr;
  RcObject<Sprite> picture_;
  bool isIdle_ = false;
  std::vector<Ref<Object>> hidden_;  // what lies beside it, so that keys and pad don't wander about there
  int wanted_ = 0;                   // counts the pictures that were asked for
};

/// A picture out of the content; none, and a line in the log, when it can't be read.
Asset<Sprite> LoadPicture(const std::string& path);

}  // namespace Kas
