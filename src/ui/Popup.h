#pragma once

#include "core/Marker.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"
#include "ui/TapPause.h"

namespace Kas {

/// A message in a window of its own, with two buttons, one or none.
///   Popup::Open({.Message = text}).Done([](bool isYes) { ... });
class Popup : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    std::string Message{};
    std::string YesButtonText{}, NoButtonText{};  // empty: "yes" and "no" in the player's language
    bool FirstFocusYesButton = true;
    bool SingleButton = false;  // shows only the yes button
    bool ButtonLess = false;
    Ref<CanvasGroup> RestoreObject{};      // disabled as long as the popup is open
    std::string TargetResource = "Popup";  // or "PopupNormal", "PopupLarge"
    float WaitSecond = 0;                  // seconds before it can be answered
    std::function<void()> YesCallback{}, NoCallback{};
    bool BackKeyEnabled = true;
  };

  FIELD(Ref<Label>, MessageObj);
  FIELD(Ref<Button>, YesButton);  // the id in its name contains "true"
  FIELD(Ref<Button>, NoButton);
  FIELD(Ref<Label>, YesButtonText);
  FIELD(Ref<Label>, NoButtonText);
  FIELD(Ref<UIPlayable>, Playable, None);
  FIELD(Vector2, LonePosition, 0, 110);  // position of a message without buttons

  METHOD(OnButtonClick, Object& button);

  /// Opens a popup. The promise is resolved with true for yes, and with false for no. If the page behind it closes, the
  /// popup closes too: that counts as no, but no callback runs.
  static Promise<bool> Open(Option option, std::optional<ScreenLocker::Option> lock = {});
  static Promise<bool> Open(const TextMarker& message) { return Open({.Message = message.Text()}); }
  /// Opens a notice with one button.
  static Promise<bool> OpenSingle(const TextMarker& message, std::string yesButtonText = "");
  static Promise<bool> OpenTextOnly(const TextMarker& message);  // closed by code or the back key
  /// Shows a notice that the player hasn't asked for, as soon as the game is shown with nothing over it. Several
  /// notices are shown one after the other. If a page closes one before it is read, it is shown again.
  static void QueueNotice(const TextMarker& message);

  /// Set this to close the top popup in the next frame, as if the player had answered no.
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
  TapPause opening_{0.4};  // ignores the second half of a double click that opened it
};

}  // namespace Kas
