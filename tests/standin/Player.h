#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/SharedRecords.h"
#include "protocol/AnyMessage.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas::Standin {

using Strings = std::vector<std::string>;

std::string ReadStory(const std::string& title);  // as the build packed it, with its rooms

/// Where a process has the story that it plays (".txt"), and what outlasts it (".kept").
std::string GetStoryFile(pid_t process, const char* end);

/// Plays the front end's part, and a hasty player's: reads on in every frame, and answers what is asked.
class Player {
 public:
  using Page = std::function<Game::SaveDataSelectRequest(std::string url)>;
  /// Answers to come, after which the game ends; controls that are pressed first, one after the other.
  explicit Player(std::deque<int> choices = {}, std::vector<int> controls = {}, Page page = {})
      : choices_(std::move(choices)), controls_(std::move(controls)), page_(std::move(page)) {}

  bool IsKa1 = true, HasScreens = true;
  std::vector<std::string> Seen;             // pictures and errors, and how many answers there were to choose from
  std::vector<std::string> Heard;            // music, and how loud all is to be
  std::vector<std::pair<int, int>> Signals;  // of the games, and when
  using Answers = std::map<std::u16string, int>;
  Answers Known, Given;  // to questions, by their words: those for when no choice is left, and all that were given
  std::string Saved;
  std::vector<std::string> AutoSaved;
  bool HoldsSkip = false;               // instead of reading on
  bool TellsVolumesFirst = false;       // before the core has asked for anything
  bool KeepsFile = false;               // what outlasts the run is there for the next one
  bool IsMenuOpen = false;              // in the last frame
  std::u16string ChosenRow;             // of a list that the core draws
  std::vector<bool> Rows;               // of the last menu: which ones lead somewhere
  int HighestPicture = 0;               // of the numbers that pictures had
  int PicturesTake = 0;                 // until one is there: how often the core asks whether it is
  std::map<int, std::string> Pictures;  // that are in use
  int TitleButton = 2;                  // a new story
  int Ka2TitleRow = 1;                  // the same
  bool WinsGames = false;               // as developers can; in rooms it looks around
  /// What is pressed in a game, if it's the turn of one: -1 if not.
  std::function<int(const Game::UpdateFrame& frame)> PlayGame;
  int Besides = -1;                                           // a second control, pressed together with that one
  int Held = -1;                                              // one that isn't let go
  std::function<void(const Game::UpdateFrame& frame)> Touch;  // a finger, in every frame
  std::optional<Game::KasVector2> LastTouch;                  // some screens tell it again and again
  std::vector<std::vector<float>> Views;                      // of a room, as the camera had them
  float Stick = 0;                                            // to the side
  Game::OptionRequest Options{.BgmVol = 25, .SeVol = 0, .VoiceVol = 90, .TargetSpeed = 2};
  bool SawHands = false;           // what keys and the pad's buttons do was told
  std::u16string GameText;         // that a game has written on its picture, in the last one
  std::u16string Speech;           // in the window, in the last picture
  int InMiddle = int(0xFF000000);  // the colour by which the thing in the middle of a room is found

  template <class M>
  void Add(const M& message) {
    Add(AnyMessage::Copy(message));
  }
  void Add(AnyMessage message) { answers_.push_back(std::move(message)); }

  void Play(const std::string& story);
  bool IsSeen(const std::string& picture) const { return GetOrder(picture).has_value(); }  // now
  std::optional<int> GetOrder(const std::string& picture) const;  // a higher one lies before a lower one
  std::vector<SpriteMem> GetSprites(const std::string& picture) const;
  /// The same for each frame: what was drawn earlier isn't among them.
  std::vector<SpriteMem> TakeSprites(const std::string& picture) const;

 private:
  int32_t Answer(int32_t size);
  void End(const std::string& why);
  void Take(const AnyMessage& message);
  void ReadRows(const Game::DrawFrame& picture);
  void TakeFrame(const Game::UpdateFrame& frame);
  bool IsLooking(const Game::UpdateFrame& frame) const;
  void TakeKa2Title(const Game::UpdateFrame& frame);

  static inline Player* playing;
  std::deque<int> choices_;
  std::vector<int> controls_;
  Page page_;
  std::string archive_;
  std::span<uint8_t> buffer_;
  std::vector<AnyMessage> answers_;
  int batches_ = 0;
  std::map<int, int> asked_;  // whether a file is there
  bool isPressing_ = false, wasOffering_ = false, hasStarted_ = false;
};

/// Whether somebody looks around in a room, and nobody speaks.
inline bool LooksAround(const std::vector<int32_t>& flags) {
  bool isInRoom = flags[0] & 1 << Game::SCDATA_SPF_SEARCH, isSpeaking = flags[0] & 1 << Game::SCDATA_SPF_MESS_DRAW;
  return isInRoom && !isSpeaking;
}

}  // namespace Kas::Standin
