#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/assets/Files.h"

namespace Kas {

/// A small folder of assets, packed with the tool that the build uses.
class Kaspack {
 public:
  ~Kaspack() { std::filesystem::remove_all(Folder); }

  void Write(const std::string& name, std::string_view text) {
    auto file = Folder / "assets" / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }

  /// Runs the tool, and returns its error messages. With `--program`, it packs the assets as the program's own.
  std::string Pack(const std::string& out, const std::string& option = "", const std::string& workFolder = "") {
    auto log = Folder / "log";
    int status = std::system(
        fmt::format("kaspack {} '{}' '{}' '{}' 2>'{}'", option, (Folder / "assets").string(), (Folder / out).string(),
                    (Folder / (workFolder.empty() ? out : workFolder) / "work").string(), log.string())
            .c_str());
    auto errors = ReadFile(log);
    EXPECT_EQ(status == 0, errors.empty()) << errors;
    return errors;
  }

  const std::filesystem::path Folder = std::filesystem::path(testing::TempDir()) / fmt::format("kaspack-{}", getpid());
};

}  // namespace Kas
