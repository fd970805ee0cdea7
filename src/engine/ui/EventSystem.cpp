#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/UiSpace.h"
#include "engine/ui/UiTree.h"

namespace Kas {

const bool EventSystem::isAdded = Scene::AddCallback(Phase::Events, Step);

static constexpr double secondsBetweenClicks = 0.3;

Vector2 PointerEvent::GetWorldPosition() const { return UiSpace::FromScreen(Position); }
Vector2 PointerEvent::GetLocalPosition(const Rect& rect) const { return rect.ToLocal(GetWorldPosition()); }

// ---- handlers

template <class Interface>
static bool Handles(const Object& object) {
  auto& components = object.GetComponents();
  return object.IsActiveInScene() && std::any_of(components.begin(), components.end(), [](auto& component) {
           return component->IsEnabled() && dynamic_cast<Interface*>(component.get());
         });
}

/// Returns the nearest object, from this one upwards, that has a handler of this kind.
template <class Interface>
static Ref<Object> FindHandler(Ref<Object> from) {
  for (; from; from = from->GetParent())
    if (Handles<Interface>(*from)) return from;
  return None;
}

/// Calls the handlers of all enabled components that implement the interface.
template <class Interface, class... Argument>
static void Send(Ref<Object> object, void (Interface::*handler)(Argument&...), Argument&... argument) {
  if (!object) return;
  auto& components = object->GetComponents();
  for (size_t i = 0; object && i < components.size(); ++i) {
    auto* component = components[i].get();
    auto* target = dynamic_cast<Interface*>(component);
    if (!target || !component->IsEnabled() || !object->IsActiveInScene() || object->IsDestroyed()) continue;
    Scene::Guard(*component, NameOf<Interface>(), [&] { (target->*handler)(argument...); });
  }
}

// ---- the frame

void EventSystem::SetEnabled(bool newEnabled) {
  if (std::exchange(isEnabled, newEnabled) && !IsEnabled()) CancelAll();
}

void EventSystem::CaptureInput(Ref<Object> object) {
  if (scopes.InputOwner == object) return;
  scopes.InputOwner = None;
  CancelAll();
  scopes.InputOwner = object;
}

void EventSystem::CancelAll() {
  std::multimap<int64_t, Pointer> ended;  // a handler may call this function again
  ended.merge(pointers);
  for (auto& [id, pointer] : ended) {
    pointer.Event.IsCancelled = true;
    if (pointer.IsDown) Send(pointer.Event.Pressed, &IPointerUp::OnPointerUp, pointer.Event);
    if (pointer.Event.IsDragging) Send(pointer.DragTarget, &IEndDrag::OnEndDrag, pointer.Event);
    pointer.Event.Pressed = pointer.ClickTarget = pointer.DragTarget = None;
    Hover(pointer, None);
  }
  cancelled.merge(ended);
  Select(None);
}

static bool HasHover() { return Input::Now().HasMouse && (!EventSystem::Module || EventSystem::Module->UsesMouse()); }

void EventSystem::Step(double) {
  cancelled.clear();
  if (!IsEnabled()) return;
  for (auto& touch : std::vector(Input::Now().Touches)) {
    auto& pointer = pointers[touch.Id];
    pointer.Event.IsCancelled = touch.IsCancelled;
    Move(pointer, touch.Position);
    if (touch.Phase == TouchPhase::Began && touch.Id == 0) {
      pointedControl = FindHandler<ISelect>(pointer.Event.Hit);
      scrolledView = None;
    }
    if (touch.Phase == TouchPhase::Began) Press(pointer);
    else if (pointer.IsDown) Drag(pointer);
    if (touch.Phase == TouchPhase::Ended) {
      Release(pointer);
      if (touch.Id != 0 || !HasHover()) Hover(pointer, None);
    }
    if (!IsEnabled()) return;
  }
  UpdateMouse();
  if (!IsEnabled()) return;
  UpdateFocus();
  if (Module) Module->Process();
}

/// Handles hovering, the wheel and the mouse's other buttons; the left one arrives as a touch. The first position that
/// is known doesn't count as a move.
void EventSystem::UpdateMouse() {
  auto& input = Input::Now();
  auto position = input.HasMouse ? std::optional(input.MousePosition) : std::nullopt;
  bool hasMoved = mousePosition && position != mousePosition;
  mousePosition = position;
  if (!HasHover()) {
    if (auto mouse = pointers.find(0); mouse != pointers.end() && !mouse->second.IsDown) Hover(mouse->second, None);
    return;
  }
  if (auto& pointer = pointers[0]; !pointer.IsDown) {
    if (hasMoved) isNavigating = false;
    Move(pointer, input.MousePosition);
    if (hasMoved) {
      pointedControl = FindHandler<ISelect>(pointer.Event.Hit);
      scrolledView = None;
    }
    pointer.Event.Scroll = input.Scroll;
    if (input.Scroll != Vector2()) {
      scrolledView = FindHandler<IScroll>(pointer.Event.Hit);
      Send(scrolledView, &IScroll::OnScroll, pointer.Event);
    }
  }
  for (int button = 1; button < 3 && IsEnabled(); ++button) {
    auto& pointer = pointers[-1 - button];
    pointer.Event.Button = PointerButton(button);
    bool isHeld = input.MouseHeld[size_t(button)];
    if (!isHeld && !pointer.IsDown) continue;
    pointer.Event.Delta = input.MousePosition - pointer.Event.Position;
    pointer.Event.Position = input.MousePosition;
    pointer.Event.Hit = pointers[0].Event.Hit;
    if (!pointer.IsDown) Press(pointer);
    else if (isHeld) Drag(pointer);
    else Release(pointer);
  }
}

Ref<Object> EventSystem::FindHit(Vector2 position) {
  auto hit = UiTree::FindHit(UiSpace::FromScreen(position));
  return hit && IsInputCaptured() && !IsWithin(*hit, *scopes.InputOwner) ? None : hit;
}

/// Whether a pointer has moved far enough since its press to count as moved. Fingers and mice move a little while they
/// press, and may slip off their object.
static bool HasMoved(const PointerEvent& event) {
  auto offset = event.Position - event.PressPosition;
  return std::hypot(offset.X, offset.Y) >= EventSystem::DragThreshold * UiSpace::GetScale();
}

void EventSystem::Move(Pointer& pointer, Vector2 position) {
  auto& event = pointer.Event;
  event.Delta = position - event.Position;
  event.Position = position;
  event.Hit = FindHit(pointer.IsDown && !HasMoved(event) ? event.PressPosition : position);
  Hover(pointer, event.IsDragging ? pointer.DragTarget : event.Hit);
}

/// Sends exit events to the objects that the pointer has left, and enter events to the objects that it has reached.
void EventSystem::Hover(Pointer& pointer, Ref<Object> next) {
  if (next && !pointer.Inside.empty() && next == pointer.Inside.front()) return;
  std::vector<Ref<Object>> chain;
  for (auto object = next; object; object = object->GetParent()) chain.push_back(object);
  auto old = std::exchange(pointer.Inside, chain);
  auto contains = [](auto& list, auto& object) { return std::find(list.begin(), list.end(), object) != list.end(); };
  for (auto& object : old)
    if (object && !contains(chain, object)) Send(object, &IPointerExit::OnPointerExit, pointer.Event);
  for (auto& object : chain)
    if (!contains(old, object)) Send(object, &IPointerEnter::OnPointerEnter, pointer.Event);
}

bool EventSystem::Pointer::IsOn(const Object& object) const {
  return std::any_of(Inside.begin(), Inside.end(), [&](auto& each) { return each && &*each == &object; });
}

bool EventSystem::IsPointedAt(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) { return each.second.IsOn(object); });
}

/// Returns the control under the mouse, if the player has moved the mouse there or scrolled the control under it.
Ref<Object> EventSystem::FindHovered() {
  auto mouse = pointers.find(0);
  if (mouse == pointers.end()) return None;
  auto target = FindHandler<ISelect>(mouse->second.Event.Hit);
  if (!target || (target != pointedControl && !(scrolledView && IsWithin(*target, *scrolledView)))) return None;
  return target;
}

bool EventSystem::IsHovered(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) {
    auto& [id, pointer] = each;
    bool isMouse = id == 0 && !pointer.IsDown;  // a finger is always where the player put it
    return pointer.IsOn(object) && (!isMouse || FindHovered());
  });
}

bool EventSystem::IsHeld(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) {
    auto& [id, pointer] = each;
    auto& pressed = pointer.Event.Pressed;
    return pointer.IsDown && pressed && &*pressed == &object && pointer.IsOn(object);
  });
}

int64_t EventSystem::GetFreePointerId() {
  for (int64_t number = 0;; ++number)
    if (std::none_of(pointers.begin(), pointers.end(), [&](auto& each) {
          return each.first >= 0 && each.second.IsDown && each.second.Event.PointerId == number;
        }))
      return number;
}

void EventSystem::Press(Pointer& pointer) {
  auto& event = pointer.Event;
  event.PointerId = event.Button == PointerButton::Left ? GetFreePointerId() : -1 - int(event.Button);
  event.PressPosition = event.Position;
  event.Delta = {};
  event.SkipsThreshold = event.IsDragging = false;
  event.MayClick = true;
  pointer.IsDown = true;
  isNavigating = false;

  auto control = event.Hit ? event.Hit->GetInParent<Selectable>() : None;
  if (selected && (!control || Ref<Object>(control->GetObject()) != selected)) Select(None);
  event.Pressed = FindHandler<IPointerDown>(event.Hit);
  pointer.ClickTarget = FindHandler<IPointerClick>(event.Hit);
  pointer.DragTarget = FindHandler<IDrag>(event.Hit);
  auto clicked = event.Pressed ? event.Pressed : pointer.ClickTarget;
  bool isRepeated =
      clicked && clicked == pointer.LastClicked && Time::Unscaled - pointer.ClickedAt < secondsBetweenClicks;
  event.ClickCount = isRepeated ? event.ClickCount + 1 : 1;
  pointer.LastClicked = clicked;
  pointer.ClickedAt = Time::Unscaled;

  auto dragTarget = pointer.DragTarget;  // a handler may cancel all presses, and clear it
  Send(event.Pressed, &IPointerDown::OnPointerDown, event);
  if (IsEnabled()) Send(dragTarget, &IBeginDrag::OnPotentialDrag, event);
}

/// Once a drag begins, the object that handles it takes the pointer from the object that was pressed.
void EventSystem::Drag(Pointer& pointer) {
  auto& event = pointer.Event;
  if (!pointer.DragTarget) return;
  if (!event.IsDragging) {
    if (!event.SkipsThreshold && !HasMoved(event)) return;
    event.IsDragging = true;
    if (event.Pressed != pointer.DragTarget) {
      Send(std::exchange(event.Pressed, None), &IPointerUp::OnPointerUp, event);
      event.MayClick = false;
    }
    Hover(pointer, pointer.DragTarget);  // a drag doesn't hover over what it passes
    if (IsEnabled()) Send(pointer.DragTarget, &IBeginDrag::OnBeginDrag, event);
  }
  if (IsEnabled() && event.Delta != Vector2()) Send(pointer.DragTarget, &IDrag::OnDrag, event);
}

void EventSystem::Release(Pointer& pointer) {
  auto& event = pointer.Event;
  pointer.IsDown = false;
  Send(event.Pressed, &IPointerUp::OnPointerUp, event);
  bool isOnTarget = pointer.ClickTarget && FindHandler<IPointerClick>(event.Hit) == pointer.ClickTarget;
  if (IsEnabled() && event.MayClick && !event.IsCancelled && isOnTarget)
    Send(pointer.ClickTarget, &IPointerClick::OnPointerClick, event);
  if (IsEnabled() && std::exchange(event.IsDragging, false)) Send(pointer.DragTarget, &IEndDrag::OnEndDrag, event);
  event.Pressed = None;
}

// ---- the selection

void EventSystem::Select(Ref<Object> object) {
  if (scopes.CanHaveFocus(object)) scopes.GetTop().LastFocused = object;
  SetSelected(object);
}

void EventSystem::SetSelected(Ref<Object> object) {
  if (selected == object) return;
  if (object ? !IsInScope(*object) : IsInputCaptured()) return;  // the screens behind still run, and may call this
  Send(std::exchange(selected, None), &IDeselect::OnDeselect);
  if (!object || !IsEnabled()) return;
  selected = object;
  Send(selected, &ISelect::OnSelect);
}

bool EventSystem::IsInScope(const Object& object) {
  auto window = scopes.GetWindow();
  return !window || IsWithin(object, *window);
}

bool EventSystem::IsWithin(const Object& object, const Object& ancestor) {
  auto* current = &object;
  while (current && current != &ancestor) current = current->GetParent() ? &*current->GetParent() : nullptr;
  return current;
}

/// A list that has just opened takes the focus from the back button. If a list that is already on top calls this again,
/// the button keeps it.
void EventSystem::OfferFocus(Ref<Object> object) {
  if (!object) return;
  bool keepsFocus = scopes.CanHaveFocus(selected) && (selected != BackButton || scopes.GetTop().Object == object);
  scopes.OpenList(object, keepsFocus ? selected : None);
  if (isNavigating && !keepsFocus) SetSelected(object);
}

void EventSystem::MoveFocus(Ref<Object> object) {
  if (!object) return;
  scopes.OpenList(object, None);
  if (isNavigating) SetSelected(object);
}

/// If nothing was selected here before, nothing is selected until keys are used: otherwise a press would act on an
/// object that isn't highlighted.
void EventSystem::RestoreFocus() {
  auto focus = scopes.GetFocus();
  Select(isNavigating || focus == scopes.GetTop().LastFocused ? focus : None);
}

void EventSystem::ReleaseFocus(Ref<Object> object) {
  scopes.ReleaseFocus(object);
  if (selected == object) SetSelected(None);
}

/// Moves the focus if the selected object is gone or a window has opened over it, or if a list has asked for the focus
/// while events were disabled.
void EventSystem::UpdateFocus() {
  if (selected && !(selected->IsActiveInScene() && IsInScope(*selected))) SetSelected(None);
  bool lacksFocus = !selected || selected == BackButton || !selected->Get<Selectable>();
  if (!isNavigating || !lacksFocus || !WantsNavigation()) return;
  if (auto focus = scopes.GetFocus()) Select(focus);
}

/// Selects the control that the mouse highlights, so that keys and pad act on it.
void EventSystem::BeginNavigating() {
  if (std::exchange(isNavigating, true) || !HasHover()) return;
  auto hovered = FindHovered();
  auto control = hovered ? hovered->Get<Selectable>() : None;
  if (control && control->CanBeReached() && control->HighlightsOnHover()) control->Select();
}

void EventSystem::Highlight(Ref<Object> object) {
  isNavigating = true;
  MoveFocus(object);
}

bool EventSystem::SendUpdateSelected() {
  SelectedEvent event;
  Send(selected, &IUpdateSelected::OnUpdateSelected, event);
  return event.IsUsed;
}

static MoveDirection GetDirection(Vector2 vector) {
  if (std::max(std::abs(vector.X), std::abs(vector.Y)) < 0.6f) return MoveDirection::None;
  if (std::abs(vector.X) > std::abs(vector.Y)) return vector.X > 0 ? MoveDirection::Right : MoveDirection::Left;
  return vector.Y > 0 ? MoveDirection::Up : MoveDirection::Down;
}

/// With nothing selected, the first move or press only selects a control and highlights it.
void EventSystem::ShowFocus() {
  RestoreFocus();
  if (selected) return;
  if (auto first = Selectable::FindFirst()) first->Select();
}

bool EventSystem::SendMove(Vector2 vector, bool isNew) {
  MoveEvent event{vector, GetDirection(vector), isNew};
  if (event.Direction == MoveDirection::None) return false;
  BeginNavigating();
  if (!selected) {
    ShowFocus();
    return true;
  }
  Send(selected, &IMove::OnMove, event);
  return event.IsUsed;
}

bool EventSystem::SendSubmit() {
  SelectedEvent event;
  BeginNavigating();
  if (!selected) ShowFocus();
  else Send(selected, &ISubmit::OnSubmit, event);
  return event.IsUsed;
}

bool EventSystem::SendCancel() {
  SelectedEvent event;
  Send(FindHandler<ICancel>(selected ? selected : scopes.GetWindow()), &ICancel::OnCancel, event);
  return event.IsUsed;
}

}  // namespace Kas
