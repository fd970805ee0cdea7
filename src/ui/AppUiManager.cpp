#include "ui/AppUiManager.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(AppUiManager);

static constexpr double clickSeconds = 0.4;  // how long the highlight stays on a control that was clicked

void AppUiManager::Created() {
  Current = *this;
  HighlightImage->GetObject().SetActive(false);
}

void AppUiManager::OnSubmit(Object& target) {
  if (!TouchEnabled) return;
  prevSelected_ = target;
  UpdateHighlight();
  HighlightAnim->SetTrigger("Clicked");
  animStartAt_ = Time::Real;
}

void AppUiManager::OnPressed(Object& target) {
  if (!TouchEnabled) return;
  prevSelected_ = target;
  UpdateHighlight();
}

void AppUiManager::OnUnpressed(Object& target) {
  if (!TouchEnabled || prevSelected_ != Ref<Object>(target)) return;
  prevSelected_ = None;
  UpdateHighlight();
}

void AppUiManager::LateUpdate() {
  if (TouchEnabled) prevSelected_ = EventSystem::GetSelected();
}

void AppUiManager::UpdateHighlight() {
  if (animStartAt_ >= 0 && Time::Real < animStartAt_ + clickSeconds) return;
  if (!prevSelected_) return HighlightImage->GetObject().SetActive(false);
  if (prevSelected_ == prevPrevSelected_) return;
  prevPrevSelected_ = prevSelected_;

  Ref<Image> source;
  auto control = prevSelected_->Get<Selectable>();
  if (control && control->GetTarget()) source = control->GetTarget()->GetObject().Get<Image>();
  if (!source) source = prevSelected_->Get<Image>();
  if (!source) return;
  HighlightImage->Sprite = source->Sprite;
  HighlightImage->Type = source->Type;

  auto& from = *prevSelected_->Get<Rect>();
  auto& rect = HighlightImage->GetRect();
  rect.SetFullSize(from.GetFullSize());
  rect.SetWorldPosition(from.GetWorldCenter());
  HighlightImage->GetObject().SetActive(true);
  HighlightAnim->SetTrigger("Selected");
}

}  // namespace Kas
