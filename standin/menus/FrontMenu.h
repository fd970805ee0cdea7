#pragma once

#include <memory>

#include "standin/Menus.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// What the player finds before a story: the title, the main menu behind it, galleries, options, languages. Each title
/// has screens of its own for them.
class FrontMenu {
 public:
  static std::unique_ptr<FrontMenu> Create(Menus& menus);
  virtual ~FrontMenu() = default;

  /// Until a new story begins. Saves and chapters that the player turns to leave by a Turn.
  void Run();

  /// What the story opens by itself, too: "open drum" somewhere in it.
  bool HasPage(std::string_view page) const { return FindPage(page); }
  void PlayPage(std::string_view page);
  [[noreturn]] void PlayScene(std::string_view page);  // the whole scene around it, as a story

 protected:
  enum class Choice { New, Continue, Memories, Settings, Languages };

  explicit FrontMenu(Menus& menus);
  virtual Choice AskAtTitle() = 0;
  virtual Choice ShowMain() = 0;  // the menu behind "Memories", until it leads to a story, or back to the title
  virtual void ShowOptions() = 0;
  virtual void ShowLanguages() = 0;
  virtual bool Ask(std::string_view word) = 0;  // a question of the menus' words

  /// Nobody loses their place by mistake.
  bool MayLosePlace(std::string_view question) { return session_.Kept.GetNewestSave().empty() || Ask(question); }
  bool MayBegin() { return DoesStoryAsk() || MayLosePlace("begin-anew"); }
  /// After an ending some stories offer more than the evening, which leaves the place alone. They ask where it would be
  /// lost.
  bool DoesStoryAsk() const { return session_.Script.AsksIfBegun && belongings_.HasSeenEnding(); }
  bool CanContinue() const { return belongings_.CanContinue(); }
  void StartChapter(int chapter, int row);
  const Line* FindPage(std::string_view page) const;
  Menus& menus_;
  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  Belongings belongings_;
};

}  // namespace Kas::Standin
