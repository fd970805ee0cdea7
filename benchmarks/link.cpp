#include "protocol/game/Link.h"

#include <condition_variable>
#include <cstring>
#include <mutex>
#include <thread>

#include "benchmarks/Benchmark.h"
#include "core/CoreFrame.h"
#include "core/Unicom.h"
#include "core/UnicomSerializer.h"
#include "engine/scene/Scene.h"
#include "game/GameManager.h"
#include "tests/core/CoreRecords.h"
#include "ui/GameViews.h"

using namespace Kas;
using namespace std::chrono_literals;

namespace {

constexpr int frames = 1000, runs = 100;  // many short runs, so that some aren't disturbed by other programs

/// The messages that a core sends in a frame in which nothing happens.
const std::string idleFrame = MakeRecord(Game::SpriteList{}) + MakeRecord(Game::SpriteList{.Kind = 1}) +
                              MakeRecord(Game::DrawFrame{}) + MakeRecord(Game::UpdateFrame{}) +
                              MakeRecord(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart});

int32_t PlayIdly(uint8_t* buffer, int32_t, int32_t (*send)(int32_t), SpriteMem*, FontControlInfoMem*) {
  do std::memcpy(buffer, idleFrame.data(), idleFrame.size());
  while (send(int32_t(idleFrame.size())) >= 0);
  return 0;
}

/// Two threads that wake each other in turns, and do nothing else.
double MeasureHandOver() {
  std::mutex mutex;
  std::condition_variable toCore, toMain;
  int turn = 0;  // odd: the other thread's turn
  std::thread core([&] {
    for (int frame = 0; frame < runs * frames; ++frame) {
      std::unique_lock lock(mutex);
      toCore.wait(lock, [&] { return turn % 2 == 1; });
      ++turn;
      toMain.notify_one();
    }
  });
  double seconds = Measure(
      [&] {
        for (int frame = 0; frame < frames; ++frame) {
          std::unique_lock lock(mutex);
          ++turn;
          toCore.notify_one();
          toMain.wait(lock, [&] { return turn % 2 == 0; });
        }
      },
      runs);
  core.join();
  return seconds / frames;
}

/// Measures reading an idle frame's messages and writing the answer.
double MeasureCodec() {
  std::vector<char> buffer(1 << 16);
  auto answer = AnyMessage::Copy(*CoreFrame::UpdateFrameRequest);
  return Measure(
             [&] {
               for (int frame = 0; frame < frames; ++frame) {
                 BatchReader reader(idleFrame);
                 while (reader.Read()) continue;
                 UnicomSerializer::SerializeMessageList(buffer, {answer});
               }
             },
             runs) /
         frames;
}

double MeasureFrames(Unicom& link) {
  return Measure(
             [&] {
               for (int frame = 0; frame < frames; ++frame) link.OnUpdate(1s);
             },
             runs) /
         frames;
}

class IdleView : public Component, public IGameView {
 public:
  GameViewState& GetState() override { return state_; }
  void UpdateView(const Game::UpdateFrame& frame) override { state_.Active = frame.ScriptCtr.SelectMode != 0; }

 private:
  GameViewState state_;
};
REGISTER(IdleView);

}  // namespace

int main() {
  Report report("link");
  Scene::GetRoot().AddChild("GameManager").Add<GameManager>();
  Unicom link(PlayIdly);
  link.Start(1s);

  double frame = MeasureFrames(link);
  report.Add("an idle core frame, against two bare hand-overs and the codec", frame,
             2 * MeasureHandOver() + MeasureCodec());

  for (int i = 0; i < 51; ++i) {
    auto& object = Scene::GetRoot().AddChild("IdleView");
    object.Add<IdleView>();
    GameViews::Add("IdleView", object);
  }
  report.Add("a core frame with 51 idle screens", MeasureFrames(link), 0.0001);
}
