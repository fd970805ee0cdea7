#pragma once

#include <functional>

#include "standin/Frames.h"
#include "standin/Keys.h"
#include "standin/Profile.h"
#include "standin/Progress.h"

namespace Kas::Standin {

/// Everything that a running story, its menus and its games share.
struct Session {
  Session(class FrontEnd& frontEnd, const struct Script& script, class Profile& profile,
          const Game::LoadConfigResponse& config, Canvas canvas);

  class FrontEnd& FrontEnd;
  const struct Script& Script;
  class Profile& Profile;
  int Language;
  bool IsKa1, HasScreens;           // title 1; the front end has screens for menus and games
  float StatementSpeed, ShotSpeed;  // of debates: 1, unless the front end changes it
  class Stage Stage;
  class Sounds Sounds;
  class Frames Frames;
  struct Progress Progress;
  struct Progress Checkpoint;  // where "Continue" leads
  struct LogEntry {
    std::string Person, Text;
  };
  /// The player's pointer, kept from one game to the next.
  struct {
    bool UsesKeys;              // keys or a pad were used last: a mark shows where they point
    bool HasConfirmed = false;  // the confirm button was pressed in the last frame
    Point Position{960, 540};
    Point LastTap{-1, -1};  // some screens send it again in each frame
  } Pointer;
  void UpdatePointer();  // call it in each frame
  void SwitchToTouch() { Pointer.UsesKeys = !HasScreens; }
  std::vector<const Line*> Rules;  // the help for the running game, also while one of its scenes plays
  std::string Destination;         // the place chosen on the map, such as `@landing`, until the game goes there
  std::vector<LogEntry> Log;       // the latest remarks
  std::shared_ptr<class FrontMenu> TitleMenu;  // the title's menu as the player left it, until a story has begun
  void AddToLog(LogEntry entry);
  void AddToLog(const Line& line);  // also keeps the line for saves

  std::string_view Localize(const LocalizedText& words) const { return words[size_t(Language)]; }
  std::string_view GetLanguageFolder() const;                               // of pictures with words in them
  std::string_view GetWord(std::string_view name) const;                    // of the menus
  std::string GetWord(std::string_view name, int number) const;             // with the number in place of "#"
  std::string GetWord(std::string_view name, std::string_view text) const;  // with the text in place of "{}"
  std::string GetNameWithPrice(std::string_view name, int price) const;
  /// Return a name with the punctuation of the player's language: "Nao: " and "Lamp (3)".
  std::string GetLabel(std::string_view name) const;
  std::string GetNameWithCount(std::string_view name, int count) const;
  std::string_view GetName(std::string_view person) const;
  bool HasVoice(std::string_view person) const;
  void PlayVoice(std::string_view person);  // the next of their voices, if they have any

  /// Plays lines as an interlude, whatever the story is doing. Returns false if the player cancels it.
  std::function<bool(const std::vector<Line>& lines)> PlayLines;
  bool IsInterlude = false;           // see the class Interlude
  std::function<bool()> IsCancelled;  // see the class CancelScope

  /// Lets the front end download title 2's later content, if this chapter needs it.
  void FetchContent(int chapter);

  void PlayMovie(int number);  // to its end, or until the player skips it

  /// Goes to a scene whose `back` leads to the given line.
  [[noreturn]] void Call(std::string_view scene, const Line& from, size_t backTo);
  /// Goes back to the story's first line, and forgets what was played.
  [[noreturn]] void Restart();

 private:
  int voicesPlayed_ = 0;
  bool hasFetchedContent_ = false;
};

/// Something that is played apart from the story, such as an evening seen again from the title. While this object
/// exists, the story can't be saved; afterwards, its progress is the same as before. Only the profile keeps what the
/// player has gained. If the player cancels it or opens the menu, Cancelled is thrown.
class Interlude {
 public:
  struct Cancelled {};
  explicit Interlude(Session& session) : session_(session), before_(session.Progress), rules_(session.Rules) {
    session.IsInterlude = true;
    session.Stage.Hints.ShowWayBack(true);
  }
  ~Interlude() {
    session_.IsInterlude = false;
    session_.Stage.Hints.ShowWayBack(false);
    session_.IsCancelled = nullptr;
    if (!isProgressReplaced_) session_.Progress = std::move(before_);
    session_.Rules = rules_;
  }
  Interlude(const Interlude&) = delete;
  /// Keeps the progress as it is now, since it's that of a save, or of a new story.
  void KeepProgress() { isProgressReplaced_ = true; }

 private:
  Session& session_;
  struct Progress before_;
  bool isProgressReplaced_ = false;
  std::vector<const Line*> rules_;
};

/// While this object exists, `isCancelled` is called in each frame of an interlude, and says whether to cancel it.
class CancelScope {
 public:
  CancelScope(Session& session, std::function<bool()> isCancelled) : session_(session) {
    session.IsCancelled = std::move(isCancelled);
  }
  ~CancelScope() { session_.IsCancelled = nullptr; }
  CancelScope(const CancelScope&) = delete;

 private:
  Session& session_;
};

/// Thrown to make the story continue at another line, whatever it is doing.
struct Jump {
  size_t To;
  bool ReplacesProgress = false;  // the progress is now that of a save, or of a new story
};

}  // namespace Kas::Standin
