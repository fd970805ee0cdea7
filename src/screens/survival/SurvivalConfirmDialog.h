#pragma once

#include "core/CoreFrame.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Asks before something that can't be taken back. The answer counts at once; its promise is resolved when the window
/// has gone.
class SurvivalConfirmDialog : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    std::string Message{};  // empty: the template's
    bool NoSe = false;      // a sound for no
    std::function<void()> YesAction = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); };
    std::function<void()> NoAction = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); };
    Ref<Component> Asker{};  // may withdraw it
  };

  FIELD(Ref<Label>, Message);
  FIELD(Ref<UIPlayable>, Anima);             // "SystemDialogIn" and "SystemDialogOut"
  FIELD(std::vector<Ref<Button>>, Buttons);  // the safe answer last

  METHOD(Close, bool isYes);

  static Promise<bool> Open(Option option);
  /// Without an answer, when the core no longer waits for one.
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
