#include <fmt/format.h>
#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "engine/Text.h"

namespace Kas {

using Names = std::array<std::string, 3>;  // in each language

static std::map<std::string, Names> ReadTexts(const std::string& title) {
  std::map<std::string, Names> texts;
  for (auto& file : std::filesystem::directory_iterator("assets/texts/" + title)) {
    std::ifstream table(file.path());
    for (std::string line; std::getline(table, line);)
      if (auto cells = Split(line, '|'); cells.size() > 3)
        texts[std::string(Trim(cells[0]))] = {std::string(Trim(cells[1])), std::string(Trim(cells[2])),
                                              std::string(Trim(cells[3]))};
  }
  return texts;
}

static std::string ReadCard(const std::string& title, int chapter) {
  std::ifstream card(fmt::format("assets/pictures/{}/lang/chapter-{}.svg", title, chapter));
  return {std::istreambuf_iterator<char>(card), {}};
}

/// Players look for a save by the name that they saw on the chapter's card and see in the menu of chapters.
TEST(ChapterNamesTest, SavesAndTheirChaptersHaveTheSameNames) {
  struct {
    std::string Title, InMenu;
    int FirstPart;
  } titles[] = {{"ka1", "CHAPTER_TITLE_", 16}, {"ka2", "SeqChaptTx00", 33}};
  for (auto& [title, inMenu, firstPart] : titles) {
    auto texts = ReadTexts(title);
    int parts = 0;
    std::ifstream story("assets/stories/" + title + "/Story.txt");
    for (std::string line; std::getline(story, line);) {
      auto words = Split(Trim(line), ' ');
      if (words.size() < 3 || words[0] != "chapter") continue;
      int chapter = ToNumber<int>(words[1]).value(), part = ToNumber<int>(words[2]).value();
      if (chapter > 7) continue;  // outside the main story
      auto card = ReadCard(title, chapter);
      for (size_t language = 0; language < Names().size(); ++language) {
        auto name = texts[fmt::format("SAVEDATA_MODE_{}", part - firstPart)][language];
        auto chapterName = name.substr(std::min(name.size(), language == 1 ? sizeof(": ") - 1 : sizeof("　") - 1));
        EXPECT_FALSE(chapterName.empty()) << line;
        EXPECT_TRUE(texts[fmt::format("{}{}", inMenu, chapter)][language].ends_with(name)) << line << name;
        EXPECT_TRUE(card.empty() || card.find(">" + chapterName + "<") != card.npos) << line << name;
      }
      ++parts;
    }
    EXPECT_GT(parts, 8) << title;
  }
}

}  // namespace Kas
