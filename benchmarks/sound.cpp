#include <GLES3/gl3.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <thread>

#include "benchmarks/Benchmark.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Device.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiTree.h"
#include "engine/video/VideoPlayer.h"

namespace Kas {

/// Mixes into memory, which takes as long as the thread for the speakers would need.
static void MeasureChannels(Report& report) {
  constexpr int rate = 44100, channels = 24;  // another rate than the device's, as most sounds have
  std::vector<int16_t> samples(size_t(rate) * 2);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = int16_t(1000 * std::sin(double(i / 2) * 0.06));
  Asset<AudioClip> clip(std::make_shared<const AudioClip>(samples, 2, rate));
  auto& holder = Scene::GetRoot().AddChild("Sources");
  for (int i = 0; i < channels; ++i) {
    auto& source = holder.AddChild("Source").Add<AudioSource>();
    source.IsLoop = true;
    source.Pitch = 1 + float(i) * 0.01f;
    source.SetClip(clip);
    source.Play();
  }
  auto playSecond = [] {
    for (int i = 0; i < 60; ++i) AudioDevice::Advance(1.0 / 60);
  };
  report.Add("24 channels sound for a second", Measure(playSecond), 0.03);
  holder.Destroy();
  Scene::Step();
}

/// The memory of this process, drivers included.
static double GetMegabytes() {
  long size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// Runs in real time, since the movie is decoded while the frames are drawn. Each new picture goes to the GPU.
static void MeasureMovie(Report& report, const FileRange& file) {
  using Clock = std::chrono::steady_clock;
  auto& object = Scene::GetRoot().AddChild("Movie");
  auto& player = object.Add<VideoPlayer>();
  player.Output = object.Add<AudioSource>();
  auto& image = object.Add<RawImage>();
  object.Add<Rect>().Size = {4000, 4000};
  player.OnPrepared = [&] { player.Play(); };
  double before = GetMegabytes(), maxMegabytes = 0;
  player.Prepare(file);

  std::vector<double> frames;
  double maxDelay = 0, start = -1, playedSeconds = 0;
  int pictures = 0;
  int64_t shown = -1;
  for (auto due = Clock::now(); start < 0 || Time::Unscaled < start + 5;) {
    std::this_thread::sleep_until(due += std::chrono::microseconds(16667));
    auto begin = Clock::now();
    Scene::Step();
    if (player.GetTexture()) player.GetTexture().GetGpuName();
    frames.push_back(std::chrono::duration<double>(Clock::now() - begin).count());
    if (player.GetFrame() < 0) continue;
    image.Texture = player.GetTexture();
    UiTree::Draw();  // some drivers keep a texture's memory for long once it was drawn
    glFlush();
    maxMegabytes = std::max(maxMegabytes, GetMegabytes() - before);
    if (start < 0) start = Time::Unscaled;
    if (player.GetFrame() != std::exchange(shown, player.GetFrame())) ++pictures;
    playedSeconds = Time::Unscaled - start;  // of sound
    maxDelay = std::max(maxDelay, std::abs(double(player.GetFrame()) / 30 - playedSeconds));
  }
  std::sort(frames.begin(), frames.end());
  fmt::print("{} pictures in {:.2f} seconds; the slowest frame took {:.2f} ms\n", pictures, playedSeconds,
             frames.back() * 1000);
  report.Add("of 100 frames with a movie, the second slowest", frames[frames.size() * 99 / 100], 0.004);
  report.Add("between a picture and its sound, at most", maxDelay, 0.040);
  report.Add("between two pictures", playedSeconds / pictures, 1.05 / 30);
  report.AddMemory("a movie takes", maxMegabytes, 110);
}

}  // namespace Kas

int main() {
  using namespace Kas;
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  Device::OpenOffscreen(1280, 720);
  Scene::IsDrawn = false;
  Report report("sound");
  MeasureChannels(report);
  PackFileSystem pack(folder / "packs/ka1/android-ka1-movie.tp");
  PackFileSystem bundle(pack.GetRange("Android/ka1/all/movie/movie_02.ab").value());
  MeasureMovie(report, bundle.GetRange("movie_02.mp4").value());
  Scene::Clear();
}
