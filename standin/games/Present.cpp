#include <algorithm>

#include "standin/Handbook.h"
#include "standin/Notebook.h"
#include "standin/games/MiniGame.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

/// The story asks for something from the handbook: "present", with a piece for each row of the table of clues that is
/// an answer. There is no way on without the right one.
class Present : public MiniGame {
 public:
  Present(Menus& menus, const Line& line) : MiniGame(menus, line) {
    CheckSubjects("clues");
    bool hasAnswer = std::any_of(line.Options.begin(), line.Options.end(), [](auto& piece) {
      return piece.Arguments[0] == "right" && !GetSubjects(piece).empty();
    });
    if (!hasAnswer) line.Refuse("nothing answers it");
  }

 private:
  float GetSeconds() const override { return 0; }

  /// Who began in the middle of the story has it, too.
  void Enter() override {
    for (auto* piece : GetPieces("right"))
      for (auto clue : GetSubjects(*piece)) session_.Progress.Values[std::string(clue)] = 1;
  }

  Answer Ask() override {
    Frame();  // developers win this, too
    for (;;) {
      ShowWhoAsks();
      if (auto* clue = AskForClue()) return Find(clue->Arguments[0]);
      RepeatQuestion();
    }
  }

  /// Whoever comes back to it, after the question or a wrong answer, is where they were; in a plain list, one further.
  const Line* AskForClue() {
    auto* line = FindQuestion();
    auto question = line ? session_.In(line->Text) : "";
    auto clues = session_.Script.GetRows("clues");
    auto ticket = size_t(Get(Key::Ticket));  // from 1
    auto* looked = ticket > 0 && ticket <= clues.size() ? clues[ticket - 1] : nullptr;
    auto* clue = !session_.HasScreens ? PlainBook(menus_).AskForClue(question, looked)
                 : session_.IsKa1     ? Handbook(menus_).AskForClue(question)
                                      : Notebook(menus_).AskForClue(looked);
    Set(Key::Ticket, looked ? int(session_.Script.GetNumber("clues", *looked)) + 1 : 0);
    return clue;
  }

  /// Somebody asks it in the line before.
  const Line* FindQuestion() const {
    size_t at = session_.Progress.At;
    return at > 0 && session_.Script.Lines[at - 1].Command == "say" ? &session_.Script.Lines[at - 1] : nullptr;
  }

  /// Whoever was shown with the question stands there again after a wrong answer.
  void ShowWhoAsks() {
    auto& before = session_.Script.Lines[std::max<size_t>(session_.Progress.At, 2) - 2];
    if (FindQuestion() && before.Command == "show") session_.Stage.SetPerson(std::string(before.Get(0)));
  }

  void RepeatQuestion() {
    if (auto* line = FindQuestion()) Tell(line->Get(0), *line);
    session_.Stage.Window.Close();
  }

  void Show(Outcome) override {}
  void Leave() override {}
  void Draw(Canvas&, Pictures&) override {}
};

static const RegisterGame<Present> registered("present");

}  // namespace Kas::Standin
