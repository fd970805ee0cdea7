#include "screens/galleries/FullPicture.h"

#include "content/Images.h"
#include "content/ResourceCache.h"
#include "engine/Log.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(FullPicture);

Asset<Sprite> LoadPicture(const std::string& path) {
  try {
    return std::make_shared<const Sprite>(AppUtil::LoadImageAsSprite(path));
  } catch (const std::exception& error) {
    Log::Warning("{}", DescribeError(error, path));
    return None;
  }
}

void FullPicture::Open(GameViewState& state) {
  state_ = &state;
  SetIdle(false);
  HideOthers();
  GetObject().SetActive(true);
  EventSystem::OfferFocus(GetObject());  // claims the back key, even while the picture has no visible buttons
  if (First) EventSystem::MoveFocus(First);
  Viewer->ResetDefault(false);
  Viewer->SetTouchStartAction([this] { SetIdle(false); });
  Viewer->SetTouchEndWaitAction([this] { SetIdle(true); }, 0);
}

void FullPicture::HideOthers() {
  for (auto& other : GetObject().GetParent()->GetChildren()) {
    if (&*other == &GetObject() || !other->IsActive()) continue;
    hidden_.push_back(*other);
    other->SetActive(false);
  }
}

void FullPicture::SetIdle(bool isIdle) {
  isIdle_ = isIdle;
  if (isIdle) state_->AppBrowserState.BackButtonAlpha = 0.f;
  else state_->AppBrowserState.BackButtonAlpha = Inherit;
}

void FullPicture::ShowFile(const std::string& path) { Show(LoadPicture(path)); }

void FullPicture::ShowBundle(const std::string& name) {
  int requestId = ++requestId_;
  if (!GetObject().IsActive()) Viewer->ResetSprite();  // else it would open with the last picture
  ResourceCache::Load<Sprite>(name)
      .Then([self = Ref<FullPicture>(*this), requestId](const RcObject<Sprite>& picture) {
        if (!self || requestId != self->requestId_) return;
        self->picture_ = picture;
        self->Show(picture.GetValue());
      })
      .Catch([name](const std::exception& error) { Log::Warning("{}", DescribeError(error, name)); })
      .Done();
}

void FullPicture::Show(const Asset<Sprite>& picture) {
  Viewer->SetSprite(picture);
  if (picture) Fit->Fit();
}

void FullPicture::Close(bool keepsPicture) {
  GetObject().SetActive(false);
  for (auto& other : std::exchange(hidden_, {}))
    if (other) other->SetActive(true);
  if (state_) SetIdle(false);
  if (keepsPicture) return;
  ++requestId_;
  Viewer->ResetSprite();
  picture_.Dispose();
}

}  // namespace Kas
