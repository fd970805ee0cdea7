#pragma once

#include <limits>
#include <optional>

#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The answers of a choice, one below the other. All are wide enough for the longest text; those further up may be
/// wider or stand further to the right. The screen that uses it decides when answers are offered, when one
/// can be given, and when they leave.
class AnswerList : public Component {
 public:
  struct Answer {
    std::string Text;
    bool IsTaken = false;  // the player has given it before
    bool operator==(const Answer&) const = default;
  };

  FIELD(Ref<PoolBehaviour>, Rows);  // makes the rows
  FIELD(std::string, Prefix, "choice:");
  FIELD(bool, CutsTexts, false);

  FIELD(float, Top, 0);     // where the first answer stands
  FIELD(float, Bottom, 0);  // where the last answer stands, if the list grows upwards
  FIELD(bool, GrowsUp, false);
  FIELD(float, Gap, 0);       // between answers
  FIELD(float, Widening, 0);  // how much wider each answer is than the one below
  FIELD(float, Shift, 0);     // how much further to the right each answer stands than the one below

  FIELD(float, MinTextWidth, 0);
  FIELD(float, TextMargin, 0);
  FIELD(float, Margin, 0);     // width of a button beyond the room for its text
  FIELD(float, RowMargin, 0);  // width of a row beyond its button
  FIELD(float, Indent, 0);     // where texts begin; 0: as in the template
  FIELD(float, MinIndent, 0);  // the least indent of the narrowest answer, which leaves room for its ring
  FIELD(float, Edge, 0);       // how far right of the screen's middle buttons may reach; if necessary, all move left
  FIELD(float, Limit, 0);      // how far up or down the answers may reach; if necessary, all are drawn smaller

  FIELD(Color, NewColor, White);
  FIELD(Color, TakenColor, White);
  FIELD(Color, PressedColor, White);

  float MaxWidth = std::numeric_limits<float>::infinity();  // of a button; longer texts get a second line, or are cut

  void Offer(const std::vector<Answer>& answers);  // shows them, but none can be given yet
  /// Lets the player give an answer after this time, so that nobody chooses one by skipping through the text.
  void EnableAfter(double seconds);
  static constexpr double ExtraSeconds = 0.07;  // the story's screens add this to the wait from their settings
  void Disable();
  void Clear();

  static constexpr int NoAnswer = -1;
  void SetAnswer(Object& button);  // the button that was tapped
  /// Returns the number of the answer that was given since the last call, or NoAnswer. Returns nothing before the wait
  /// is over. The screen calls this in each core frame in which it could pass an answer on to the core.
  std::optional<int> TakeAnswer();
  /// Highlights the answer that the player has given or, if the core has chosen, the answer with this number.
  void ShowAnswer();
  void ShowAnswer(int number);
  bool IsShowingAnswer() const;

  const std::vector<Ref<ChoiceButton>>& GetRows() const { return rows_; }
  bool IsYesNo() const;  // whether there are just two answers, and both say yes or no

  void Created() override { templatePosition_ = GetRect().Position; }

 private:
  void AddRow(const Answer& answer);
  float GetScale() const;
  void Place(float widthLimit);
  void KeepOnScreen(float scale);
  void SetInteractable(bool isInteractable);

  std::vector<Ref<ChoiceButton>> rows_;
  std::vector<Answer> answers_;
  size_t start_ = 0;      // index of the answer at which the focus starts
  double enabledAt_ = 0;  // in game time
  bool hasEnabledRows_ = false;
  int answer_ = NoAnswer;
  Ref<ChoiceButton> givenRow_;
  Vector2 templatePosition_;
};

}  // namespace Kas
