#pragma once

#include "core/CoreFrame.h"
#include "core/FrameHooks.h"
#include "input/TouchAreaHandler.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/SceneTest.h"

namespace Kas {

/// A screen that follows the core's frames, and the frame that it gets next.
template <class View>
class ViewTest : public SceneTest {
 protected:
  explicit ViewTest(const std::string& name) : view(Open<View>(name)) {}

  /// One frame, or as many as the seconds hold.
  void UpdateView(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      Scene::Step();
      ++CoreFrame::Number;
      view.UpdateView(frame);
    } while (Time::Game < end);
  }

  /// One frame in which nothing else moves, and the controls that the screen pushes in it.
  using Controls = std::vector<Game::KaCtrl>;
  Controls PlayFrame() {
    auto others = std::exchange(FrameHooks::PushKeyControl, {});
    FrameHooks::PushKeyControl.Set([](int control) { controls.push_back(Game::KaCtrl(control)); });
    view.UpdateView(frame);
    FrameHooks::PushKeyControl = others;
    return std::exchange(controls, {});
  }
  /// A finger on an area, for some time.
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

  /// The answers of a choice.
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
