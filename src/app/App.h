#pragma once

#include <filesystem>
#include <string>

namespace Kas {

/// What the command line can ask for.
struct AppOptions {
  int Width = 1280, Height = 720;
  bool IsOffScreen = false;
  std::string StartScene = "start/Start";  // a template
};

/// The program: opens the window, or none, builds the engine, and runs frame after frame until the player leaves.
class App {
 public:
  explicit App(const AppOptions& options);
  ~App();
  void Run();

 private:
  void RunFrame(double seconds);
  const AppOptions options_;
};

}  // namespace Kas
