#pragma once

#include "core/CoreFrame.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Asks for confirmation before something that can't be undone. The answer takes effect at once; the promise is
/// resolved when the window has closed.
class SurvivalConfirmDialog : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    std::string Message{};  // if empty, the template's text is shown
    bool NoSe = false;      // plays a sound for the answer no
    std::function<void()> YesAction = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); };
    std::function<void()> NoAction = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); };
    Ref<Component> Asker{};  // the page that asks, and can withdraw the question
  };

  FIELD(Ref<Label>, Message);
  FIELD(Ref<UIPlayable>, Anima);             // "SystemDialogIn" and "SystemDialogOut"
  FIELD(std::vector<Ref<Button>>, Buttons);  // the safe answer last

  METHOD(Close, bool isYes);

  static Promise<bool> Open(Option option);
  /// Closes the window unanswered, when the core no longer waits for an answer. Only the page that asked can do this.
  static void Withdraw(const Component& asker);

  void OnModalOpen() override;
  void OnModalBackKeyPushed() override { Close(false); }

 private:
  void Leave();

  Option option_;
  bool result_ = false, canAnswer_ = false;
  static inline Ref<SurvivalConfirmDialog> opened;
};

}  // namespace Kas
