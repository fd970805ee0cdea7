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

/// Returns the path of the story that a process plays (".txt"), or of the file that outlasts the process (".kept").
std::string GetStoryFile(pid_t process, const char* extension);

/// Acts as the front end, and as a hasty player who continues in every frame and answers all questions.
class Player {
 public:
  using PageHandler = std::function<Game::SaveDataSelectRequest(std::string url)>;
  /// `choices` are the answers to give, after which the game ends; `controls` are pressed first, one after the other.
  explicit Player(std::deque<int> choices = {}, std::vector<int> controls = {}, PageHandler pageHandler = {})
      : choices_(std::move(choices)), controls_(std::move(controls)), pageHandler_(std::move(pageHandler)) {}

  bool IsKa1 = true, HasScreens = true;
  std::vector<std::string> Seen;                // pictures and errors, and the number of answers to choose from
  std::vector<std::string> Heard;               // the music that was played, and the volumes that were set
  std::vector<std::pair<int, int>> GameSounds;  // the sounds of games, and when they were played
  using Answers = std::map<std::u16string, int>;
  /// By question: the answers to give when no choice is left, and all that were given.
  Answers FallbackAnswers, GivenAnswers;
  std::string Saved;
  std::vector<std::string> AutoSaved;
  bool HoldsSkip = false;               // instead of continuing
  bool SendsVolumesFirst = false;       // before the core has requested anything
  bool KeepsProfile = false;            // the next run finds the profile of this run
  bool IsMenuOpen = false;              // in the last frame
  std::u16string ChosenRow;             // of a list that the core draws
  std::vector<bool> Rows;               // of the last menu: whether each row leads somewhere
  int HighestPicture = 0;               // the highest number that a picture had
  int PictureDelay = 0;                 // how often the core has to ask before a picture is there
  std::map<int, std::string> Pictures;  // that are in use
  int TitleButton = 2;                  // a new story
  int Ka2TitleRow = 1;                  // the same
  bool WinsGames = false;               // as developers can; rooms are still searched
  /// Returns the control to press, or -1 to continue as usual. Called in every other frame, since a press needs a
  /// release.
  std::function<int(const Game::UpdateFrame& frame)> ChooseControl;
  int SecondControl = -1;  // a second control, pressed together with that of ChooseControl
  int HeldControl = -1;    // a control that is held all the time
  std::function<void(const Game::UpdateFrame& frame)> OnFrame;  // called in every frame, to watch or to touch
  std::optional<Game::KasVector2> LastTouch;                    // some screens report it in every frame
  std::vector<std::vector<float>> Views;                        // the camera's values, each time that they were sent
  float Stick = 0;                                              // to the side
  Game::OptionRequest Options{.BgmVol = 25, .SeVol = 0, .VoiceVol = 90, .TargetSpeed = 2};
  bool SawButtonHelp = false;         // whether the help for keys and the pad's buttons was shown
  std::u16string GameText;            // what a game has written on the last picture
  std::u16string Speech;              // what the window says in the last picture
  int MiddleColor = int(0xFF000000);  // the colour by which the thing in the middle of a room is found
  /// All letters in the last picture, with the text boxes that they belong to.
  std::vector<Game::DrawFrame::FontInfo> Letters;

  template <class M>
  void Add(const M& message) {
    Add(AnyMessage::Copy(message));
  }
  void Add(AnyMessage message) { answers_.push_back(std::move(message)); }

  void Play(const std::string& story);
  bool IsSeen(const std::string& picture) const { return GetOrder(picture).has_value(); }  // in the current picture
  std::optional<int> GetOrder(const std::string& picture) const;  // pictures in front have a higher number
  std::vector<SpriteMem> GetSprites(const std::string& picture) const;
  /// Returns the same as GetSprites, and forgets all sprites, so that the next call finds only those drawn since.
  std::vector<SpriteMem> TakeSprites(const std::string& picture) const;

 private:
  int32_t Answer(int32_t size);
  void End(const std::string& reason);
  void Take(const AnyMessage& message);
  void ReadRows(const Game::DrawFrame& picture);
  void TakeFrame(const Game::UpdateFrame& frame);
  bool IsLooking(const Game::UpdateFrame& frame) const;
  void TakeKa2Title(const Game::UpdateFrame& frame);

  static inline Player* current;
  std::deque<int> choices_;
  std::vector<int> controls_;
  PageHandler pageHandler_;
  std::string storyFile_;
  std::span<uint8_t> buffer_;
  std::vector<AnyMessage> answers_;
  int batches_ = 0;
  std::map<int, int> loadChecks_;  // by file number: how often the core has asked whether it's loaded
  bool isPressing_ = false, wasOffering_ = false, hasStarted_ = false;
};

/// Whether somebody looks around in a room, and nobody speaks.
inline bool IsLookingAround(const std::vector<int32_t>& flags) {
  bool isInRoom = flags[0] & 1 << Game::SCDATA_SPF_SEARCH, isSpeaking = flags[0] & 1 << Game::SCDATA_SPF_MESS_DRAW;
  return isInRoom && !isSpeaking;
}

}  // namespace Kas::Standin
