#pragma once

#include <limits>
#include <optional>

#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The answers of a choice, one below the other. All have room for the longest; those further up may be wider or stand
/// further to the right, as on a stair. The screen around it says when they are offered, can be given, and leave.
class AnswerStair : public Component {
 public:
  struct Answer {
    std::string Text;
    bool IsTaken = false;  // was given before
    bool operator==(const Answer&) const = default;
  };

  FIELD(Ref<PoolBehaviour>, Rows);  // makes them
  FIELD(std::string, Prefix, "choice:");
  FIELD(bool, CutsTexts, false);

  FIELD(float, Top, 0);     // where the first answer stands
  FIELD(float, Bottom, 0);  // where the last one does, if the stair grows upwards
  FIELD(bool, GrowsUp, false);
  FIELD(float, Gap, 0);       // between answers
  FIELD(float, Widening, 0);  // of an answer over the one below
  FIELD(float, Shift, 0);     // of an answer to the right of the one below

  FIELD(float, MinTextWidth, 0);
  FIELD(float, TextMargin, 0);
  FIELD(float, Margin, 0);     // what a button has beyond the room for its text
  FIELD(float, RowMargin, 0);  // what a row has beyond its button
  FIELD(float, Indent, 0);     // where texts begin; 0: as in the template
  FIELD(float, MinIndent, 0);  // leaves room for the ring of the narrowest
  FIELD(float, Edge, 0);       // where buttons end at the latest, from the screen's middle: else all stand further left
  FIELD(float, Limit, 0);      // the same for the last one, upwards or downwards: else all are smaller

  FIELD(Color, NewColor, White);
  FIELD(Color, TakenColor, White);
  FIELD(Color, PressedColor, White);

  float MaxWidth = std::numeric_limits<float>::infinity();  // of a button; longer texts get a second line, or are cut

  void Offer(const std::vector<Answer>& answers);  // they can only be read
  /// After so many seconds one can be given: nobody is to choose by skipping through the text.
  void Open(double wait);
  static constexpr double Slack = 0.07;  // on top of what the story's screens have as a setting
  void Close();
  void Clear();

  static constexpr int NoAnswer = -1;
  void Take(Object& button);  // which was tapped
  /// The number of the answer that was given since the last call, or NoAnswer. Nothing before the wait is over. The
  /// screen asks in each of the core's frames in which it would tell the answer.
  std::optional<int> TakeAnswer();
  /// Lights up the one that was given. A core may have chosen another one.
  void ShowAnswer();
  void ShowAnswer(int number);
  bool IsShowingAnswer() const;

  const std::vector<Ref<ChoiceButton>>& GetRows() const { return rows_; }
  bool IsYesNo() const;  // just two answers, and both say so

  void Created() override { place_ = GetRect().Position; }

 private:
  void AddRow(const Answer& answer);
  float GetScale() const;
  void Place(float widest);
  void KeepOnScreen(float scale);
  void SetInteractable(bool isInteractable);

  std::vector<Ref<ChoiceButton>> rows_;
  std::vector<Answer> answers_;
  size_t start_ = 0;  // which one keys and pad begin at
  double opensAt_ = 0;
  bool isOpen_ = false;
  int answer_ = NoAnswer;
  Ref<ChoiceButton> given_;
  Vector2 place_;  // as the template says
};

}  // namespace Kas
