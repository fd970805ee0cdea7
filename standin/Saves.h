#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// The story's saves: writes them, and continues from them.
class Saves {
 public:
  static constexpr const char* CampSave = "season";  // the name of the camp's save

  explicit Saves(Session& session) : session_(session), frames_(session.Frames), state_(session.Frames.State) {}

  /// Writes an autosave. UpdateCheckpoint does nothing before a story's first save.
  void AutoSave();
  void Save();  // lets the player choose a slot; refuses during an interlude
  /// Keeps the player's place, so that they can close the program at any time and continue from there. Call it in each
  /// frame, right before the profile is written: the place and what the player has gained are then written together, so
  /// that nothing is lost, or gained twice.
  void UpdateCheckpoint();
  /// Goes to a saved place, by throwing a Jump. If none is given, or the story no longer has it, the player chooses a
  /// save. Returns only if they cancel.
  void Load(std::string place = "");

 private:
  bool IsAtTitle() const;
  bool IsAtEnd() const;
  bool CanSave() const;
  bool IsInCamp() const;
  void SetCheckpoint(const std::string& data);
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
