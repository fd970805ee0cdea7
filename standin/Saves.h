#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// Keeps where the player is, and leads back there.
class Saves {
 public:
  static constexpr const char* Side = "season";  // what is kept of the ten days

  explicit Saves(Session& session) : session_(session), frames_(session.Frames), state_(session.Frames.State) {}

  /// Gives the front end a save to load. From a story's first one on, its place is kept all the time.
  void AutoSave();
  void Save();
  /// Once for each frame: whoever closes the program goes on where they were, with all that they have done. What they
  /// gained by it is written together with their place, so that it's neither gone nor there twice.
  void KeepUp();
  /// Turns to a saved place. Without one, or when the story has no such place any more, the player chooses one, or
  /// thinks better of it.
  void Load(std::string place = "");

 private:
  bool IsAtTitle() const;
  bool IsAtEnd() const;
  bool CanSave() const;
  bool IsBesideTheEvening() const;
  void KeepPlace(const std::string& data);
  void Restore(const std::string& data);
  Game::SaveData MakeRecord() const;
  template <class M>
  void Send(const M& save);
  Game::SaveDataSelectRequest OpenPage(const std::string& url);

  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
