#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "app/FramePace.h"
#include "app/RequestWatch.h"

namespace Kas {

/// The options of the command line.
struct AppOptions {
  int Width = 1280, Height = 720;
  bool IsFullScreen = false;
  bool IsOffScreen = false;
  bool IsPaced = false;  // runs at normal speed even off-screen, instead of as fast as possible
  bool WantsHelp = false;
  std::string StartScene = "start/Start";
  std::string Script;                 // the text of an InputScript; the program ends with it
  std::string ScriptName = "script";  // name of the script's file, for error messages
  std::filesystem::path Pictures;     // where the script saves its screenshots
  std::filesystem::path Record;       // the file in which to record what the player does
};

/// The program: opens a window, unless it runs off-screen, builds the engine, and runs frame after frame until the
/// player leaves.
class App {
 public:
  explicit App(AppOptions options);
  ~App();
  void Run();

 private:
  void RunFrame(double seconds);

  bool IsPaced() const { return !options_.IsOffScreen || options_.IsPaced; }

  void OpenWindow();
  void SaveFullScreen();

  const AppOptions options_;
  bool isFullScreen_ = false;
  FramePace pace_;
  std::optional<RequestWatch> requests_;
  std::optional<InputScript> script_;
  std::optional<InputRecorder> recorder_;
};

}  // namespace Kas
