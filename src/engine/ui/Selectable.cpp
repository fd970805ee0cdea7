#include "engine/ui/Selectable.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiTree.h"

namespace Kas {

const bool Selectable::joined = Scene::Join(Phase::Animation, RefreshAll);

bool Selectable::IsInteractable() const { return Interactable && CanvasGroup::IsInteractable(GetObject()); }

Ref<Graphic> Selectable::GetTarget() const { return Target ? Target : GetObject().Get<Graphic>(); }

void Selectable::Select() { EventSystem::Select(GetObject()); }

// ---- the look

/// A group that is off makes its controls dead but not gray: it may only be covered for a while. Looking for one takes
/// long, so that only controls that would light up do it.
Look Selectable::GetLook() const {
  if (!Interactable) return Look::Disabled;
  bool isPressed = EventSystem::IsHeld(GetObject()) || Time::Unscaled < flashUntil_;
  bool isMeant = EventSystem::IsNavigating() ? isSelected_ : EventSystem::IsMeant(GetObject());
  if (!(isPressed || isMeant) || !IsInteractable()) return Look::Normal;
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

/// A group above may have been switched since the last frame.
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
    if (auto view = GetObject().GetAbove<ScrollView>()) view->Show(GetRect());
  RefreshLook();
}
void Selectable::OnDeselect() {
  isSelected_ = false;
  RefreshLook();
}

void Selectable::OnMove(MoveEvent& event) {
  static constexpr Vector2 ways[] = {{}, {-1, 0}, {0, 1}, {1, 0}, {0, -1}};
  if (IsInRowOnly && (event.Way == MoveWay::Up || event.Way == MoveWay::Down)) return;
  auto next = event.Way == MoveWay::None ? None : FindNext(ways[size_t(event.Way)]);
  if (!next) return;
  auto view = next->GetObject().GetAbove<ScrollView>();
  auto entrance =
      view && view != GetObject().GetAbove<ScrollView>() && view->Entrance ? view->Entrance->Get<Selectable>() : None;
  (entrance && entrance->CanBeReached() ? entrance : next)->Select();
  event.IsUsed = true;
}

bool Selectable::CanBeReached() const {
  return Navigates && GetObject().Get<Rect>() && IsInteractable() && EventSystem::IsInScope(GetObject());
}

/// Under a window that lies over all of it, keys don't find it either.
bool Selectable::IsCovered() const {
  auto view = GetObject().GetAbove<ScrollView>();
  bool isScrolledAway = view && !view->GetRect().Contains(GetRect().GetWorldCenter());
  return !isScrolledAway && UiTree::IsCovered(GetRect());
}

bool Selectable::LightsUp() const {
  return Transition != Kas::Transition::Animation || HighlightedTrigger != NormalTrigger;
}

Ref<Selectable> Selectable::FindFirst() {
  Selectable* first = nullptr;
  Vector2 place;
  for (auto* control : all) {
    if (!control->CanBeReached() || control->IsCovered()) continue;
    auto other = control->GetRect().GetWorldCenter();
    if (first && (other.Y < place.Y || (other.Y == place.Y && other.X >= place.X))) continue;
    first = control;
    place = other;
  }
  return first ? Ref<Selectable>(*first) : None;
}

/// What lies aside counts twice, so that a column is followed to its end; a wide control isn't aside as long as any of
/// it is straight above or below. To the left and right, what stands in the same row goes before all else.
Ref<Selectable> Selectable::FindNext(Vector2 way) const {
  auto from = GetRect().GetWorldCenter();
  auto own = GetObject().GetAbove<ScrollView>();
  Selectable* nearest = nullptr;
  float shortest = 0;
  for (auto* other : all) {
    if (other == this || !other->CanBeReached() || other->IsCovered()) continue;
    auto center = other->GetRect().GetWorldCenter();
    auto view = other->GetObject().GetAbove<ScrollView>();
    if (view && view != own && !view->GetRect().Contains(center)) continue;  // scrolled away
    auto [x, y] = center - from;
    float ahead = x * way.X + y * way.Y, aside = std::abs(x * way.Y) + std::abs(y * way.X);
    if (way.X == 0 && 2 * aside < other->GetRect().GetFullSize().X) aside = 0;
    bool isInRow = way.X == 0 || 2 * aside < GetRect().GetFullSize().Y + other->GetRect().GetFullSize().Y;
    // What lies below or above is where the other two ways lead.
    bool isBelow = !isInRow && !IsInRowOnly && 2 * ahead < GetRect().GetFullSize().X;
    float length = ahead + 2 * aside + (isInRow ? 0 : 10'000);
    if (isBelow || ahead < 1 || ahead < aside / 8 || (nearest && length >= shortest)) continue;
    nearest = other;
    shortest = length;
  }
  return nearest ? Ref<Selectable>(*nearest) : None;
}

}  // namespace Kas
