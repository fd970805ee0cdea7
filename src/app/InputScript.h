#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/InputQueue.h"

namespace Kas {

/// A script that plays in the player's place, with one action on each line, in order:
///
///   wait 30                      for 30 frames; or 0.5s of the game's time
///   until TitleView/Contents     waits until an object is shown: its name, end of path, or "part of its text"
///   while HelpView/Contents      waits until it has gone
///   touch 640 360                a point of the picture, from its top left corner; or an object, as above
///   drag 100 600 100 200 0.3s
///   press Enter                  a key, or a pad's button: B00; a time after it says how long it is held
///   press S until SaveButton     again and again, until the object is shown
///   type "Haru"
///   size 1024 768                changes the picture's size; only without a window
///   picture title                saves what the player sees as title.png
///   expect Game.MovieRequest     waits until the program has sent the core this request (RequestWatch.h)
///
/// What the core draws, such as the story's words, isn't an object. A recorded run has the same form, with plain events
/// (InputQueue.h): MouseDown 0 640 360. If a line isn't done within a minute, the run ends with an error that names it.
class InputScript {
 public:
  struct Line {
    int Number = 0;
    std::vector<std::string> Words;
    bool IsQuoted(size_t word) const { return word < Words.size() && Words[word].starts_with('"'); }
    std::string GetText(size_t word) const;  // without quotes; throws if there is none

    int Frames = 0;        // since it began
    double StartTime = 0;  // the game's time when it began
    std::chrono::steady_clock::time_point RealStart{};
    bool IsOver = false;  // whether the duration given in the line has passed
    int Repeats = 0;      // how often a repeated key has gone down or up
  };
  /// Carries out a line. It is called in each frame until it returns true.
  using Command = std::function<bool(Line& line)>;

  InputScript(std::string name, std::string_view text, std::filesystem::path pictures = {});

  void Advance();         // call this before each frame
  void SaveScreenshot();  // call this after each frame, while its picture can still be read
  bool HasEnded() const { return next_ == lines_.size() && pictureName_.empty(); }

  /// Adds a word to the language, for classes that know more of the program than this one (RequestWatch).
  static bool AddCommand(std::string word, Command command);

 private:
  bool Do(Line& line);
  bool TakePicture(const Line& line);
  [[noreturn]] void Fail(const Line& line, std::string_view reason) const;
  static std::map<std::string, Command, std::less<>>& GetCommands();

  const std::string name_;
  const std::filesystem::path pictures_;
  std::vector<Line> lines_;
  size_t next_ = 0;
  std::string pictureName_;
};

/// Records all events from the input queue as an InputScript.
class InputRecorder {
 public:
  explicit InputRecorder(const std::filesystem::path& file);
  ~InputRecorder() { InputQueue::Recorder = {}; }
};

}  // namespace Kas
