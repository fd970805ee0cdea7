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

/// Returns a script (app/InputScript.h) that begins at the program's start. It opens an entry of a title's menu, then
/// one row in each list that follows.
inline std::string OpenFromTitle(const std::string& entry, const std::vector<std::string>& rows = {}) {
  auto script = fmt::format("until Start\nwait 1.5s\ntouch Start\nuntil {0}\nwait 0.5s\ntouch {0}\n", entry);
  for (auto& row : rows) script += fmt::format("until {0}\nwait 1.5s\ntouch {0}\nwait 0.3s\ntouch Go\n", row);
  return script;
}

/// A file with a few lines of a story, and the look and tables of a title.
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

/// A run of the whole program without a window. A script takes the player's place; the stand-in core plays the title's
/// story, or another story. The run's files are kept when a test fails.
class WholeProgram {
 public:
  struct Setup {
    std::string Script;  // a file, or the text itself
    std::string Story = "";
    std::string Settings = "";  // lines of configuration
    std::string Size = "1280x720";
    std::string Language = "ja";
    const WholeProgram* PreviousRun = nullptr;  // whose saves this run finds
    std::string Link = "";                      // the launch link that opens the program
    std::string Profile = "";  // what our core remembers of earlier evenings: `VALUE NAME` on each line
  };
  explicit WholeProgram(const Setup& setup) {
    static int runCount = 0;
    folder_ = std::filesystem::path(testing::TempDir()) / fmt::format("kas-{}-{}", getpid(), ++runCount);
    std::filesystem::create_directories(folder_ / "config");
    std::ofstream(folder_ / "config/ConfigRelease.txt")
        << "GameSetting.DebugMenuEnabled = false\nInitializeScene.TitleSelectorEnabled = false\n"
        << (setup.Story.empty() ? ""
                                : "InitializeScene.StartUrl = EmptyPage\nBrowser.FadeSpeed = 1000\n"
                                  "MoviePlayerView.SkipOpening = true\n")
        << setup.Settings;
    bool isScriptFile = setup.Script.find('\n') == std::string::npos;
    auto scriptFile = isScriptFile ? std::filesystem::path(setup.Script) : folder_ / "script.txt";
    if (!isScriptFile) std::ofstream(scriptFile) << setup.Script;
    dataFolder_ = setup.PreviousRun ? setup.PreviousRun->dataFolder_ : folder_;
    for (auto* title : {"ka1", "ka2"}) {
      if (setup.Profile.empty()) break;
      std::filesystem::create_directories(dataFolder_ / "kasplayer");
      std::ofstream(dataFolder_ / "kasplayer" / fmt::format("{}_data.kept", title)) << setup.Profile;
    }
    auto story = setup.Story.empty() ? "" : "KAS_STORY=" + setup.Story;
    auto command = fmt::format(
        "XDG_DATA_HOME={5} LC_ALL={4} {1} kasplayer --offscreen --size {2} --assets {0} --script {3} --pictures {0} "
        "'{6}' > {0}/log 2>&1",
        folder_.string(), story, setup.Size, scriptFile.string(), setup.Language, dataFolder_.string(), setup.Link);
    EXPECT_EQ(std::system(command.c_str()), 0) << "see " << folder_;
  }
  ~WholeProgram() {
    if (!testing::Test::HasFailure()) std::filesystem::remove_all(folder_);
  }
  WholeProgram(const WholeProgram&) = delete;

  std::string GetLog() const { return ReadFile(folder_ / "log"); }
  /// Returns a screenshot that the script took.
  Pixels GetPicture(const std::string& name) const {
    auto file = folder_ / (name + ".png");
    return Pixels::Decode(ReadFile(file));
  }

 private:
  std::filesystem::path folder_, dataFolder_;
};

}  // namespace Kas
