#include "standin/Handbook.h"
#include "standin/Notebook.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// The story asks for something from the handbook: "present", with a piece for each row of the table of clues that is
/// an answer. There is no way on without the right one.
class Present : public MiniGame {
 public:
  Present(Menus& menus, const Line& line) : MiniGame(menus, line) {}

 private:
  float GetSeconds() const override { return 0; }

  /// Who began in the middle of the story has it, too.
  void Enter() override {
    for (auto* piece : GetPieces("right"))
      for (auto clue : GetSubjects(*piece)) session_.Progress.Values[std::string(clue)] = 1;
  }

  Answer Ask() override {
    Frame();  // developers win this, too
    if (!session_.HasScreens) return Find(AskInPicture());
    for (;;) {
      auto* clue = session_.IsKa1 ? Handbook(menus_).AskForClue() : Notebook(menus_).AskForClue();
      if (clue) return Find(clue->Arguments[0]);
      RepeatQuestion();
    }
  }

  /// Somebody asks it in the line before.
  void RepeatQuestion() {
    auto& line = session_.Script.Lines[session_.Progress.At - 1];
    if (line.Command == "say") Tell(line.Get(0), line);
    session_.Stage.CloseWindow();
  }

  std::string AskInPicture() {
    std::vector<std::string> clues;
    std::vector<Stage::Row> rows;
    for (auto& row : session_.Script.FindNamed("table", "clues")->Options) {
      auto& clue = row.Arguments[0];
      if (!session_.Progress.GetValue(clue)) continue;
      auto* text = session_.Script.FindRow("clues", clue + ".");
      clues.push_back(clue);
      rows.push_back(Menus::MakeRow(session_.In(row.Text), std::string(text ? session_.In(text->Text) : "")));
    }
    auto clue = clues[size_t(menus_.Ask(rows))];
    session_.Stage.CloseWindow();
    return clue;
  }

  void Show(Outcome) override {}
  void Leave() override {}
  void Draw(Canvas&, Pictures&) override {}
};

static const RegisterGame<Present> registered("present");

}  // namespace Kas::Standin
