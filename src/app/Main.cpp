#include <fmt/format.h>

#include "app/App.h"

int main(int count, char** arguments) try {
  Kas::AppOptions options;
  for (int i = 1; i < count; ++i)
    if (std::string_view(arguments[i]) == "--offscreen") options.IsOffScreen = true;
  Kas::App(options).Run();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
