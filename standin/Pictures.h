#pragma once

#include <functional>
#include <map>
#include <string>

#include "standin/FrontEnd.h"

namespace Kas::Standin {

/// The title's pictures, by the names that the story gives them. The front end loads them in the background.
class Pictures {
 public:
  Pictures(FrontEnd& frontEnd, std::string folder) : frontEnd_(frontEnd), folder_(std::move(folder)) {}

  /// Suffixes for two versions of a sign, drawn in the same place: the front end shows the sign for the device in use.
  static constexpr const char* DeviceSuffixes[] = {"@keys", "@pad"};

  struct Picture {
    int Number = 0;  // of the file, and of the texture
    bool IsReady = false;
    int FramesLeft = 0;  // frames to keep it after its last use
    int Width = 0, Height = 0;
  };
  /// Called for a picture that doesn't exist. May throw, which ends the game.
  std::function<void(const std::string& name)> OnMissing;

  /// Returns a picture, and begins to load it with the first call. A name that begins with `/` is the path of one of
  /// the front end's own. Each call keeps the picture in memory for another frame; pictures of games stay longer,
  /// since they often come and go.
  const Picture& Get(const std::string& name);
  bool AreReady() const;  // whether all that are in use are loaded

  /// Checks which pictures have loaded, and unloads those that are no longer used. Call it in each frame.
  void Update();

 private:
  /// Returns the lowest unused number, since rooms and the pictures of saves have higher ones.
  int FindFreeNumber() const;

  FrontEnd& frontEnd_;
  std::string folder_;
  std::map<std::string, Picture> pictures_;
};

}  // namespace Kas::Standin
