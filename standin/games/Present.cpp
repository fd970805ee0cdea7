#include <algorithm>

#include "standin/Handbook.h"
#include "standin/Notebook.h"
#include "standin/games/MiniGame.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

/// The story asks for something from the handbook: `present`, with a piece for each row of the table of clues that is
/// an answer. There is no way on without the right one.
class Present : public MiniGame {
 public:
  Present(Menus& menus, const Line& line) : MiniGame(menus, line) {
    CheckSubjects("clues");
    bool hasAnswer = std::any_of(line.Options.begin(), line.Options.end(), [](auto& piece) {
      return piece.Arguments[0] == "right" && !GetSubjects(piece).empty();
    });
    if (!hasAnswer) line.Fail("no clue answers it");
  }

 private:
  float GetSeconds() const override { return 0; }

  /// Gives the right clues to a player who began in the middle of the story.
  void Enter() override {
    for (auto* piece : GetPieces("right"))
      for (auto clue : GetSubjects(*piece)) session_.Progress.Values[std::string(clue)] = 1;
  }

  Answer Ask() override {
    RunFrame();  // so that developers can win this, too
    for (;;) {
      ShowAskingPerson();
      if (auto* clue = AskForClue()) return Find(clue->Arguments[0]);
      RepeatQuestion();
    }
  }

  /// After the question or a wrong answer, title 2's page begins where the player was, and a plain list one further.
  /// Title 1's page always begins with the question.
  const Line* AskForClue() {
    auto* line = FindQuestion();
    auto question = line ? session_.Localize(line->Text) : "";
    auto clues = session_.Script.GetRows("clues");
    auto ticket = size_t(Get(Key::Ticket));  // from 1
    auto* lastShown = ticket > 0 && ticket <= clues.size() ? clues[ticket - 1] : nullptr;
    auto* clue = !session_.HasScreens ? PlainBook(menus_).AskForClue(question, lastShown)
                 : session_.IsKa1     ? Handbook(menus_).AskForClue(question)
                                      : Notebook(menus_).AskForClue(lastShown);
    Set(Key::Ticket, lastShown ? int(session_.Script.GetRowIndex("clues", *lastShown)) + 1 : 0);
    return clue;
  }

  /// The question is the `say` right before this line.
  const Line* FindQuestion() const {
    size_t at = session_.Progress.CurrentLine;
    return at > 0 && session_.Script.Lines[at - 1].Command == "say" ? &session_.Script.Lines[at - 1] : nullptr;
  }

  /// Shows the person who asks, also after a wrong answer.
  void ShowAskingPerson() {
    auto& before = session_.Script.Lines[std::max<size_t>(session_.Progress.CurrentLine, 2) - 2];
    if (FindQuestion() && before.Command == "show") session_.Stage.SetPerson(std::string(before.Get(0)));
  }

  void RepeatQuestion() {
    if (auto* line = FindQuestion()) ShowText(line->Get(0), *line);
    session_.Stage.Window.Close();
  }

  void Show(Outcome) override {}
  void Leave() override {}
  void Draw(Canvas&, Pictures&) override {}
};

static const RegisterGame<Present> registered("present");

}  // namespace Kas::Standin
