#pragma once

#include <memory>

#include "standin/Menus.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// The menus before a story: the title, the main menu behind it, galleries, options and languages. Each title has its
/// own screens for them.
class FrontMenu {
 public:
  static std::unique_ptr<FrontMenu> Create(Menus& menus);
  virtual ~FrontMenu() = default;

  /// Runs until a new story begins. Throws a Jump if the player loads a save or a chapter.
  void Run();

  /// Whether the story has a line such as `open drum`: then the menu can offer this page, too.
  bool HasPage(std::string_view page) const { return FindPage(page); }
  void PlayPage(std::string_view page);
  [[noreturn]] void PlayScene(std::string_view page);  // plays the whole scene that contains the page

 protected:
  enum class Choice { New, Continue, Memories, Settings, Languages };

  explicit FrontMenu(Menus& menus);
  virtual Choice AskAtTitle() = 0;
  virtual Choice ShowMain() = 0;  // the menu behind "Memories"; returns that to go back to the title
  virtual void ShowOptions() = 0;
  virtual void ShowLanguages() = 0;
  virtual bool Ask(std::string_view word) = 0;  // asks a question, which is one of the menus' words

  /// Asks whether the player accepts losing their place in the story. Returns true at once if they have none.
  bool ConfirmLosingPlace(std::string_view question) {
    return session_.Profile.GetNewestSave().empty() || Ask(question);
  }
  bool ConfirmNewStory() { return DoesStoryAsk() || ConfirmLosingPlace("begin-anew"); }
  /// After an ending, some stories ask what to play. Not every answer costs the player their place, so the story warns
  /// them itself.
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
