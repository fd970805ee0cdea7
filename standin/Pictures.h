#pragma once

#include <functional>
#include <map>
#include <string>

#include "standin/FrontEnd.h"

namespace Kas::Standin {

/// The title's pictures, by the names that the story gives them. The front end loads one while frames go on.
class Pictures {
 public:
  Pictures(FrontEnd& frontEnd, std::string folder) : frontEnd_(frontEnd), folder_(std::move(folder)) {}

  /// Behind the names of two signs that are drawn in one place: the front end shows the one for what the player has in
  /// hand.
  static constexpr const char* Devices[] = {"@keys", "@pad"};

  struct Picture {
    int Number = 0;  // of the file, and of the texture
    bool IsReady = false;
    int Stays = 0;  // frames, since it was last used
    int Width = 0, Height = 0;
  };
  /// Hears of a picture that isn't there. It may end the game.
  std::function<void(const std::string& name)> Missing;

  /// Asks for it the first time. "/" begins the way to one of the front end's own.
  /// Each use keeps it for another frame, and the small ones of games for longer: a bell
  /// looks different whenever it is struck.
  const Picture& Get(const std::string& name);
  bool AreReady() const;  // all that are in use

  /// Once for each frame: asks for what loads, and lets go what nobody used since the last time.
  void Update();

 private:
  /// The lowest, since rooms and the pictures of saves have theirs above them.
  int FindFreeNumber() const;

  FrontEnd& frontEnd_;
  std::string folder_;
  std::map<std::string, Picture> pictures_;
};

}  // namespace Kas::Standin
