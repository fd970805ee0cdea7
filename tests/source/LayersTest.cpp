#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

/// A folder includes only itself and what stands before it.
TEST(LayersTest, FoldersIncludeOnlyWhatStandsBeforeThem) {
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
