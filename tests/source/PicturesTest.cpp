#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

/// A picture is named in the code, or its first letters are ("games/lens-"). Nothing else tells that it's needed.
TEST(PicturesTest, WhatTheStandInDrawsIsThere) {
  std::set<std::string> drawings;
  for (auto* title : {"ka1", "ka2"}) {
    auto folder = std::filesystem::path("assets/pictures") / title;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
      drawings.insert(entry.path().lexically_relative(folder).replace_extension().string());
  }
  const std::regex literal(R"x("(games/[a-z0-9-]+)")x");
  int found = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator("standin")) {
    if (entry.path().extension() != ".cpp") continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      for (std::sregex_iterator match(line.begin(), line.end(), literal), end; match != end; ++match, ++found) {
        auto name = (*match)[1].str();
        auto drawing = drawings.lower_bound(name);
        bool isThere =
            drawing != drawings.end() && (name.back() == '-' ? drawing->starts_with(name) : *drawing == name);
        EXPECT_TRUE(isThere) << name << " in " << entry.path();
      }
    }
  }
  EXPECT_GT(found, 50);
}
