#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

enum class TitleChoice { Continue, Load, New };

/// What the player chooses from: answers, the story's menu, the title, and saves.
class Menus {
 public:
  explicit Menus(Session& session);
  Session& GetSession() const { return session_; }

  int Ask(const std::vector<Stage::Row>& rows);  // the answer's place
  /// The same for what the player has opened, and can close: -1.
  int AskOpened(const std::vector<Stage::Row>& rows);
  int AskTopic(const std::vector<Stage::Row>& rows);  // beside what is being said; -1: the player wants the menu

  void OpenMenu();
  void OpenLog();
  void OpenMap();
  void ShowHelp(const std::string& text);
  void ShowOptions();  // the second title's
  /// Shows the title until a new story begins. Leaves it for a saved place, if the player loads one.
  void ShowTitle();
  void LeaveTitle();
  void AutoSave();
  void Save();
  void Load();  // turns to the saved place, unless the player thinks better of it
  void Restore(const std::string& data);  // the same for a save that is known

 private:
  bool HasHandbook() const;
  enum class BookPage { Top, Log, Map };
  void OpenHandbook(BookPage page);
  int AskOnScreen(const std::vector<Stage::Row>& rows);
  int AskOnKa2Screen(int count);
  int AskInPicture(const std::vector<Stage::Row>& rows, Stage::RowKind kind, bool canClose);
  int FindSelected(size_t count) const;
  void AskAtTitle();

  Game::SaveData MakeRecord();
  std::vector<Stage::Row> GetRows(std::initializer_list<const char*> words) const;
  template <class M>
  M OpenPage(const std::string& url);

  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
