#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/EventDoor.h"

namespace Kas {

/// A script that plays in the player's place, one deed a line, done in turn:
///
///   wait 30                      frames; or 0.5s of the game's time
///   until TitleView              shown; by its name or the end of its path, or "in quotes" by a text that it shows
///   while LoadingView            the opposite
///   touch 640 360                a point of the picture, from its top left corner; or an object as above
///   drag 100 600 100 200 0.3s
///   press Enter                  a key, or a pad's button: B00; with a time after it, held for so long
///   press S until SaveButton     again and again
///   type "Haru"
///   size 1024 768                of the picture from now on, without a window
///   picture title                saves what the player sees as title.png
///   expect Game.MovieRequest     waits for what the program asks of the core (RequestWatch.h)
///
/// A recorded run has the same form; it holds plain events (EventDoor.h): MouseDown 0 640 360. What doesn't come
/// within a minute ends the run with an error that names the line.
class Hands {
 public:
  struct Line {
    int Number = 0;
    std::vector<std::string> Words;
    bool IsQuoted(size_t word) const { return word < Words.size() && Words[word].starts_with('"'); }
    std::string GetText(size_t word) const;  // without quotes; throws when there is none

    int Frames = 0;   // since it began
    double From = 0;  // when, in the game's time
    std::chrono::steady_clock::time_point Begin{};
    bool IsOver = false;  // the time that it tells
    int Deeds = 0;        // of those that it does again and again
  };
  /// Called in each frame until it answers that it is done.
  using Deed = std::function<bool(Line& line)>;

  Hands(std::string name, std::string_view text, std::filesystem::path pictures = {});

  void Act();   // before each frame
  void Look();  // after it, while its picture stands
  bool HaveEnded() const { return next_ == lines_.size() && pictureName_.empty(); }

  /// Adds a word, for those who know more of the program.
  static bool Teach(std::string word, Deed deed);

 private:
  bool Do(Line& line);
  bool TakePicture(const Line& line);
  [[noreturn]] void Refuse(const Line& line, std::string_view reason) const;
  static std::map<std::string, Deed, std::less<>>& GetDeeds();

  const std::string name_;
  const std::filesystem::path pictures_;
  std::vector<Line> lines_;
  size_t next_ = 0;
  std::string pictureName_;
};

/// Writes what enters through the event door as such a text.
class HandsRecorder {
 public:
  explicit HandsRecorder(const std::filesystem::path& file);
  ~HandsRecorder() { EventDoor::Recorder = {}; }
};

}  // namespace Kas
