#pragma once

#include "core/CoreFrame.h"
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

  /// The answers of a choice.
  void SetAnswers(const std::vector<std::u16string>& answers) {
    auto& values = frame.ScriptCtr.Choice.Values;
    values.clear();
    for (auto& answer : answers) values.push_back({{answer.begin(), answer.end()}, false});
  }

  View& view;
  Game::UpdateFrame frame;
};

}  // namespace Kas
