#pragma once

#include "standin/Frames.h"
#include "standin/Kept.h"
#include "standin/Progress.h"

namespace Kas::Standin {

/// What the words, menus and games of a running story share.
struct Session {
  Session(class FrontEnd& frontEnd, const struct Script& script, class Kept& kept,
          const Game::LoadConfigResponse& config, Canvas canvas);

  class FrontEnd& FrontEnd;
  const struct Script& Script;
  class Kept& Kept;
  int Language;
  bool IsKa1, HasScreens;           // whether the front end shows the menus, too
  float StatementSpeed, ShotSpeed;  // of debates: the front end may change both, 1 is as it was meant
  class Stage Stage;
  class Sounds Sounds;
  class Frames Frames;
  struct Progress Progress;
  struct Said {
    std::string Person, Text;
  };
  std::vector<Said> Log;  // the last of what was said
  void Remember(Said said);

  std::string_view In(const Words& words) const { return words[size_t(Language)]; }
  std::string_view GetLanguageFolder() const;             // of pictures with words in them
  std::string_view GetWord(std::string_view name) const;  // of the menus
  std::string_view GetName(std::string_view person) const;

  /// Lets a scene answer, which leads back to the given line.
  [[noreturn]] void Call(std::string_view scene, const Line& from, size_t backTo);
  /// Back to the story's first line. What was played is forgotten.
  [[noreturn]] void Restart();
};

/// Where the story goes on instead, out of whatever it is doing.
struct Turn {
  size_t To;
  bool IsLoaded = false;  // from a save
};

}  // namespace Kas::Standin
