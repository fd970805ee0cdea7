#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>

using Names = std::set<std::string>;

static Names FindAll(const char* folder, const char* pattern) {
  Names names;
  const std::regex regex(pattern);
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    std::string text{std::istreambuf_iterator<char>(file), {}};
    for (std::sregex_iterator match(text.begin(), text.end(), regex), end; match != end; ++match)
      names.insert((*match)[1]);
  }
  return names;
}

/// The code names a picture, in full or by its first letters ("games/lens-"), or a story names it as a thing, which may
/// have a second look. Nothing else shows that a picture is missing, or no longer needed.
TEST(PicturesTest, TheStandInDrawsOnlyExistingPicturesAndAllOfThem) {
  Names drawings;
  for (auto* title : {"ka1", "ka2"})
    for (auto& entry : std::filesystem::directory_iterator(std::filesystem::path("assets/pictures") / title / "games"))
      drawings.insert("games/" + entry.path().stem().string());
  auto named = FindAll("standin", R"x("(games/[a-z0-9-]+)["{])x");
  for (auto& name : named) {
    auto drawing = drawings.lower_bound(name);
    bool exists = drawing != drawings.end() && (name.back() == '-' ? drawing->starts_with(name) : *drawing == name);
    EXPECT_TRUE(exists) << name << " needs a picture";
  }
  EXPECT_GT(named.size(), 50u);

  for (auto& thing : FindAll("assets/stories", R"(\* \w+ ([a-z0-9-]+))"))
    named.insert({"games/" + thing, "games/" + thing + "-"});
  for (auto& drawing : drawings) {
    bool isNeeded = named.contains(drawing);
    for (size_t end = 0; !isNeeded && (end = drawing.find('-', end)) != drawing.npos;)
      isNeeded = named.contains(drawing.substr(0, ++end));
    EXPECT_TRUE(isNeeded) << drawing << " has to be used";
  }
}
