#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>
#include <string>

#include "engine/Text.h"

namespace Kas {

static std::string Read(const std::filesystem::path& path) {
  std::ifstream file(path);
  return {std::istreambuf_iterator(file), {}};
}

/// Finds the texts that templates show only for one device.
static std::set<std::string, std::less<>> FindTextsForOneDevice() {
  std::set<std::string, std::less<>> ids;
  const std::regex use(R"x(For(Touch|Keys|Pad)="([^"]+)")x");
  for (auto& entry : std::filesystem::recursive_directory_iterator("assets/templates")) {
    if (!entry.is_regular_file()) continue;
    auto text = Read(entry.path());
    for (std::sregex_iterator match(text.begin(), text.end(), use), end; match != end; ++match) ids.insert((*match)[2]);
  }
  return ids;
}

/// Texts that name a device are shown for it alone. All other texts say what to do without naming a device.
TEST(DeviceWordsTest, HelpNamesOnlyTheDeviceInUse) {
  const std::regex device(
      "\\b([Ss]ticks?|[Tt]ap|[Cc]lick|[Ss]wipe|[Mm]ouse|[Kk]eyboard|[Kk]eys?:|[Pp]ad:|[A-Z] key|(right|lower|left) "
      "button)\\b|スティック|タップ|クリック|スワイプ|マウス|キー[はをで]|パッド|搖桿|輕觸|點擊|滑鼠|鍵盤|手把|按鍵");
  auto forOneDevice = FindTextsForOneDevice();
  EXPECT_GT(forOneDevice.size(), 5u);
  int count = 0;
  auto check = [&](std::string_view row, size_t firstColumn) {
    auto columns = Split(row, '|');
    for (size_t i = firstColumn; i < columns.size(); ++i, ++count) {
      std::string text(Trim(columns[i]));
      EXPECT_FALSE(std::regex_search(text, device)) << text;
    }
  };
  for (auto& entry : std::filesystem::recursive_directory_iterator("assets/texts")) {
    auto name = entry.path().filename().string();
    if (!name.ends_with("I18nMessage.txt") || name.starts_with("debug")) continue;
    auto text = Read(entry.path());
    bool isIdShown = text.find("| Ja") == text.npos;
    for (auto row : Split(text, '\n'))
      if (!row.starts_with('#') && !forOneDevice.contains(Trim(Split(row, '|')[0]))) check(row, isIdShown ? 0 : 1);
  }
  for (auto* title : {"ka1", "ka2"}) {
    auto text = Read(std::filesystem::path("assets/stories") / title / "Tables.txt");
    auto help = text.substr(text.find("\ntable help\n") + 1);
    for (auto row : Split(std::string_view(help).substr(0, help.find("\n\n")), '\n'))
      if (!row.starts_with("reading")) check(row, 1);  // `reading` is only for those with keys or a pad
  }
  EXPECT_GT(count, 500);
}

}  // namespace Kas
