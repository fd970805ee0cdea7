#include "ui/widgets/AnswerList.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/Util.h"
#include "engine/async/Time.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(AnswerList);

/// The focus starts at the first new answer, or returns to where it was before the player opened the menu.
void AnswerList::Offer(const std::vector<Answer>& answers) {
  Clear();
  for (auto& answer : answers) AddRow(answer);
  auto firstNew = std::find_if(answers.begin(), answers.end(), [](auto& answer) { return !answer.IsTaken; });
  if (answers != answers_) start_ = firstNew == answers.end() ? 0 : size_t(firstNew - answers.begin());
  answers_ = answers;
  float scale = GetScale(), totalShift = float(rows_.size()) * Shift;
  Place(Edge > 0 ? std::min(MaxWidth, 2 * Edge / scale - totalShift) : MaxWidth);
  KeepOnScreen(scale);
  for (auto& row : rows_) row->Flash();
}

void AnswerList::Clear() {
  Rows->DestroyAll();
  rows_.clear();
}

void AnswerList::AddRow(const Answer& answer) {
  auto row = Rows->Create().Get<ChoiceButton>();
  rows_.push_back(row);
  row->SetText(fmt::format("{}{}", Prefix, rows_.size()), answer.Text, !CutsTexts);
  row->SetTextColor(answer.IsTaken ? TakenColor : NewColor, PressedColor);
  row->SetTaken(answer.IsTaken);
  row->Disable();
}

/// Returns the scale for all answers: if there are many, they are smaller, so that all are still on the screen.
float AnswerList::GetScale() const {
  if (Limit == 0 || rows_.empty()) return 1;
  float rowHeight = rows_[0]->GetRect().GetFullSize().Y;
  float height = float(rows_.size() - 1) * (rowHeight + Gap) + rowHeight / 2;
  if (GrowsUp) return std::min(1.f, (Limit - templatePosition_.Y - Bottom) / height);
  float below = height - Top, available = GetRect().Position.Y - Limit;
  return below > available ? available / below : 1;
}

void AnswerList::Place(float widthLimit) {
  float textWidth = MinTextWidth;
  for (auto& row : rows_) textWidth = std::max(textWidth, row->Text->GetPreferredWidth() + TextMargin);
  bool fits = textWidth + Margin < widthLimit;
  auto count = float(rows_.size());
  float smallestIndent = Indent - (count - 1) * Widening;
  for (size_t i = 0; i < rows_.size(); ++i) {
    auto& row = rows_[i]->GetRect();
    auto& text = rows_[i]->Text->GetRect();
    float rowsAbove = float(i), rowsBelow = count - 1 - rowsAbove, height = row.GetFullSize().Y + Gap;
    row.Position = {row.Position.X + rowsBelow * Shift,
                    GrowsUp ? Bottom + rowsBelow * height : Top - rowsAbove * height};
    if (Indent > 0) text.SetLeft(Indent - rowsAbove * Widening + std::max(MinIndent - smallestIndent, 0.f));
    if (!fits && Indent > 0) text.Size.X = -Indent;
    rows_[i]->Text->Wraps = !fits && !CutsTexts;
    float width = (fits ? textWidth + Margin : widthLimit - count) + rowsBelow * Widening;
    row.SetFullWidth(width + RowMargin);
    rows_[i]->Button->GetRect().SetFullWidth(width);
  }
}

void AnswerList::KeepOnScreen(float scale) {
  GetRect().Scale = {scale, scale};
  if (Edge <= 0) return;
  auto list = Rows->GetObject().Get<Rect>()->GetParentRect();
  float rightEdge = 0;
  for (auto& row : rows_) {
    auto& button = row->Button->GetRect();
    rightEdge = std::max(rightEdge, list->ToLocal(button.GetWorldCenter()).X + button.GetFullSize().X / 2);
  }
  GetRect().Position = {std::min(templatePosition_.X, Edge - rightEdge * scale),
                        templatePosition_.Y + Bottom * (1 - scale)};
}

void AnswerList::SetInteractable(bool isInteractable) {
  for (auto& row : rows_) isInteractable ? row->Enable() : row->Disable();
}

// ---- giving an answer

void AnswerList::EnableAfter(double seconds) {
  enabledAt_ = Time::Game + seconds;
  hasEnabledRows_ = false;
  answer_ = NoAnswer;
  givenRow_ = None;
}

void AnswerList::Disable() {
  if (givenRow_) answers_.clear();  // when they are offered again, it's another question
  for (size_t i = 0; i < rows_.size(); ++i)
    if (EventSystem::GetSelected() == Ref<Object>(rows_[i]->Button->GetObject())) start_ = i;
  SetInteractable(false);
}

std::optional<int> AnswerList::TakeAnswer() {
  if (Time::Game < enabledAt_) return {};
  if (!std::exchange(hasEnabledRows_, true)) {
    SetInteractable(true);
    if (!rows_.empty()) EventSystem::OfferFocus(rows_[start_]->Button->GetObject());
  }
  return std::exchange(answer_, NoAnswer);
}

void AnswerList::SetAnswer(Object& button) {
  answer_ = Util::GetId(button);
  givenRow_ = button.GetInParent<ChoiceButton>();
}

void AnswerList::ShowAnswer() {
  if (!givenRow_) return;
  givenRow_->Enter();
  if (givenRow_->EnterAnimation) givenRow_->EnterAnimation->PlayAnimation();
}

void AnswerList::ShowAnswer(int number) {
  givenRow_ = number > 0 && size_t(number) <= rows_.size() ? rows_[size_t(number) - 1] : None;
  ShowAnswer();
}

bool AnswerList::IsShowingAnswer() const {
  return givenRow_ && givenRow_->EnterAnimation && givenRow_->EnterAnimation->IsPlayingAnimation();
}

bool AnswerList::IsYesNo() const {
  return rows_.size() == 2 && std::all_of(rows_.begin(), rows_.end(), [](auto& row) { return row->SaysYesOrNo(); });
}

}  // namespace Kas
