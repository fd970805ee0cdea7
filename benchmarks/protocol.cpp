#include <google/protobuf/arena.h>

#include <cstdlib>

#include "Messages.pb.h"
#include "benchmarks/Benchmark.h"
#include "protocol/AnyMessage.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/UpdateFrame.h"

using namespace Kas;

namespace {

constexpr int repeats = 200, runs = 50;  // many short runs, so that some aren't disturbed by other programs

/// A story scene with its flags, a choice, and a gallery's list.
Game::UpdateFrame MakeUpdateFrame() {
  Game::UpdateFrame frame{.FuncName = "HsScriptCtr", .IsGameMain = true, .CanSave = true};
  auto fill = [](auto& script) {
    script.SpfFlg = {1 << 16, 0, 4096};
    script.WakData.assign(25, 3);
    script.FlgData.assign(16, 1 << 20);
    script.MapFlgData.assign(60, 0);
    script.FlashAnimCtr = {0, 0, 0, 0, 0, 1};
  };
  fill(frame.ScriptData);
  fill(frame.Ka2ScriptData);
  frame.ScriptData.FriendshipGalleryFlag.assign(64, 1);
  frame.ScriptCtr.Choice.Values.resize(4, {.Name = std::vector<int32_t>(12, 0x3042)});
  for (int id = 0; id < 76; ++id)
    frame.Ka2EventGallery.Items.push_back({.Id = id, .Name = std::vector<int32_t>(10, 0x30A2)});
  return frame;
}

/// A full page of text in front of a room of models.
Game::DrawFrame MakeDrawFrame() {
  Game::DrawFrame frame{.FontControlCount = 1};
  for (int i = 0; i < 1000; ++i)
    frame.Fonts.push_back({.No = i,
                           .Disp = Game::DrawFrame::FontDisp::On,
                           .Type = 1,
                           .W = 31,
                           .H = 31,
                           .Pri = 200,
                           .Alpha = 255,
                           .Pos = {.X = float(i % 30 * 31), .Y = float(i / 30 * 40)},
                           .Scale = {.X = 1, .Y = 1},
                           .Code = 0x3042 + i % 80});
  for (int i = 0; i < 150; ++i)
    frame.Gmos.push_back({.GmoNo = i,
                          .Disp = true,
                          .Alpha = 255,
                          .Col = {.R = 255, .G = 255, .B = 255, .A = 255},
                          .Pri = i,
                          .Pos = {.X = float(i), .Z = 2.5f},
                          .Rot = {.Y = 3.14f},
                          .Scale = {.X = 1, .Y = 1, .Z = 1}});
  return frame;
}

template <class PeerMessage, class M>
void CompareDecoding(Report& report, const M& message) {
  auto bytes = Dump(message);
  double own = 1e9, peer = 1e9;
  auto measure = [](double& best, auto&& read) {
    auto readAll = [&] {
      for (int i = 0; i < repeats; ++i) read();
    };
    best = std::min(best, Measure(readAll, 1) / repeats);
  };
  for (int run = 0; run < runs; ++run) {  // in turns, since the machine has other users
    measure(own, [&] {
      AnyMessage read(M::GetMessageType());
      MergeFrom(read.GetType(), read.Get(), bytes);
    });
    measure(peer, [&] {
      google::protobuf::Arena arena;
      auto* read = google::protobuf::Arena::CreateMessage<PeerMessage>(&arena);
      if (!read->ParseFromString(bytes)) std::abort();
    });
  }
  report.Add(fmt::format("decoding {} of {} bytes, against protoc with arenas", M::GetMessageType().Name, bytes.size()),
             own, peer);
}

double MeasureCommand(const char* command) {
  auto run = [&] {
    if (std::system(command)) throw std::runtime_error(command);
  };
  return Measure(run, 1);
}

}  // namespace

int main() {
  Report report("protocol");
  CompareDecoding<Peer::Game_UpdateFrame>(report, MakeUpdateFrame());
  CompareDecoding<Peer::Game_DrawFrame>(report, MakeDrawFrame());

  Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(size_t(Game::KaCtrl::CtrlCount)),
                                   .TrialInferenceDifficulty = -1,
                                   .TrialActionDifficulty = -1};
  char region[1000];
  auto encodeAll = [&] {
    for (int i = 0; i < 1000; ++i) WriteTo(request, region);
  };
  report.Add("encoding 1000 frame requests", Measure(encodeAll, runs), 0.001);

  std::system("ninja -C build/release -t clean protocol >/dev/null");
  report.Add("building all messages", MeasureCommand("CCACHE_DISABLE=1 ninja -C build/release -j8 protocol >/dev/null"),
             10);
  report.Add("compiling a file that reads UpdateFrame",
             MeasureCommand("g++ -std=c++20 -O2 -Isrc -include protocol/game/UpdateFrame.h -x c++ -c /dev/null "
                            "-o build/reader.o"),
             1.5);
}
