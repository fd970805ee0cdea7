#pragma once

#include "engine/graphics/Device.h"
#include "engine/platform/EventDoor.h"
#include "engine/ui/Controls.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiSpace.h"
#include "tests/SceneTest.h"
#include "ui/CustomStandaloneInputModule.h"

namespace Kas {

/// A UI that the test builds and touches. Places are in its own units, from the screen's centre.
class UiTest : public SceneTest {
 protected:
  UiTest() { Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>().IfUseMouse = true; }

  template <class T>
  T& Add(Object& parent, Vector2 position, Vector2 size) {
    auto& object = parent.AddChild(std::string(NameOf<T>()));
    auto& rect = object.Add<Rect>();
    rect.Position = position;
    rect.Size = size;
    object.Add<Catcher>();
    if constexpr (std::is_same_v<T, Rect>) return rect;
    else return object.Add<T>();
  }

  void Happen(Happening what, Vector2 place = {}, int64_t id = 1) {
    EventDoor::Push({what, id, UiSpace::ToScreen(place), ""});
    Step();
  }
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) Scene::Step();
  }
  void Tap(Vector2 place) {
    Happen(Happening::TouchBegan, place);
    Happen(Happening::TouchEnded, place);
  }
  /// Where the mouse turns up first, nobody has led it.
  void LeadMouse(Vector2 place) {
    Happen(Happening::MouseMoved, {place.X + 1, place.Y});
    Happen(Happening::MouseMoved, place);
  }
  void Press(Key key) {
    Happen(Happening::KeyDown, {}, int64_t(key));
    Happen(Happening::KeyUp, {}, int64_t(key));
  }
};

}  // namespace Kas
