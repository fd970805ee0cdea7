#pragma once

#include "standin/Menus.h"

namespace Kas::Standin {

/// A story, played line by line. Each command runs frames until it is done, and gets the player's input from them.
class Story {
 public:
  Story(FrontEnd& frontEnd, const Script& script, Profile& profile, const Game::LoadConfigResponse& config,
        Canvas canvas);
  void Play();

 private:
  using Command = void (Story::*)(const Line&);
  static const std::map<std::string_view, Command> commands;
  void Run(const Line& line);
  void CheckProgress(const Line& line);
  void ReportMissingPicture(const std::string& picture) const;
  void KeepLasting(const Line& line);
  void RestoreState();
  void ResumeGame();
  void React();
  bool PlayLines(const std::vector<Line>& lines);

  // The way through the script
  void Scene(const Line& line);
  void Go(const Line& line);
  void Call(const Line& line);
  void Back(const Line& line);
  void End(const Line& line);
  void Set(const Line& line);
  void Gain(const Line& line);
  void If(const Line& line);
  void On(const Line& line);
  bool IsTriggered(const Line& line) const;
  void Chapter(const Line& line);
  void AutoSave(const Line& line);
  void Title(const Line& line);
  size_t FindPart(int chapter, int part) const;

  // Pictures and sounds
  void Room(const Line& line);
  void Card(const Line& line);
  void Announce(const Line& line);
  void ChangeRoom(const std::string& room, float seconds);
  void WaitForTap();
  void Person(const Line& line);
  void Fade(const Line& line);
  void Wait(const Line& line);
  void Music(const Line& line);
  void Sound(const Line& line);
  void Voice(const Line& line);
  void Movie(const Line& line);
  void Send(const Line& line);
  void SetFrame(const Line& line);
  void SetRecord(const Line& line);
  void SetWorld(const Line& line);

  // Speech and answers
  void Say(const Line& line);
  void Speak(const Line& line);
  std::string GetReadKey() const;
  bool UnlocksPersonPage(std::string_view scene) const;
  const Line* FindSpokenQuestion() const;
  void Choose(const Line& line);
  void Topics(const Line& line);
  int AskWithMenu(const std::vector<RowList::Row>& rows);
  struct Offer {
    std::vector<const Line*> Options;
    std::vector<RowList::Row> Rows;
  };
  Offer GetOffer(const Line& line) const;
  void Take(const Line& option);

  const Script& script_;
  Session session_;
  Menus menus_;
  Progress& progress_;
  Stage& stage_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  std::string savedRoom_;
  int lastFrame_ = 0, linesInFrame_ = 0;
  bool isProgressReplaced_ = false;  // a Jump has replaced it since the last line
};

}  // namespace Kas::Standin
