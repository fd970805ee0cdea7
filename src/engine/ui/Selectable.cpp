#include "engine/ui/Selectable.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiTree.h"

namespace Kas {

const bool Selectable::isAdded = Scene::AddCallback(Phase::Animation, RefreshAll);

bool Selectable::IsInteractable() const { return Interactable && CanvasGroup::IsInteractable(GetObject()); }

Ref<Graphic> Selectable::GetTarget() const { return Target ? Target : GetObject().Get<Graphic>(); }

void Selectable::Select() { EventSystem::Select(GetObject()); }

// ---- the look

/// If a group above isn't interactable, controls don't react but keep their normal look: they may just be covered for a
/// moment. Searching the groups takes long, so only a control that would look highlighted or pressed does it.
Look Selectable::GetLook() const {
  if (!Interactable) return Look::Disabled;
  bool isPressed = EventSystem::IsHeld(GetObject()) || Time::Unscaled < flashUntil_;
  bool isHighlighted = EventSystem::IsNavigating() ? isSelected_ : EventSystem::IsHovered(GetObject());
  if (!(isPressed || isHighlighted) || !IsInteractable()) return Look::Normal;
  return isPressed ? Look::Pressed : Look::Highlighted;
}

void Selectable::Flash() {
  flashUntil_ = Time::Unscaled + FadeSeconds;
  RefreshLook();
}

void Selectable::RefreshLook(bool isAtOnce) {
  auto look = GetLook();
  if (look == look_ && !isAtOnce) return;
  look_ = look;
  ShowLook(look, isAtOnce);
}

void Selectable::ShowLook(Look look, bool isAtOnce) {
  auto index = size_t(look);
  if (Transition == Kas::Transition::Animation) {
    auto animator = GetObject().Get<Animator>();
    if (!animator) return;
    const std::string* triggers[] = {&NormalTrigger, &HighlightedTrigger, &PressedTrigger, &DisabledTrigger};
    for (auto* trigger : triggers) animator->ResetTrigger(*trigger);
    animator->SetTrigger(*triggers[index]);
  }
  auto target = GetTarget();
  if (!target) return;
  if (Transition == Kas::Transition::Color) {
    from_ = target->Tint;
    to_ = std::array{NormalColor, HighlightedColor, PressedColor, DisabledColor}[index];
    fade_ = 0;
    FadeColor(isAtOnce ? FadeSeconds : 0);
  }
  if (Transition == Kas::Transition::Sprite)
    if (auto* image = dynamic_cast<Image*>(&*target))
      image->OverrideSprite = std::array{Asset<Sprite>(), HighlightedSprite, PressedSprite, DisabledSprite}[index];
}

void Selectable::FadeColor(double seconds) {
  fade_ = FadeSeconds > 0 ? std::min(fade_ + seconds / FadeSeconds, 1.0) : 1;
  auto mix = [&](float from, float to) { return from + (to - from) * float(fade_); };
  GetTarget()->Tint = {mix(from_.R, to_.R), mix(from_.G, to_.G), mix(from_.B, to_.B), mix(from_.A, to_.A)};
}

/// Refreshes all looks in each frame, since they also depend on the groups above, which may have changed.
void Selectable::RefreshAll(double) {
  for (size_t i = 0; i < all.size(); ++i) {
    auto& control = *all[i];
    Scene::Guard(control, "RefreshLook", [&] {
      control.RefreshLook();
      if (control.fade_ < 1) control.FadeColor(Time::UnscaledStep);
    });
  }
}

void Selectable::Enabled() {
  all.push_back(this);
  isSelected_ = EventSystem::GetSelected() == Ref<Object>(GetObject());
  RefreshLook(true);
}

void Selectable::Disabled() {
  std::erase(all, this);
  if (EventSystem::GetSelected() == Ref<Object>(GetObject())) EventSystem::Select(None);
}

// ---- pointers

void Selectable::OnPointerDown(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  if (IsInteractable() && Navigates) Select();
  RefreshLook();
}
void Selectable::OnPointerUp(PointerEvent&) { RefreshLook(); }
void Selectable::OnPointerEnter(PointerEvent&) { RefreshLook(); }
void Selectable::OnPointerExit(PointerEvent&) { RefreshLook(); }

// ---- keys and pad

void Selectable::OnSelect() {
  isSelected_ = true;
  if (EventSystem::IsNavigating())
    if (auto view = GetObject().GetInParent<ScrollView>()) view->ScrollTo(GetRect());
  RefreshLook();
}
void Selectable::OnDeselect() {
  isSelected_ = false;
  RefreshLook();
}

void Selectable::OnMove(MoveEvent& event) {
  static constexpr Vector2 directions[] = {{}, {-1, 0}, {0, 1}, {1, 0}, {0, -1}};
  if (IsInRowOnly && (event.Direction == MoveDirection::Up || event.Direction == MoveDirection::Down)) return;
  auto next = event.Direction == MoveDirection::None ? None : FindNext(directions[size_t(event.Direction)]);
  if (!next) return;
  auto view = next->GetObject().GetInParent<ScrollView>();
  auto entry = view && view != GetObject().GetInParent<ScrollView>() && view->EntryControl
                   ? view->EntryControl->Get<Selectable>()
                   : None;
  (entry && entry->CanBeReached() ? entry : next)->Select();
  event.IsUsed = true;
}

bool Selectable::CanBeReached() const {
  return Navigates && GetObject().Get<Rect>() && IsInteractable() && EventSystem::IsInScope(GetObject());
}

/// Keys can't reach a control that something else covers. A control that is scrolled out of view doesn't count as
/// covered.
bool Selectable::IsCovered() const {
  auto view = GetObject().GetInParent<ScrollView>();
  bool isScrolledAway = view && !view->GetRect().Contains(GetRect().GetWorldCenter());
  return !isScrolledAway && UiTree::IsCovered(GetRect());
}

bool Selectable::HighlightsOnHover() const {
  return Transition != Kas::Transition::Animation || HighlightedTrigger != NormalTrigger;
}

Ref<Selectable> Selectable::FindFirst() {
  Selectable* first = nullptr;
  Vector2 firstCenter;
  for (auto* control : all) {
    if (!control->CanBeReached() || control->IsCovered()) continue;
    auto center = control->GetRect().GetWorldCenter();
    if (first && (center.Y < firstCenter.Y || (center.Y == firstCenter.Y && center.X >= firstCenter.X))) continue;
    first = control;
    firstCenter = center;
  }
  return first ? Ref<Selectable>(*first) : None;
}

/// Distance to the side counts twice, so that moves stay in their column. For moves up and down, a wide control is
/// straight ahead if any part of it is; for moves left and right, controls in the same row come before all others.
Ref<Selectable> Selectable::FindNext(Vector2 direction) const {
  auto from = GetRect().GetWorldCenter();
  auto ownView = GetObject().GetInParent<ScrollView>();
  Selectable* nearest = nullptr;
  float shortest = 0;
  for (auto* other : all) {
    if (other == this || !other->CanBeReached() || other->IsCovered()) continue;
    auto center = other->GetRect().GetWorldCenter();
    auto view = other->GetObject().GetInParent<ScrollView>();
    if (view && view != ownView && !view->GetRect().Contains(center)) continue;  // scrolled away
    auto [x, y] = center - from;
    float ahead = x * direction.X + y * direction.Y, aside = std::abs(x * direction.Y) + std::abs(y * direction.X);
    if (direction.X == 0 && 2 * aside < other->GetRect().GetFullSize().X) aside = 0;
    bool isInRow = direction.X == 0 || 2 * aside < GetRect().GetFullSize().Y + other->GetRect().GetFullSize().Y;
    // A control that is mainly above or below is reached by up and down instead.
    bool isBelow = !isInRow && !IsInRowOnly && 2 * ahead < GetRect().GetFullSize().X;
    float length = ahead + 2 * aside + (isInRow ? 0 : 10'000);
    if (isBelow || ahead < 1 || ahead < aside / 8 || (nearest && length >= shortest)) continue;
    nearest = other;
    shortest = length;
  }
  return nearest ? Ref<Selectable>(*nearest) : None;
}

}  // namespace Kas
