#pragma once

#include "standin/HeldButton.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// What the player chooses from: answers, the story's menu, and the title.
class Menus {
 public:
  explicit Menus(Session& session);
  Session& GetSession() const { return session_; }

  int Ask(const std::vector<RowList::Row>& rows, int at = 0);  // the answer's place
  /// The same for what the player has opened, and can close: -1.
  int AskOpened(const std::vector<RowList::Row>& rows);
  /// Something on a list, and what happens when the player opens it: true closes the list. Others are only to be read.
  struct Entry {
    RowList::Row Row;
    std::function<bool()> Open = {};
  };
  using Entries = std::vector<Entry>;
  static RowList::Row MakeRow(std::string_view text, std::string detail = "") {
    return {.Text = ToUtf16(text), .Detail = std::move(detail)};
  }
  std::vector<RowList::Row> GetRows(const std::vector<std::string_view>& words) const;  // of the menus
  /// Where the front end shows no screens: a list from which the player opens one thing after the other. It's made anew
  /// each time, and begins at one of its rows. What was in the window returns to it. Some have a way to
  /// the menu, and none back.
  void Browse(const std::function<Entries()>& list, int at = 0, bool canClose = true);
  int AskAtTitle(const std::vector<RowList::Row>& rows, int at) {
    return AskInPicture(rows, RowList::Kind::Title, Way::None, at);
  }
  int AskTopic(const std::vector<RowList::Row>& rows);  // beside what is being said; -1: the player wants the menu

  /// Until the player reads on from what stands in the window, and has opened whatever lies beside it. What was read
  /// before can be skipped.
  void WaitForReader(std::string_view text, bool wasRead = true);
  /// Beside a text; asked in each frame.
  bool WantsMenu();
  void OpenMenu();
  bool HasHandbook() const;  // otherwise the menu is a list of answers
  /// Beside a machine, where the front end has one in the memories, too.
  void OpenMachinesMenu();
  /// Whether the player looks at the picture alone, also in the frame that ends it. Whoever waits beside a text asks.
  bool IsTextHidden();
  void OpenLog();
  void OpenMap();
  std::vector<const Line*> GetRuleRows() const;  // of what is running; none where the story tells none
  std::string GetRules() const;
  void ShowRules(bool isAsked = true);  // or they come by themselves
  // Where the front end shows no screens
  void Tell(const std::string& text);  // until the player has read it
  /// False as well when there is too little.
  bool WantsToPay(std::string_view what, std::string_view question, int price);
  /// It still has pages of its own, which it closes by itself.
  void OpenSettings() { OpenOwnPage("SettingsPage"); }
  void AskToQuit() { OpenOwnPage("QuitPage"); }

  /// Begins at "No". With screens, it is the first title's question.
  bool Confirm(const std::string& text);
  void ShowOptions(float moving = 0.4f);  // the second title's
  /// Shows the title until a new story begins. Leaves it for a saved place, if the player loads one.
  void ShowTitle();
  void LeaveTitle();

 private:
  enum class BookPage { Top, Log, Map };
  void OpenHandbook(BookPage page);
  void OpenPlainBook(BookPage page);
  void OpenOwnPage(const std::string& url);
  int AskOnScreen(const std::vector<RowList::Row>& rows, bool canClose = false);
  enum class Way { None, Back, Menu };  // out of a list, without an answer
  int AskOnKa2Screen(int count, Way out);
  void NextOfQuestion();
  void SetAnswers(const std::vector<RowList::Row>& rows);
  int AskInPicture(const std::vector<RowList::Row>& rows, RowList::Kind kind, Way out, int at = 0);
  int ChooseRow(const std::vector<RowList::Row>& rows, RowList::Kind kind, Way out, int at = 0);
  bool WantsOut(Way out) const;
  int FindSelected(size_t count) const;
  std::string_view GetSpaceBehind(std::string_view sentence) const;

  Session& session_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  HeldButton lowerButton_{Game::KaCtrl::CtrlCross};  // other ways back are for what lies above the story
};

}  // namespace Kas::Standin
