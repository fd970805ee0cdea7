#include <fcntl.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <csignal>

#include "app/CommandLine.h"
#include "core/GameSetting.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Window.h"

/// Without a display nobody can play, so the program plays a demonstration and keeps its screenshots. Returns a
/// temporary folder for the saves, which keeps them apart from the player's own and from those of other demonstrations.
static std::filesystem::path PrepareDemonstration(Kas::AppOptions& options, const std::filesystem::path& folder) {
  options.IsOffScreen = true;
  options.ScriptName = "scripts/Demonstration.txt";
  Kas::GameSetting::TrialClear = true;  // the script plays the story only: games count as won
  options.Script = Kas::Files::Read(options.ScriptName);
  options.Pictures = folder.parent_path() / "demonstration";
  auto saveFolder = (std::filesystem::temp_directory_path() / "kasplayer-XXXXXX").string();
  if (!mkdtemp(saveFolder.data())) throw std::system_error(errno, std::generic_category(), saveFolder);
  setenv("XDG_DATA_HOME", saveFolder.c_str(), 1);
  fmt::print("There is no display: the demonstration plays by itself and saves its pictures in {}\n",
             options.Pictures.lexically_relative(std::filesystem::current_path()).string());
  return saveFolder;
}

/// Some launchers start the program without the three standard streams. The next file to be opened, a save perhaps,
/// would then take the place of one, and the log would be written into it.
static void OpenMissingStreams() {
  int stream;
  do stream = open("/dev/null", O_RDWR);
  while (stream >= 0 && stream <= STDERR_FILENO);
  close(stream);
}

/// By now everything is saved. The core may have threads that still run while the system takes down what they use, so a
/// hang or crash from here on only ends the program, with the same exit code.
static int GuardExit(int exitCode) {
  static int keptExitCode;
  keptExitCode = exitCode;
  alarm(20);  // seconds, after the window has gone; set first, since it also stops a timer that the core has set
  for (int signal : {SIGALRM, SIGABRT, SIGSEGV, SIGBUS}) std::signal(signal, [](int) { _exit(keptExitCode); });
  return exitCode;
}

int main(int argc, char** argv) try {
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // returns the memory of decoded pictures to the system, without fragmentation
  OpenMissingStreams();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Files::Mount(Kas::RogueFileSystem::Find);
  auto options = Kas::ReadCommandLine({argv + 1, size_t(argc - 1)});
  if (options.WantsHelp) return fmt::print("{}", Kas::GetHelp()), 0;
  std::filesystem::path saveFolder;
  if (!options.IsOffScreen && !Kas::Window::HasDisplay()) {
    if (options.Script.empty()) saveFolder = PrepareDemonstration(options, folder);
    else options.IsOffScreen = true;  // a script was given: play that, not the demonstration
  }
  Kas::App(std::move(options)).Run();
  std::filesystem::remove_all(saveFolder);
  return GuardExit(0);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return GuardExit(1);
}
