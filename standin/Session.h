#pragma once

#include <functional>

#include "standin/Frames.h"
#include "standin/Kept.h"
#include "standin/Keys.h"
#include "standin/Progress.h"

namespace Kas::Standin {

/// What the words, menus and games of a running story share.
struct Session {
  Session(class FrontEnd& frontEnd, const struct Script& script, class Kept& kept,
          const Game::LoadConfigResponse& config, Canvas canvas);

  class FrontEnd& FrontEnd;
  const struct Script& Script;
  class Kept& Kept;
  int Language;
  bool IsKa1, HasScreens;           // whether the front end shows the menus, too
  float StatementSpeed, ShotSpeed;  // of debates: the front end may change both, 1 is as it was meant
  class Stage Stage;
  class Sounds Sounds;
  class Frames Frames;
  struct Progress Progress;
  struct Progress LastKept;  // as "Continue" leads to it
  struct Said {
    std::string Person, Text;
  };
  /// What games remember of the player's hand, from one to the next.
  struct {
    bool IsSteering;            // with keys or a pad, which were taken last: a mark shows where they point
    bool HasConfirmed = false;  // with them, in the last frame
    Place At{960, 540};
    Place LastTap{-1, -1};  // some screens tell it again in each frame
  } Hand;
  void FollowHand();  // once for each frame
  void TakeTouch() { Hand.IsSteering = !HasScreens; }
  std::vector<const Line*> Rules;          // of the game that runs, or is being answered
  std::string Destination;                 // chosen on the map: "@landing", until the game that runs takes it
  std::vector<Said> Log;                   // the last of what was said
  std::shared_ptr<class FrontMenu> Title;  // as the player left it, until a story has begun
  void Remember(Said said);
  void Remember(const Line& said);  // saves keep it, too

  std::string_view In(const Words& words) const { return words[size_t(Language)]; }
  std::string_view GetLanguageFolder() const;                               // of pictures with words in them
  std::string_view GetWord(std::string_view name) const;                    // of the menus
  std::string GetWord(std::string_view name, int number) const;             // in the place of its #
  std::string GetWord(std::string_view name, std::string_view what) const;  // in the place of its {}
  std::string GetOffer(std::string_view what, int price) const;
  /// As each language writes it: "Nao: ", "Lamp (3)".
  std::string GetLabel(std::string_view name) const;
  std::string GetCounted(std::string_view name, int count) const;
  std::string_view GetName(std::string_view person) const;
  bool HasVoice(std::string_view person) const;
  void PlayVoice(std::string_view person);  // one after the other, of those who have some

  /// Lines of a story as an interlude, whatever the story is doing. False when the player has had enough of them.
  std::function<bool(const std::vector<Line>& lines)> PlayLines;
  bool IsInterlude = false;         // see below
  std::function<bool()> HasEnough;  // asked in each of its frames

  /// The second title has content beyond its first chapter that the front end fetches when it is needed.
  void FetchMore(int chapter);

  void PlayMovie(int number);  // to its end, or until the player skips it

  /// Lets a scene answer, which leads back to the given line.
  [[noreturn]] void Call(std::string_view scene, const Line& from, size_t backTo);
  /// Back to the story's first line. What was played is forgotten.
  [[noreturn]] void Restart();

 private:
  int spoken_ = 0;  // voices that were heard
  bool hasMore_ = false;
};

/// As long as it lives, what is played is neither saved nor remembered. When the player has had enough, or opens the
/// menu, it throws "Enough" out of whatever runs.
class Interlude {
 public:
  struct Enough {};
  explicit Interlude(Session& session) : session_(session), before_(session.Progress), rules_(session.Rules) {
    session.IsInterlude = true;
    session.Stage.Hints.TellWayBack(true);
  }
  ~Interlude() {
    session_.IsInterlude = false;
    session_.Stage.Hints.TellWayBack(false);
    session_.HasEnough = nullptr;
    session_.Progress = std::move(before_);
    session_.Rules = rules_;
  }
  Interlude(const Interlude&) = delete;

 private:
  Session& session_;
  struct Progress before_;
  std::vector<const Line*> rules_;
};

/// Where the story goes on instead, out of whatever it is doing.
struct Turn {
  size_t To;
  bool IsAnother = false;  // all progress is another one: a save's, or that of a beginning
};

}  // namespace Kas::Standin
