#pragma once

#include "engine/graphics/Device.h"
#include "engine/platform/InputQueue.h"
#include "engine/ui/Controls.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiSpace.h"
#include "tests/SceneTest.h"
#include "ui/CustomStandaloneInputModule.h"

namespace Kas {

/// A UI that the test builds and touches. Positions are in the UI's units, from the screen's centre.
class UiTest : public SceneTest {
 protected:
  UiTest() { Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>().IfUseMouse = true; }

  template <class T>
  T& Add(Object& parent, Vector2 position, Vector2 size) {
    auto& object = parent.AddChild(std::string(NameOf<T>()));
    auto& rect = object.Add<Rect>();
    rect.Position = position;
    rect.Size = size;
    object.Add<InvisibleTarget>();
    if constexpr (std::is_same_v<T, Rect>) return rect;
    else return object.Add<T>();
  }

  void SendEvent(EventType type, Vector2 position = {}, int64_t id = 1) {
    InputQueue::Push({type, id, UiSpace::ToScreen(position), ""});
    Step();
  }
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) Scene::Step();
  }
  void Tap(Vector2 position) {
    SendEvent(EventType::TouchBegan, position);
    SendEvent(EventType::TouchEnded, position);
  }
  /// Moves the mouse twice, since the first position that is known doesn't count as a move.
  void MoveMouse(Vector2 position) {
    SendEvent(EventType::MouseMoved, {position.X + 1, position.Y});
    SendEvent(EventType::MouseMoved, position);
  }
  void Press(Key key) {
    SendEvent(EventType::KeyDown, {}, int64_t(key));
    SendEvent(EventType::KeyUp, {}, int64_t(key));
  }
};

}  // namespace Kas
