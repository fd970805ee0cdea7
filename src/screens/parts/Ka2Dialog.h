#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"

namespace Kas {

/// A dialog of title 2, which the core opens and closes. Its object is inactive while it is closed.
class Ka2Dialog : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<UIPlayable>, SeqOkWin);      // clips "SystemDialogIn" and "SystemDialogOut"
  FIELD(Ref<Object>, SafeAnswer, None);  // the focus starts here

  void Activate();
  void Activate(const std::string& text, bool isCenter, bool isMiddle);
  void DeActivate();
  bool IsShown() const { return GetObject().IsActive(); }  // also while it is closing
  void CloseAtOnce() { GetObject().SetActive(false); }
  /// Call this once the core accepts an answer: it moves the focus to SafeAnswer.
  void EnableAnswers();

  /// Converts the core's colour tags to those of labels. Only the colour of the first tag is supported.
  static std::string Parse(std::string text);

 private:
  bool isClosing_ = false;
};

}  // namespace Kas
