#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "app/FramePace.h"
#include "app/RequestWatch.h"

namespace Kas {

/// What the command line can ask for.
struct AppOptions {
  int Width = 1280, Height = 720;
  bool IsFullScreen = false;
  bool IsOffScreen = false;
  bool IsPaced = false;  // off-screen too
  bool WantsHelp = false;
  std::string StartScene = "start/Start";
  std::string Hands;                // a text that plays in the player's place; the program ends with it
  std::string HandsName = "hands";  // in its error messages
  std::filesystem::path Pictures;   // where it saves what it takes
  std::filesystem::path Record;     // a file to write what the player does to
};

/// The program: opens the window, or none, builds the engine, and runs frame after frame until the player leaves.
class App {
 public:
  explicit App(AppOptions options);
  ~App();
  void Run();

 private:
  void RunFrame(double seconds);

  bool IsPaced() const { return !options_.IsOffScreen || options_.IsPaced; }

  void OpenWindow();
  void KeepFullScreen();

  const AppOptions options_;
  bool isFullScreen_ = false;
  FramePace pace_;
  std::optional<RequestWatch> requests_;
  std::optional<Hands> hands_;
  std::optional<HandsRecorder> recorder_;
};

}  // namespace Kas
