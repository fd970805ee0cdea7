#pragma once

#include <memory>

#include "standin/Menus.h"

namespace Kas::Standin {

/// A game in a story: a line with pieces below it, which say what answers what. Each kind is a class in a file of its
/// own, which shows its screens, follows the player's hands, and names the answer. All that games have in common is
/// here: right and wrong, patience, time, the scenes that answer, the menu, and saves.
class MiniGame {
 public:
  virtual ~MiniGame() = default;

  static bool Exists(std::string_view word);
  static std::unique_ptr<MiniGame> Create(Menus& menus, const Line& line);

  /// Plays until the game is won. A scene that answers leads back to the game's line, which goes on where it was.
  void Play();
  /// How the screens stand while a scene answers, also after such a scene was loaded.
  virtual void Rest() { Leave(); }
  std::vector<const Line*> GetRules() const;  // of the table of help

 protected:
  enum class Outcome { Won, Missed, Lost, Late };
  struct Answer {
    std::string What = "";        // "ren"
    const Line* Piece = nullptr;  // what the story says to it, if anything
    bool IsRight = false;         // also set by the piece "right"
    bool IsRemark = false;        // nothing went wrong
  };

  MiniGame(Menus& menus, const Line& line);

  // What each game does itself
  virtual void Enter() = 0;                // brings its screens in, also after a scene
  virtual Answer Ask() = 0;                // plays, by Frame(), until the player has answered
  virtual void Show(Outcome outcome) = 0;  // what becomes of the answer
  virtual void Leave() = 0;                // all of its modes are back to 0
  /// What is heard of an answer in a hurry, unless the game itself has told it.
  virtual void Sound(Outcome outcome) { session_.Sounds.Signal(outcome == Outcome::Won ? Sounds::Hit : Sounds::Miss); }
  virtual void Draw(Canvas& canvas, Pictures& pictures) = 0;
  virtual float GetSeconds() const { return 300; }  // 0: there is no hurry
  virtual bool WantsMenu() const;
  bool IsBackKey() const;                           // Escape, or a phone's
  virtual bool IsWaiting() const { return false; }  // for the player: time stands still as well
  /// More rows of the table of help: what else there is to know the first time.
  virtual std::vector<std::string_view> GetMoreHelp() const { return {}; }

  /// A frame in which time passes and the menu can be opened. What only moves the screens calls frames_.Next().
  void Frame();
  void NextFrame();                             // a part of it, for those that have neither time nor an end
  virtual bool Flows() const { return false; }  // the player can hurry it, or hold it back, and time with it
  /// How fast things move: a third while the player concentrates, three times in a hurry.
  float GetPace() const;
  int GetSecondsLeft() const;
  int GetMost() const;
  int GetPatience() const;                       // wrong answers that are left
  int GetLosses() const;                         // how often it was lost since it was won
  bool HasSkill(const std::string& name) const;  // that the player has put on

  /// Somebody speaks while the game's own picture stays.
  void Tell(std::string_view person, std::string_view text);
  void Tell(std::string_view person, const Line& words) { Tell(person, session_.In(words.Text)); }
  void TellWord(std::string_view name) { Tell("", session_.GetWord(name)); }  // by nobody
  void ThinkWord(std::string_view name);  // the one whom the player plays

  bool IsHelpOpen() const;  // its way back lies where time and patience would be
  /// The question, and the time and patience that are left, where all games have them.
  void DrawHead(Canvas& canvas, Pictures& pictures) const;
  /// What keys and the pad's buttons do, for those who have them in hand.
  void DrawHands(Canvas& canvas, Pictures& pictures, bool isLow = false) const;
  virtual std::string_view GetHands() const { return ""; }          // their rows, where they aren't named like the game
  virtual float GetCordX() const { return 168; }                    // of the first title's patience, below the hoop
  virtual float GetTop() const { return session_.Stage.GetTop(); }  // that the question and the hands hang from

  /// What the game has to remember: it stays while scenes answer, and in saves, until the game is won or begins again.
  int Get(std::string_view name) const;
  void Set(std::string_view name, int value);

  /// The first piece for this that holds, or the one for everything else.
  Answer Find(std::string_view what) const;
  const Line* FindExactly(std::string_view what) const;
  /// All pieces that hold and lead there: to "right", "say", or a scene.
  std::vector<const Line*> GetPieces(std::string_view scene) const;
  /// What pieces are for has to stand in this table: a slip of the pen would leave no way on.
  void CheckSubjects(std::string_view table) const;
  /// What a piece is for: the words between its scene and its condition.
  static std::vector<std::string_view> GetSubjects(const Line& piece);

  Menus& menus_;
  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  const Line& line_;
  const std::string memory_;  // what its values begin with; a game within a scene that answers another one has its own

 private:
  struct Ended {
    enum Outcome Outcome;
  };
  Answer GetLast(Outcome outcome) const;
  Outcome Judge(Answer& answer);
  const Line* FindScene();  // that answers next; none once the game is won
  void Lose();
  void Pay();
  std::string GetLostMark() const { return Key::Lost + memory_; }  // stays until it is won
  std::string GetPersonMark() const {
    return Key::Before + memory_ + ": ";
  }  // the same, with a picture's name behind it
  std::string TakeFormerPerson();
  bool isExplained_ = false;  // before that, one still sees the story
  bool isThere_ = false;      // its board
  bool isHurrying_ = false;
  int frame_ = 0;

  void DrawHoop(Canvas& canvas, Pictures& pictures, const std::u16string& time) const;
  void DrawLamps(Canvas& canvas, Pictures& pictures, const std::u16string& time) const;
  void Begin();
  void WaitForBoard();
  void OpenMenu();
  void Explain();
  const Line* FindOwnRow(std::string_view table) const;
  void Forget(std::string_view prefix);
};

/// Makes a game known by its word: "static const RegisterGame<Pick> registered("pick");" in the game's own file. The
/// word may have another one behind it: "open drum". Where the titles play it differently, each has its own.
class RegisterGameBase {
 public:
  enum Title { Both, First, Second };
  using Make = std::unique_ptr<MiniGame> (*)(Menus& menus, const Line& line);  // none: the title has no screen for it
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
