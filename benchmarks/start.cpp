#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "benchmarks/Benchmark.h"
#include "engine/assets/Files.h"
#include "engine/graphics/Pixels.h"

using namespace Kas;

/// Whether the title is seen: a covered screen is dark in the middle.
static bool IsTitleVisible(const std::filesystem::path& file) {
  auto picture = Pixels::Decode(ReadFile(file));
  return picture.At(picture.Width / 2, picture.Height / 2)[2] > 50;
}

/// Measures the time from the command to the title screen, without the choice of a title, its logo and fades. A run of
/// its own checks that the title is seen by then, since writing a screenshot takes time and memory.
int main() {
  auto folder = std::filesystem::temp_directory_path() / fmt::format("kas-start-{}", getpid());
  std::filesystem::create_directories(folder / "config");
  std::ofstream(folder / "config/ConfigAndroid.txt") << "InitializeScene.TitleSelectorEnabled = false\n"
                                                        "MoviePlayerView.SkipOpening = true\n"
                                                        "Browser.FadeSpeed = 1000\n"
                                                        "GameSetting.FadeSpeed = 1000\n";
  auto player = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kasplayer").string();
  auto scriptFile = (folder / "script.txt").string(), folderPath = folder.string();
  setenv("XDG_DATA_HOME", folderPath.c_str(), 1);

  bool hasFailed = false;
  long memory = 0;
  auto start = [&] {
    auto child = fork();
    if (child == 0) {
      if (!freopen("/dev/null", "w", stdout)) _exit(1);
      execl(player.c_str(), "kasplayer", "--offscreen", "--paced", "--size", "1920x1080", "--assets",
            folderPath.c_str(), "--script", scriptFile.c_str(), "--pictures", folderPath.c_str(), nullptr);
      _exit(1);
    }
    int status = 0;
    rusage usage{};
    wait4(child, &status, 0, &usage);
    hasFailed |= status != 0;
    memory = std::max(memory, usage.ru_maxrss);
  };
  constexpr auto script = "until TitleView/Contents\nwait 6\n";
  std::ofstream(scriptFile) << script << "picture title\n";
  start();
  memory = 0;
  std::ofstream(scriptFile) << script;
  double seconds = Measure(start, 5);
  auto picture = folder / "title.png";
  hasFailed |= !std::filesystem::exists(picture) || !IsTitleVisible(picture);
  std::filesystem::remove_all(folder);
  if (hasFailed) {
    fmt::print("the title screen didn't come\n");
    return 1;
  }
  Report report("start");
  report.Add("to the title screen", seconds, 1.0);
  report.AddMemory("memory", double(memory) / 1024, 250);
}
