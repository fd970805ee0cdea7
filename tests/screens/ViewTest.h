#pragma once

#include "core/CoreFrame.h"
#include "core/FrameHooks.h"
#include "input/TouchAreaHandler.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/SceneTest.h"

namespace Kas {

/// The base for tests of a screen that follows the core's frames. `frame` is what the screen gets next.
template <class View>
class ViewTest : public SceneTest {
 protected:
  explicit ViewTest(const std::string& name) : view(Open<View>(name)) {}

  /// Plays one frame, or as many as fit into the given seconds.
  void UpdateView(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      Scene::Step();
      ++CoreFrame::Number;
      view.UpdateView(frame);
    } while (Time::Game < end);
  }

  /// Plays one frame for this screen alone. Returns the controls that the screen presses in it.
  using Controls = std::vector<Game::KaCtrl>;
  Controls PlayFrame() {
    auto others = std::exchange(FrameHooks::PushKeyControl, {});
    FrameHooks::PushKeyControl.Set([](int control) { controls.push_back(Game::KaCtrl(control)); });
    view.UpdateView(frame);
    FrameHooks::PushKeyControl = others;
    return std::exchange(controls, {});
  }
  /// Puts a finger on an area, as if it had been there for some time.
  static void Hold(TouchArea& area, Vector2 start, Vector2 now, double seconds = 0.05) {
    area.Pushed = false;
    area.InheritPush(seconds);
    area.StartPosition = start;
    area.CurrentPosition = now;
    area.DragDelta = now - start;
  }
  static void Release(TouchArea& area) {
    area.Pushed = false;
    area.DragDelta = area.StartPosition = {};
  }

  /// Sets the answers that the core offers.
  void SetAnswers(const std::vector<std::u16string>& answers) {
    auto& values = frame.ScriptCtr.Choice.Values;
    values.clear();
    for (auto& answer : answers) values.push_back({.Name = {answer.begin(), answer.end()}});
  }

  View& view;
  Game::UpdateFrame frame;

 private:
  static inline Controls controls;
};

}  // namespace Kas
