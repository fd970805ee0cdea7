#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/UiSpace.h"
#include "engine/ui/UiTree.h"

namespace Kas {

const bool EventSystem::joined = Scene::Join(Phase::Events, Step);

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

/// The nearest object, from this one upwards, that handles something.
template <class Interface>
static Ref<Object> FindHandler(Ref<Object> from) {
  for (; from; from = from->GetParent())
    if (Handles<Interface>(*from)) return from;
  return None;
}

/// Calls all components of an object that are on and take part.
template <class Interface, class... Argument>
static void Tell(Ref<Object> object, void (Interface::*handler)(Argument&...), Argument&... argument) {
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
  if (std::exchange(isEnabled, newEnabled) && !IsEnabled()) Forget();
}

void EventSystem::Reserve(Ref<Object> object) {
  if (scopes.Reserved == object) return;
  scopes.Reserved = None;
  Forget();
  scopes.Reserved = object;
}

void EventSystem::Forget() {
  std::multimap<int64_t, Pointer> ended;  // a handler may end all presses, too
  ended.merge(pointers);
  for (auto& [id, pointer] : ended) {
    pointer.Event.IsCancelled = true;
    if (pointer.IsDown) Tell(pointer.Event.Pressed, &IPointerUp::OnPointerUp, pointer.Event);
    if (pointer.Event.IsDragging) Tell(pointer.DragTarget, &IEndDrag::OnEndDrag, pointer.Event);
    pointer.Event.Pressed = pointer.ClickTarget = pointer.DragTarget = None;
    Leave(pointer, None);
  }
  forgotten.merge(ended);
  Select(None);
}

static bool HasHover() { return Input::Now().HasMouse && (!EventSystem::Module || EventSystem::Module->UsesMouse()); }

void EventSystem::Step(double) {
  forgotten.clear();
  if (!IsEnabled()) return;
  for (auto& touch : std::vector(Input::Now().Touches)) {
    auto& pointer = pointers[touch.Id];
    pointer.Event.IsCancelled = touch.IsCancelled;
    Move(pointer, touch.Position);
    if (touch.Phase == TouchPhase::Began && touch.Id == 0) {
      pointedAt = FindHandler<ISelect>(pointer.Event.Hit);
      turned = None;
    }
    if (touch.Phase == TouchPhase::Began) Press(pointer);
    else if (pointer.IsDown) Drag(pointer);
    if (touch.Phase == TouchPhase::Ended) {
      Release(pointer);
      if (touch.Id != 0 || !HasHover()) Leave(pointer, None);
    }
    if (!IsEnabled()) return;
  }
  FollowMouse();
  if (!IsEnabled()) return;
  FollowScopes();
  if (Module) Module->Process();
}

/// What the mouse does beside its left button, which is a touch. Where it turns out to be at first, nobody has led it.
void EventSystem::FollowMouse() {
  auto& input = Input::Now();
  auto position = input.HasMouse ? std::optional(input.MousePosition) : std::nullopt;
  bool hasMoved = mousePosition && position != mousePosition;
  mousePosition = position;
  if (!HasHover()) {
    if (auto mouse = pointers.find(0); mouse != pointers.end() && !mouse->second.IsDown) Leave(mouse->second, None);
    return;
  }
  if (auto& pointer = pointers[0]; !pointer.IsDown) {
    if (hasMoved) isNavigating = false;
    Move(pointer, input.MousePosition);
    if (hasMoved) {
      pointedAt = FindHandler<ISelect>(pointer.Event.Hit);
      turned = None;
    }
    pointer.Event.Scroll = input.Scroll;
    if (input.Scroll != Vector2()) {
      turned = FindHandler<IScroll>(pointer.Event.Hit);
      Tell(turned, &IScroll::OnScroll, pointer.Event);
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
  return hit && IsReserved() && !IsBelow(*hit, *scopes.Reserved) ? None : hit;
}

/// A hand that only presses moves a little, too, and may slip off what it means.
static bool HasMoved(const PointerEvent& event) {
  auto way = event.Position - event.PressPosition;
  return std::hypot(way.X, way.Y) >= EventSystem::DragThreshold * UiSpace::GetScale();
}

void EventSystem::Move(Pointer& pointer, Vector2 position) {
  auto& event = pointer.Event;
  event.Delta = position - event.Position;
  event.Position = position;
  event.Hit = FindHit(pointer.IsDown && !HasMoved(event) ? event.PressPosition : position);
  Leave(pointer, event.IsDragging ? pointer.DragTarget : event.Hit);
}

/// Leaves what isn't above the next object, and enters what is newly above it.
void EventSystem::Leave(Pointer& pointer, Ref<Object> next) {
  if (next && !pointer.Inside.empty() && next == pointer.Inside.front()) return;
  std::vector<Ref<Object>> chain;
  for (auto at = next; at; at = at->GetParent()) chain.push_back(at);
  auto old = std::exchange(pointer.Inside, chain);
  auto isIn = [](auto& list, auto& object) { return std::find(list.begin(), list.end(), object) != list.end(); };
  for (auto& object : old)
    if (object && !isIn(chain, object)) Tell(object, &IPointerExit::OnPointerExit, pointer.Event);
  for (auto& object : chain)
    if (!isIn(old, object)) Tell(object, &IPointerEnter::OnPointerEnter, pointer.Event);
}

bool EventSystem::Pointer::IsOn(const Object& object) const {
  return std::any_of(Inside.begin(), Inside.end(), [&](auto& each) { return each && &*each == &object; });
}

bool EventSystem::IsPointedAt(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) { return each.second.IsOn(object); });
}

/// What the player has led the mouse to, or the wheel has brought there.
Ref<Object> EventSystem::FindMeant() {
  auto mouse = pointers.find(0);
  if (mouse == pointers.end()) return None;
  auto target = FindHandler<ISelect>(mouse->second.Event.Hit);
  if (!target || (target != pointedAt && !(turned && IsBelow(*target, *turned)))) return None;
  return target;
}

bool EventSystem::IsMeant(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) {
    auto& [id, pointer] = each;
    bool isMouse = id == 0 && !pointer.IsDown;  // a finger has no way to be there otherwise
    return pointer.IsOn(object) && (!isMouse || FindMeant());
  });
}

bool EventSystem::IsHeld(const Object& object) {
  return std::any_of(pointers.begin(), pointers.end(), [&](auto& each) {
    auto& [id, pointer] = each;
    auto& pressed = pointer.Event.Pressed;
    return pointer.IsDown && pressed && &*pressed == &object && pointer.IsOn(object);
  });
}

int64_t EventSystem::GetFreeNumber() {
  for (int64_t number = 0;; ++number)
    if (std::none_of(pointers.begin(), pointers.end(), [&](auto& each) {
          return each.first >= 0 && each.second.IsDown && each.second.Event.PointerId == number;
        }))
      return number;
}

void EventSystem::Press(Pointer& pointer) {
  auto& event = pointer.Event;
  event.PointerId = event.Button == PointerButton::Left ? GetFreeNumber() : -1 - int(event.Button);
  event.PressPosition = event.Position;
  event.Delta = {};
  event.FollowsAtOnce = event.IsDragging = false;
  event.MayClick = true;
  pointer.IsDown = true;
  isNavigating = false;

  auto control = event.Hit ? event.Hit->GetAbove<Selectable>() : None;
  if (selected && (!control || Ref<Object>(control->GetObject()) != selected)) Select(None);
  event.Pressed = FindHandler<IPointerDown>(event.Hit);
  pointer.ClickTarget = FindHandler<IPointerClick>(event.Hit);
  pointer.DragTarget = FindHandler<IDrag>(event.Hit);
  auto clicked = event.Pressed ? event.Pressed : pointer.ClickTarget;
  bool isAgain = clicked && clicked == pointer.LastClicked && Time::Unscaled - pointer.ClickedAt < secondsBetweenClicks;
  event.ClickCount = isAgain ? event.ClickCount + 1 : 1;
  pointer.LastClicked = clicked;
  pointer.ClickedAt = Time::Unscaled;

  auto dragTarget = pointer.DragTarget;  // a handler may end all presses
  Tell(event.Pressed, &IPointerDown::OnPointerDown, event);
  if (IsEnabled()) Tell(dragTarget, &IBeginDrag::OnPotentialDrag, event);
}

/// Once it is dragged, an object that takes drags takes the pointer from the one that was pressed.
void EventSystem::Drag(Pointer& pointer) {
  auto& event = pointer.Event;
  if (!pointer.DragTarget) return;
  if (!event.IsDragging) {
    if (!event.FollowsAtOnce && !HasMoved(event)) return;
    event.IsDragging = true;
    if (event.Pressed != pointer.DragTarget) {
      Tell(std::exchange(event.Pressed, None), &IPointerUp::OnPointerUp, event);
      event.MayClick = false;
    }
    Leave(pointer, pointer.DragTarget);  // what lies on the way isn't meant
    if (IsEnabled()) Tell(pointer.DragTarget, &IBeginDrag::OnBeginDrag, event);
  }
  if (IsEnabled() && event.Delta != Vector2()) Tell(pointer.DragTarget, &IDrag::OnDrag, event);
}

void EventSystem::Release(Pointer& pointer) {
  auto& event = pointer.Event;
  pointer.IsDown = false;
  Tell(event.Pressed, &IPointerUp::OnPointerUp, event);
  bool isOver = pointer.ClickTarget && FindHandler<IPointerClick>(event.Hit) == pointer.ClickTarget;
  if (IsEnabled() && event.MayClick && !event.IsCancelled && isOver)
    Tell(pointer.ClickTarget, &IPointerClick::OnPointerClick, event);
  if (IsEnabled() && std::exchange(event.IsDragging, false)) Tell(pointer.DragTarget, &IEndDrag::OnEndDrag, event);
  event.Pressed = None;
}

// ---- the selection

void EventSystem::Select(Ref<Object> object) {
  if (scopes.CanBeChosen(object)) scopes.GetTop().Place = object;
  Show(object);
}

void EventSystem::Show(Ref<Object> object) {
  if (selected == object) return;
  if (object ? !IsInScope(*object) : IsReserved()) return;  // whoever lies below goes on without input
  Tell(std::exchange(selected, None), &IDeselect::OnDeselect);
  if (!object || !IsEnabled()) return;
  selected = object;
  Tell(selected, &ISelect::OnSelect);
}

bool EventSystem::IsInScope(const Object& object) {
  auto window = scopes.GetWindow();
  return !window || IsBelow(object, *window);
}

bool EventSystem::IsBelow(const Object& object, const Object& above) {
  auto* each = &object;
  while (each && each != &above) each = each->GetParent() ? &*each->GetParent() : nullptr;
  return each;
}

/// Who is on the way back leaves what they were in, unless the same asks again.
void EventSystem::BeginAt(Ref<Object> object) {
  if (!object) return;
  bool stays = scopes.CanBeChosen(selected) && (selected != WayBack || scopes.GetTop().Object == object);
  scopes.OpenList(object, stays ? selected : None);
  if (isNavigating && !stays) Show(object);
}

void EventSystem::LeadTo(Ref<Object> object) {
  if (!object) return;
  scopes.OpenList(object, None);
  if (isNavigating) Show(object);
}

/// Where nobody was yet, keys begin only once they are used: a press would act on what isn't lit.
void EventSystem::GoOn() {
  auto place = scopes.GetPlace();
  Select(isNavigating || place == scopes.GetTop().Place ? place : None);
}

void EventSystem::Leave(Ref<Object> object) {
  scopes.Leave(object);
  if (selected == object) Show(None);
}

/// What had keys and pad may be gone or covered, or have asked for them while input was off.
void EventSystem::FollowScopes() {
  if (selected && !(selected->IsActiveInScene() && IsInScope(*selected))) Show(None);
  bool isNowhere = !selected || selected == WayBack || !selected->Get<Selectable>();
  if (!isNavigating || !isNowhere || !IsAskedFor()) return;
  if (auto place = scopes.GetPlace()) Select(place);
}

/// Keys and pad go on where the mouse points: what is lit is what they act on.
void EventSystem::BeginNavigating() {
  if (std::exchange(isNavigating, true) || !HasHover()) return;
  auto meant = FindMeant();
  auto control = meant ? meant->Get<Selectable>() : None;
  if (control && control->CanBeReached() && control->LightsUp()) control->Select();
}

void EventSystem::Highlight(Ref<Object> object) {
  isNavigating = true;
  LeadTo(object);
}

bool EventSystem::SendUpdateSelected() {
  SelectedEvent event;
  Tell(selected, &IUpdateSelected::OnUpdateSelected, event);
  return event.IsUsed;
}

static MoveWay GetWay(Vector2 way) {
  if (std::max(std::abs(way.X), std::abs(way.Y)) < 0.6f) return MoveWay::None;
  if (std::abs(way.X) > std::abs(way.Y)) return way.X > 0 ? MoveWay::Right : MoveWay::Left;
  return way.Y > 0 ? MoveWay::Up : MoveWay::Down;
}

/// With nothing selected, the first move or press only shows where the player is.
void EventSystem::ShowPlace() {
  GoOn();
  if (selected) return;
  if (auto first = Selectable::FindFirst()) first->Select();
}

bool EventSystem::SendMove(Vector2 vector, bool isNew) {
  MoveEvent event{vector, GetWay(vector), isNew};
  if (event.Way == MoveWay::None) return false;
  BeginNavigating();
  if (!selected) {
    ShowPlace();
    return true;
  }
  Tell(selected, &IMove::OnMove, event);
  return event.IsUsed;
}

bool EventSystem::SendSubmit() {
  SelectedEvent event;
  BeginNavigating();
  if (!selected) ShowPlace();
  else Tell(selected, &ISubmit::OnSubmit, event);
  return event.IsUsed;
}

bool EventSystem::SendCancel() {
  SelectedEvent event;
  Tell(FindHandler<ICancel>(selected ? selected : scopes.GetWindow()), &ICancel::OnCancel, event);
  return event.IsUsed;
}

}  // namespace Kas
