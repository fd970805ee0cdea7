#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"

namespace Kas {

/// A window of the second title's core, with a text of its own. It is an object that is off while the window is closed.
class Ka2Dialog : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<UIPlayable>, SeqOkWin);      // comes by "SystemDialogIn", goes by "SystemDialogOut"
  FIELD(Ref<Object>, SafeAnswer, None);  // where keys and pad begin

  void Activate();
  void Activate(const std::string& text, bool isCenter, bool isMiddle);
  void DeActivate();
  bool IsShown() const { return GetObject().IsActive(); }  // also while it goes
  void CloseAtOnce() { GetObject().SetActive(false); }
  /// From now on it can be answered.
  void BeginAnswer();

  /// The core's colour tags as those of labels. Only the first tag's colour is known to a text.
  static std::string Parse(std::string text);

 private:
  bool isClosing_ = false;
};

}  // namespace Kas
