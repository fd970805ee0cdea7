#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

/// Files include only files of their own folder and of the folders before it in this list.
TEST(LayersTest, FoldersIncludeOnlyLowerLayers) {
  const std::vector<std::string> order = {"engine", "protocol", "core",    "content", "render", "media", "input",
                                          "ui",     "save",     "screens", "game",    "debug",  "app"};
  auto getLevel = [&](const std::string& folder) {
    return std::find(order.begin(), order.end(), folder) - order.begin();
  };
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.path().string().ends_with(".h") && !entry.path().string().ends_with(".cpp")) continue;
    auto folder = entry.path().string().substr(4);
    folder = folder.substr(0, folder.find('/'));
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      if (!line.starts_with("#include \"")) continue;
      EXPECT_LE(getLevel(line.substr(10, line.find('/') - 10)), getLevel(folder)) << entry.path() << ": " << line;
    }
  }
}

/// If two files define types of the same name in one namespace, the compiler accepts it, and the linker uses one type's
/// functions for both.
TEST(LayersTest, NoTwoTypesShareAName) {
  const std::regex space(R"(namespace ?([\w:]*) ?\{.*)"),
      type(R"((struct|class|enum|enum class|union) (\w+)( final)?( : .*)? \{.*)");
  std::map<std::string, std::string> definitions;
  for (auto* folder : {"src", "standin", "tests"}) {
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
      std::ifstream file(entry.path());
      std::vector<std::string> spaces;
      for (std::string line; std::getline(file, line);) {
        std::smatch match;
        if (std::regex_match(line, match, space)) spaces.push_back(match[1]);
        if (line.starts_with("}  // namespace") && !spaces.empty()) spaces.pop_back();
        bool isLocal = std::find(spaces.begin(), spaces.end(), "") != spaces.end();
        if (isLocal || !std::regex_match(line, match, type)) continue;
        auto name = fmt::format("{}::{}", fmt::join(spaces, "::"), match[2].str());
        auto [existing, isNew] = definitions.emplace(name, entry.path().string());
        EXPECT_TRUE(isNew) << name << " in " << existing->second << " and " << entry.path();
      }
    }
  }
}
