#include "ui/Popup.h"

#include "content/ResourceCache.h"
#include "core/PromiseEx.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/async/Tween.h"
#include "engine/ui/EventSystem.h"
#include "ui/Browser.h"

namespace Kas {

REGISTER(Popup);

Promise<bool> Popup::Open(Option option, std::optional<ScreenLocker::Option> lock) {
  if (!lock) lock = ScreenLocker::Option::Modal();
  if (option.RestoreObject) lock->RestoredObject = option.RestoreObject;
  return ResourceCache::Create(option.TargetResource).Then([=](const Ref<Object>& object) {
    Ref<Popup> popup = Util::GetComponentSafe<Popup>(*object);
    popup->Init(option);
    return ScreenLocker::Modal(object, lock).Then([=](const ScreenLocker::ModalInfo& info) {
      bool isYes = !info.IsDiscarded && popup->Result;
      auto& callback = isYes ? option.YesCallback : option.NoCallback;
      if (callback && !info.IsDiscarded) callback();
      return isYes;
    });
  });
}

Promise<bool> Popup::OpenSingle(const TextMarker& message, std::string yesButtonText) {
  return Open({.Message = message.Text(), .YesButtonText = std::move(yesButtonText), .SingleButton = true});
}

Promise<bool> Popup::OpenTextOnly(const TextMarker& message) {
  return Open({.Message = message.Text(), .ButtonLess = true});
}

static Task ShowUntilRead(TextMarker message) {
  auto isRead = std::make_shared<bool>(false);
  while (!*isRead) {
    while (!Browser::IsInGame()) co_await NextFrame();
    Popup::Option notice{.Message = message.Text(), .YesButtonText = Marker::T("閉じる").Text(), .SingleButton = true};
    notice.YesCallback = notice.NoCallback = [isRead] { *isRead = true; };
    auto closed = Popup::Open(notice);
    co_await AsWait(closed);
  }
}
void Popup::QueueNotice(const TextMarker& message) { PromiseEx::AsPromise(ShowUntilRead(message)).Done(); }

void Popup::Init(const Option& option) {
  SafeForceClose = false;
  opt_ = option;
  MessageObj->Text = option.Message;
  YesButton->Interactable = NoButton->Interactable = false;
  if (option.ButtonLess) {
    YesButton->GetObject().SetActive(false);
    NoButton->GetObject().SetActive(false);
    MessageObj->GetRect().SetLocalPosition(LonePosition);
  } else {
    auto orElse = [](const std::string& text, const char* id) { return text.empty() ? Marker::T(id).Text() : text; };
    YesButtonText->Text = orElse(option.YesButtonText, "はい");
    NoButtonText->Text = orElse(option.NoButtonText, "いいえ");
    NoButton->GetObject().SetActive(!option.SingleButton);
  }
  CallLater(*this, option.WaitSecond, [this] { canInput_ = YesButton->Interactable = NoButton->Interactable = true; });
}

void Popup::OnModalOpen() {
  opening_.Begin();
  if (!opt_.ButtonLess) EventSystem::Highlight((opt_.FirstFocusYesButton ? YesButton : NoButton)->GetObject());
  if (Playable) Playable->Play("SystemDialogIn");
}

void Popup::OnModalClose() {
  isClosed_ = true;
  SafeForceClose = false;  // it was meant for this popup, not for one behind it
  if (Playable) Playable->Play("SystemDialogOut");
}

/// Doesn't send the core a back key, which would close the menu behind the popup.
void Popup::OnModalBackKeyPushed() {
  if (opt_.BackKeyEnabled && canInput_) SafeForceClose = true;
}

void Popup::Update() {
  if (SafeForceClose) Close();
}

/// Only the first tap counts, although the popup can be seen until the end of the frame.
void Popup::OnButtonClick(Object& button) {
  if (isClosed_ || (!EventSystem::IsNavigating() && !opening_.IsOver())) return;
  Result = Util::GetStringId(button).value_or("").find("true") != std::string::npos;
  Result ? AppUtil::PlayDialogOkSe() : AppUtil::PlayDialogCancelSe();
  Close();
}

void Popup::Close() {
  if (!isClosed_ && ScreenLocker::IsTop(GetObject())) ScreenLocker::Unmodal(GetObject());
}

}  // namespace Kas
