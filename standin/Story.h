#pragma once

#include <functional>
#include <map>
#include <set>

#include "protocol/game/FrameRequest.h"
#include "protocol/game/Link.h"
#include "protocol/game/System.h"
#include "protocol/game/UpdateFrame.h"
#include "standin/Stage.h"

namespace Kas::Standin {

/// Plays a script, line by line. Each word of it runs as many frames as it takes; whatever the player does meanwhile
/// arrives with them.
class Story {
 public:
  Story(FrontEnd& frontEnd, const Script& script, const Game::LoadConfigResponse& config, Canvas canvas);
  void Play();

 private:
  using Command = void (Story::*)(const Line&);
  static const std::map<std::string_view, Command> commands;
  /// Where the story goes on instead, out of whatever it is doing.
  struct Turn {
    size_t To;
  };
  struct Reaction {
    int Control = -1;
    const MessageType* Request = nullptr;
    size_t To = 0;
  };

  // The way through the script
  void Go(const Line& line);
  void Call(const Line& line);
  void Back(const Line& line);
  void End(const Line& line);
  void Set(const Line& line);
  void If(const Line& line);
  void On(const Line& line);
  void Ignore(const Line& line);
  bool Holds(const Line& line, size_t first) const;  // "NAME", "NAME VALUE", "NAME < VALUE"

  // What is seen and heard
  void Room(const Line& line);
  void Person(const Line& line);
  void Fade(const Line& line);
  void Wait(const Line& line);
  void Music(const Line& line);
  void PlayMusic();
  void SetVolumes(const Game::OptionRequest& options);
  void Sound(const Line& line);
  enum Signal { Press = 1, Highlight = 5, Window = 8, Choice = 35 };  // among the screens' own sounds
  void PlaySound(int number, int bank = 0);
  void Voice(const Line& line);
  void PlayVoice(int number);
  void Movie(const Line& line);
  void Send(const Line& line);
  void SetFrame(const Line& line);
  void SetRecord(const Line& line);

  // What the player answers
  void Say(const Line& line);
  void Speak(const Line& line);
  void Choose(const Line& line);
  void Topics(const Line& line);
  void Title(const Line& line);
  struct Offer {
    std::vector<const Line*> Options;
    std::vector<Stage::Row> Rows;
  };
  Offer GetOffer(const Line& line) const;
  [[noreturn]] void Take(const Line& option);
  int Ask(const std::vector<Stage::Row>& rows);  // the answer's place
  int AskOnScreen(const std::vector<Stage::Row>& rows);
  int FindSelected(size_t count) const;
  int AskOnKa2Screen(int count);
  int AskInPicture(const std::vector<Stage::Row>& rows);
  int AskTopic(const std::vector<Stage::Row>& rows);  // -1: the player opened the menu
  void OpenMenu();
  int ShowTitleMenu(bool isOpen);
  void LeaveTitle();

  // Saves
  void Chapter(const Line& line);
  size_t FindPart(int chapter, int part) const;
  void AutoSave(const Line& line);
  void Save();
  void Load();  // turns to the saved place, unless the player thinks better of it
  Game::SaveData MakeRecord() const;
  void Restore(const std::string& data);
  template <class M>
  M OpenPage(const std::string& url);

  /// One frame: sends its state and picture, and takes what the player did.
  void Frame();
  void Frames(float seconds);
  void React(const AnyMessage& request);
  bool IsPressed(Game::KaCtrl control) const { return pressed_[size_t(control)]; }
  bool IsHeld(Game::KaCtrl control) const { return held_[size_t(control)]; }
  bool IsTapped() const { return tap_.has_value(); }
  template <class M>
  std::shared_ptr<M> Find() const;  // among what came with the last frame

  std::string_view In(const Words& words) const { return words[size_t(language_)]; }
  std::string_view GetWord(std::string_view name) const;

  FrontEnd& frontEnd_;
  const Script& script_;
  Stage stage_;
  int language_;
  bool isKa1_, hasScreens_;  // whether the front end shows the choices

  size_t at_ = 0;  // the line that runs
  std::vector<size_t> calls_;
  std::map<std::string, int, std::less<>> values_;
  std::map<std::string, const Line*, std::less<>> people_, words_;
  std::vector<Reaction> reactions_;
  std::string music_;
  int spoken_ = 0;  // voices that were heard
  int chapter_ = 0, part_ = 0;

  static constexpr int noPage = 255;  // the handbook is closed
  Game::UpdateFrame state_;           // as every frame sends it
  int frame_ = 0;
  std::vector<AnyMessage> requests_;
  std::vector<bool> held_, pressed_;
  std::optional<Game::KasVector2> tap_;
  bool isStarted_ = false, hasVolumes_ = false, isAuto_ = false;
};

template <class M>
std::shared_ptr<M> Story::Find() const {
  for (auto& request : requests_)
    if (auto found = request.As<M>()) return found;
  return nullptr;
}

}  // namespace Kas::Standin
