#pragma once

#include "engine/scene/Event.h"
#include "engine/ui/Events.h"

namespace Kas {

/// Lets a template bind pointer events to methods.
class EventTrigger : public Component,
                     public IPointerDown,
                     public IPointerUp,
                     public IPointerClick,
                     public IPointerEnter,
                     public IPointerExit {
 public:
  FIELD(Event, Down);
  FIELD(Event, Up);  // isn't fired if the press is cancelled
  FIELD(Event, Click);
  FIELD(Event, Enter);
  FIELD(Event, Exit);

  /// Returns the pointer event for which a trigger has called the current method. Throws anywhere else.
  static const PointerEvent& GetEvent();

  void OnPointerDown(PointerEvent& event) override { Fire(Down, event); }
  void OnPointerUp(PointerEvent& event) override {
    if (!event.IsCancelled) Fire(Up, event);
  }
  void OnPointerClick(PointerEvent& event) override { Fire(Click, event); }
  void OnPointerEnter(PointerEvent& event) override { Fire(Enter, event); }
  void OnPointerExit(PointerEvent& event) override { Fire(Exit, event); }

 protected:
  void Fire(const Event& event, const PointerEvent& pointerEvent);

 private:
  static inline const PointerEvent* current = nullptr;
};

/// An EventTrigger that binds drags, too. A scroll view around it doesn't get them.
class DragTrigger : public EventTrigger, public IBeginDrag, public IDrag, public IEndDrag {
 public:
  FIELD(Event, BeginDrag);
  FIELD(Event, Drag);
  FIELD(Event, EndDrag);

  void OnBeginDrag(PointerEvent& event) override { Fire(BeginDrag, event); }
  void OnDrag(PointerEvent& event) override { Fire(Drag, event); }
  void OnEndDrag(PointerEvent& event) override { Fire(EndDrag, event); }
};

}  // namespace Kas
