#include <fmt/format.h>

#include <fstream>
#include <sstream>

#include "engine/assets/PackWriter.h"

/// Packs the typefaces beside the program: kasfonts OUT.tp FONT…
int main(int count, char** arguments) try {
  Kas::PackWriter pack;
  for (int i = 2; i < count; ++i) {
    std::filesystem::path file = arguments[i];
    std::ostringstream content;
    if (!(content << std::ifstream(file, std::ios::binary).rdbuf()))
      throw std::runtime_error(file.string() + ": can't be read");
    pack.Add("fonts/" + file.filename().string(), content.str());
  }
  pack.Write(arguments[1]);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
