#pragma once

#include "core/Marker.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"
#include "ui/TapPause.h"

namespace Kas {

/// A question in a window of its own, with two answers, one or none.
///   Popup::Open({.Message = text}).Done([](bool isYes) { ... });
class Popup : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    std::string Message{};
    std::string YesButtonText{}, NoButtonText{};  // empty: yes and no
    bool FirstFocusYesButton = true;
    bool SingleButton = false;  // only yes
    bool ButtonLess = false;
    Ref<CanvasGroup> RestoreObject{};      // off as long as the popup is open
    std::string TargetResource = "Popup";  // or "PopupNormal", "PopupLarge"
    float WaitSecond = 0;                  // before anything can be answered
    std::function<void()> YesCallback{}, NoCallback{};
    bool BackKeyEnabled = true;
  };

  FIELD(Ref<Label>, MessageObj);
  FIELD(Ref<Button>, YesButton);  // its name's id contains "true"
  FIELD(Ref<Button>, NoButton);
  FIELD(Ref<Label>, YesButtonText);
  FIELD(Ref<Label>, NoButtonText);
  FIELD(Ref<UIPlayable>, Playable, None);
  FIELD(Vector2, LonePosition, 0, 110);  // of the message, when no answers stand below it

  METHOD(OnButtonClick, Object& button);

  /// Resolved with the answer: true for yes. When its page goes, the popup goes with it, and answers no without
  /// calling anybody.
  static Promise<bool> Open(Option option, std::optional<ScreenLocker::Option> lock = {});
  static Promise<bool> Open(const TextMarker& message) { return Open({.Message = message.Text()}); }
  /// For notices of our own, which can come at any moment.
  static Promise<bool> OpenSingle(const TextMarker& message, std::string yesButtonText = "");
  static Promise<bool> OpenTextOnly(const TextMarker& message);  // closed by code or the back key
  /// Tells what nobody has asked for: one after the other, once the game itself is there and nothing over it. What a
  /// page has taken away unread comes again.
  static void TellInGame(const TextMarker& message);

  /// Closes the open popup in the next frame, with no for an answer.
  static inline bool SafeForceClose = false;

  bool Result = false;

  void OnModalOpen() override;
  void OnModalClose() override;
  void OnModalBackKeyPushed() override;
  void Update() override;

 private:
  void Init(const Option& option);
  void Close();

  Option opt_;
  bool canInput_ = false, isClosed_ = false;
  TapPause opening_{0.4};  // whoever has double-clicked what opened it hasn't read it yet
};

}  // namespace Kas
