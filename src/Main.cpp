#include <fcntl.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <csignal>

#include "app/CommandLine.h"
#include "core/GameSetting.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Window.h"

/// Without a display nobody could play: the program shows itself and keeps the pictures. Returns where it saves: not
/// among the player's own saves, and several demonstrations at once don't meet.
static std::filesystem::path PrepareDemonstration(Kas::AppOptions& options, const std::filesystem::path& folder) {
  options.IsOffScreen = true;
  options.HandsName = "hands/Demonstration.txt";
  Kas::GameSetting::TrialClear = true;  // its hands tell the story, and leave the games to players
  options.Hands = Kas::Files::Read(options.HandsName);
  options.Pictures = folder.parent_path() / "demonstration";
  auto saves = (std::filesystem::temp_directory_path() / "kasplayer-XXXXXX").string();
  if (!mkdtemp(saves.data())) throw std::system_error(errno, std::generic_category(), saves);
  setenv("XDG_DATA_HOME", saves.c_str(), 1);
  fmt::print("There is no display: the demonstration plays by itself and saves its pictures in {}\n",
             options.Pictures.lexically_relative(std::filesystem::current_path()).string());
  return saves;
}

/// Some start us without the three standard streams. The next file to be opened, a save perhaps, would take the place
/// of one, and the log would go there.
static void OpenMissingStreams() {
  int stream;
  do stream = open("/dev/null", O_RDWR);
  while (stream >= 0 && stream <= STDERR_FILENO);
  close(stream);
}

/// All is saved. A core may have threads that still run while the system takes down what they use: what hangs or fails
/// from now on only ends the program.
static int LeaveAnyway(int result) {
  static int kept;
  kept = result;
  alarm(20);  // seconds, unseen; first, as it also stops a timer of the core's
  for (int signal : {SIGALRM, SIGABRT, SIGSEGV, SIGBUS}) std::signal(signal, [](int) { _exit(kept); });
  return result;
}

int main(int count, char** words) try {
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // decoded pictures go back to the system, and leave no holes
  OpenMissingStreams();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Files::Mount(Kas::RogueFileSystem::Find);
  auto options = Kas::ReadCommandLine({words + 1, size_t(count - 1)});
  if (options.WantsHelp) return fmt::print("{}", Kas::GetHelp()), 0;
  std::filesystem::path saves;
  if (!options.IsOffScreen && !Kas::Window::HasDisplay()) {
    if (options.Hands.empty()) saves = PrepareDemonstration(options, folder);
    else options.IsOffScreen = true;  // whoever says what to play wants to see that
  }
  Kas::App(std::move(options)).Run();
  std::filesystem::remove_all(saves);
  return LeaveAnyway(0);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return LeaveAnyway(1);
}
