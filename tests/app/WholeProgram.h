#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/assets/Files.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// Hands that begin at the program's start: they open an entry of the title's menu, of either title, and go on through
/// lists by a row of each.
inline std::string OpenFromTitle(const std::string& entry, const std::vector<std::string>& rows = {}) {
  auto hands = fmt::format("until Start\nwait 1.5s\ntouch Start\nuntil {0}\nwait 0.5s\ntouch {0}\n", entry);
  for (auto& row : rows) hands += fmt::format("until {0}\nwait 1.5s\ntouch {0}\nwait 0.3s\ntouch Go\n", row);
  return hands;
}

/// A few lines of a story, with the look and the tables of a title.
struct StoryFile {
  StoryFile(const std::string& title, std::string_view lines) {
    std::ofstream file(Path);
    for (auto* part : {"Look", "Tables"}) file << ReadFile(fmt::format("assets/stories/{}/{}.txt", title, part));
    file << lines;
  }
  ~StoryFile() { std::filesystem::remove(Path); }
  StoryFile(const StoryFile&) = delete;

  std::filesystem::path Path = std::filesystem::path(testing::TempDir()) / fmt::format("story-{}.txt", getpid());
};

/// A run of the whole program without a window. Hands play it; the stand-in core tells the title's story, or another
/// one. What it leaves behind stays when a test fails.
class WholeProgram {
 public:
  struct Setup {
    std::string Hands;  // a file, or the text itself
    std::string Story = "";
    std::string Settings = "";  // lines of configuration
    std::string Size = "1280x720";
    std::string Language = "ja";
    const WholeProgram* Before = nullptr;  // an earlier run, whose saves are there
    std::string Link = "";                 // that opens the program
    std::string Kept = "";                 // what our core remembers of earlier evenings: "VALUE NAME" on each line
  };
  explicit WholeProgram(const Setup& setup) {
    static int run = 0;
    folder_ = std::filesystem::path(testing::TempDir()) / fmt::format("kas-{}-{}", getpid(), ++run);
    std::filesystem::create_directories(folder_ / "config");
    std::ofstream(folder_ / "config/ConfigRelease.txt")
        << "GameSetting.DebugMenuEnabled = false\nInitializeScene.TitleSelectorEnabled = false\n"
        << (setup.Story.empty() ? ""
                                : "InitializeScene.StartUrl = EmptyPage\nBrowser.FadeSpeed = 1000\n"
                                  "MoviePlayerView.SkipOpening = true\n")
        << setup.Settings;
    bool isFile = setup.Hands.find('\n') == std::string::npos;
    auto hands = isFile ? std::filesystem::path(setup.Hands) : folder_ / "hands.txt";
    if (!isFile) std::ofstream(hands) << setup.Hands;
    data_ = setup.Before ? setup.Before->data_ : folder_;
    for (auto* title : {"ka1", "ka2"}) {
      if (setup.Kept.empty()) break;
      std::filesystem::create_directories(data_ / "kasplayer");
      std::ofstream(data_ / "kasplayer" / fmt::format("{}_data.kept", title)) << setup.Kept;
    }
    auto story = setup.Story.empty() ? "" : "KAS_STORY=" + setup.Story;
    auto command = fmt::format(
        "XDG_DATA_HOME={5} LC_ALL={4} {1} kasplayer --offscreen --size {2} --assets {0} --hands {3} --pictures {0} "
        "'{6}' > {0}/log 2>&1",
        folder_.string(), story, setup.Size, hands.string(), setup.Language, data_.string(), setup.Link);
    EXPECT_EQ(std::system(command.c_str()), 0) << "see " << folder_;
  }
  ~WholeProgram() {
    if (!testing::Test::HasFailure()) std::filesystem::remove_all(folder_);
  }
  WholeProgram(const WholeProgram&) = delete;

  std::string GetLog() const { return ReadFile(folder_ / "log"); }
  /// One that the hands took.
  Pixels GetPicture(const std::string& name) const {
    auto file = folder_ / (name + ".png");
    return Pixels::Decode(ReadFile(file));
  }

 private:
  std::filesystem::path folder_, data_;
};

}  // namespace Kas
