#pragma once

#include "standin/HeldButton.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// The player's choices: answers, the story's menu, and the title's menu.
class Menus {
 public:
  explicit Menus(Session& session);
  Session& GetSession() const { return session_; }

  int Ask(const std::vector<RowList::Row>& rows, int at = 0);  // returns the row's index
  /// The same for a list that the player can close again. Returns -1 if they do.
  int AskClosable(const std::vector<RowList::Row>& rows);
  /// A row, and the function that is called when the player opens it; if that returns true, the list closes. A row
  /// without a function can only be read.
  struct Entry {
    RowList::Row Row;
    std::function<bool()> Open = {};
  };
  using Entries = std::vector<Entry>;
  static RowList::Row MakeRow(std::string_view text, std::string detail = "") {
    return {.Text = ToUtf16(text), .Detail = std::move(detail)};
  }
  std::vector<RowList::Row> GetRows(const std::vector<std::string_view>& words) const;  // a row for each menu word
  /// Shows a list that the core draws, from which the player opens one entry after the other. `list` is called again
  /// after each of them. The list begins at row `at`. If the player can't close it, they can open the menu instead.
  /// Afterwards, the window shows its former text again.
  void Browse(const std::function<Entries()>& list, int at = 0, bool canClose = true);
  int AskAtTitle(const std::vector<RowList::Row>& rows, int at) {
    return AskInDrawnList(rows, RowList::Kind::Title, Exit::None, at);
  }
  int AskTopic(const std::vector<RowList::Row>& rows);  // while a text is shown; -1: the player wants the menu

  /// Waits until the player continues after the text in the window. Meanwhile, they can open the menu and the log, and
  /// skip text that they have read before.
  void WaitForReader(std::string_view text, bool wasRead = true);
  /// Whether the player has just asked for the menu while a text is shown. Call it in each frame, as it also measures
  /// how long a button is held.
  bool WantsMenu();
  void OpenMenu();
  bool HasHandbook() const;  // otherwise the menu is a list of answers
  /// Opens the menu at the drum or the vending machine. These can also run from the title's memories, where OpenMenu
  /// would end them; with the front end's screens, this opens the handbook instead.
  void OpenMachinesMenu();
  /// Hides the text or shows it again when the player presses the buttons for that. Returns whether it is hidden, or
  /// was until this frame. Call it in each frame while a text waits.
  bool IsTextHidden();
  void OpenLog();
  void OpenMap();
  std::vector<const Line*> GetRuleRows() const;  // the help for the running game, or for reading; may be empty
  std::string GetRules() const;
  void ShowRules(bool isAsked = true);  // false: they open by themselves
  // For players with a controller, for whom the front end shows no screens
  void ShowText(const std::string& text);  // shows a text until the player has read it
  /// Asks whether to buy something. Returns false if the player doesn't want to, or can't pay for it.
  bool ConfirmPurchase(std::string_view name, std::string_view question, int price);
  /// The front end still shows these two pages itself, and closes them.
  void OpenSettings() { OpenOwnPage("SettingsPage"); }
  void AskToQuit() { OpenOwnPage("QuitPage"); }

  /// Asks yes or no, beginning at "No". True means "Yes". With screens, only title 1 has this dialog.
  bool Confirm(const std::string& text);
  void ShowOptions(float transitionSeconds = 0.4f);  // title 2's
  /// Shows the title until a new story begins. Throws a Jump if the player loads a save.
  void ShowTitle();
  void LeaveTitle();

 private:
  enum class BookPage { Top, Log, Map };
  void OpenHandbook(BookPage page);
  void OpenPlainBook(BookPage page);
  void OpenOwnPage(const std::string& url);
  int AskOnScreen(const std::vector<RowList::Row>& rows, bool canClose = false);
  enum class Exit { None, Back, Menu };  // how the player can leave a list without an answer
  int AskOnKa2Screen(int count, Exit exit);
  void RunQuestionFrame();
  void SetAnswers(const std::vector<RowList::Row>& rows);
  int AskInDrawnList(const std::vector<RowList::Row>& rows, RowList::Kind kind, Exit exit, int at = 0);
  int ChooseRow(const std::vector<RowList::Row>& rows, RowList::Kind kind, Exit exit, int at = 0);
  bool WantsExit(Exit exit) const;
  int FindSelected(size_t count) const;
  std::string_view GetSpaceAfter(std::string_view sentence) const;

  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  HeldButton lowerButton_{Game::KaCtrl::CtrlCross};  // the only back button that counts while text is read
};

}  // namespace Kas::Standin
