#pragma once

#include <memory>

#include "standin/Menus.h"

namespace Kas::Standin {

/// A game in a story: a line with pieces below it, which say what follows which answer. Each kind of game is a class in
/// a file of its own, which shows its screens, reads the player's input, and returns the answer. This class has what
/// games share: right and wrong answers, patience, time, the scenes that follow an answer, the menu, and saves.
class MiniGame {
 public:
  virtual ~MiniGame() = default;

  static bool Exists(std::string_view word);
  static std::unique_ptr<MiniGame> Create(Menus& menus, const Line& line);

  /// Plays until the game is won, or until an answer leads to a scene. After that scene, the story comes back to the
  /// game's line, and the game continues where it was.
  void Play();
  /// Prepares the screens for a scene that follows an answer, also when a save from such a scene is loaded.
  virtual void PrepareForScene() { Leave(); }
  std::vector<const Line*> GetRules() const;  // its rows of the table of help

 protected:
  enum class Outcome { Won, Missed, Lost, Late };
  struct Answer {
    std::string Name = "";        // what the player chose, such as `ren`
    const Line* Piece = nullptr;  // what the story has for this answer, if anything
    bool IsRight = false;         // a piece `right` makes the answer right as well
    bool IsRemark = false;        // not a mistake: it costs no patience
  };

  MiniGame(Menus& menus, const Line& line);

  // Implemented by each game
  virtual void Enter() = 0;                // opens its screens, at first and after each scene
  virtual Answer Ask() = 0;                // calls RunFrame() until the player has answered
  virtual void Show(Outcome outcome) = 0;  // shows what follows from the answer
  virtual void Leave() = 0;                // closes its screens: all of their modes are 0 again
  /// Plays the sound for an answer, in games with a time limit. Games that have already made a sound override it.
  virtual void PlaySound(Outcome outcome) {
    session_.Sounds.PlayGameSound(outcome == Outcome::Won ? Sounds::Hit : Sounds::Miss);
  }
  virtual void Draw(Canvas& canvas, Pictures& pictures) = 0;
  virtual float GetSeconds() const { return 300; }  // the time limit; 0 for none
  virtual bool WantsMenu() const;
  bool IsBackKey() const;                           // whether Escape or a phone's back key was pressed
  virtual bool IsWaiting() const { return false; }  // for the player; the clock stops then
  /// Names more rows of the table of help, for whatever else there is to know about this game.
  virtual std::vector<std::string_view> GetMoreHelp() const { return {}; }

  /// Runs a frame in which time passes and the menu can be opened. To wait for animations, call frames_.Next().
  void RunFrame();
  void RunPausedFrame();  // runs a frame without time or menu, which only notices whether the player uses touch
  virtual bool CanChangePace() const { return false; }  // whether the player can speed it up or slow it down
  /// Returns how fast things move: a third of the usual speed while the player concentrates, three times as fast in a
  /// hurry.
  float GetPace() const;
  int GetSecondsLeft() const;
  int GetMaxPatience() const;
  int GetPatience() const;                       // how many wrong answers are left
  int GetLosses() const;                         // how often it was lost since it was last won
  bool HasSkill(const std::string& name) const;  // whether the player has put on this skill

  /// Shows what somebody says, over the game's own picture.
  void ShowText(std::string_view person, std::string_view text);
  void ShowText(std::string_view person, const Line& words) { ShowText(person, session_.Localize(words.Text)); }
  void ShowWord(std::string_view name) { ShowText("", session_.GetWord(name)); }  // without a speaker
  void ThinkWord(std::string_view name);                                          // said by the player's own character

  bool IsHelpOpen() const;  // its back button takes the place of time and patience
  /// Draws the question, and the time and patience that are left, in the same place for all games.
  void DrawHeader(Canvas& canvas, Pictures& pictures) const;
  /// Draws what keys and the pad's buttons do, while the player uses these.
  void DrawButtonHelp(Canvas& canvas, Pictures& pictures, bool isLow = false) const;
  /// The name of its rows in the table `hands`; empty if they are named like the game.
  virtual std::string_view GetButtonHelpRow() const { return ""; }
  virtual float GetPatienceX() const { return 168; }                // of the cord that shows patience in title 1
  virtual float GetTop() const { return session_.Stage.GetTop(); }  // the edge from which question and button help hang

  /// Values that the game has to remember. Scenes and saves keep them, until the game is won or begins again.
  int Get(std::string_view name) const;
  void Set(std::string_view name, int value);

  /// Returns the first piece for this answer whose condition is met, otherwise the piece for all other answers.
  Answer Find(std::string_view name) const;
  const Line* FindExactly(std::string_view name) const;
  /// Returns all pieces that lead to this scene, or to `right` or `say`, and whose condition is met.
  std::vector<const Line*> GetPieces(std::string_view scene) const;
  /// Checks that this table has everything that the pieces name: a typo could make the game impossible to win.
  void CheckSubjects(std::string_view table) const;
  /// Returns what a piece is for: the words between its scene and its condition.
  static std::vector<std::string_view> GetSubjects(const Line& piece);

  Menus& menus_;
  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  const Line& line_;
  /// The prefix of its values' names; a game in a scene of another game has its own prefix.
  const std::string keyPrefix_;

 private:
  struct Ended {
    enum Outcome Outcome;
  };
  Answer GetFinalAnswer(Outcome outcome) const;
  Outcome Judge(Answer& answer);
  const Line* FindScene();  // plays until an answer leads to a scene; null once the game is won
  void Lose();
  void Pay();
  std::string GetLossCountKey() const { return Key::Lost + keyPrefix_; }  // counts losses until the game is won
  std::string GetFormerPersonKey() const {
    return Key::Before + keyPrefix_ + ": ";
  }  // followed by the name of the picture of whoever stood there before the game
  std::string TakeFormerPerson();
  bool isExplained_ = false;        // until then, the game isn't drawn over the story
  bool arePicturesLoaded_ = false;  // all of its pictures are loaded
  bool isHurrying_ = false;
  int frame_ = 0;

  void DrawHoop(Canvas& canvas, Pictures& pictures, const std::u16string& time) const;
  void DrawLamps(Canvas& canvas, Pictures& pictures, const std::u16string& time) const;
  void Begin();
  void WaitForPictures();
  void OpenMenu();
  void Explain();
  const Line* FindOwnRow(std::string_view table) const;
  void Forget(std::string_view prefix);
};

/// Registers a game under the word with which its line begins: `static const RegisterGame<Pick> registered("pick");` in
/// the game's own file. A second word may follow: `open drum`. Titles may have classes of their own for a game.
class RegisterGameBase {
 public:
  enum Title { Both, First, Second };
  using Make = std::unique_ptr<MiniGame> (*)(Menus& menus, const Line& line);  // null if the title has no screen for it
  RegisterGameBase(std::string_view words, Make make, Title title = Both);
};
template <class T>
struct RegisterGame : RegisterGameBase {
  explicit RegisterGame(std::string_view words, Title title = Both)
      : RegisterGameBase(
            words,
            [](Menus& menus, const Line& line) -> std::unique_ptr<MiniGame> {
              return std::make_unique<T>(menus, line);
            },
            title) {}
};

}  // namespace Kas::Standin
