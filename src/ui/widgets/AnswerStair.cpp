#include "ui/widgets/AnswerStair.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/Util.h"
#include "engine/async/Time.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(AnswerStair);

/// Keys and pad begin at the first new one, or go on where they were before the player opened the menu.
void AnswerStair::Offer(const std::vector<Answer>& answers) {
  Clear();
  for (auto& answer : answers) AddRow(answer);
  auto firstNew = std::find_if(answers.begin(), answers.end(), [](auto& answer) { return !answer.IsTaken; });
  if (answers != answers_) start_ = firstNew == answers.end() ? 0 : size_t(firstNew - answers.begin());
  answers_ = answers;
  float scale = GetScale(), steps = float(rows_.size()) * Shift;
  Place(Edge > 0 ? std::min(MaxWidth, 2 * Edge / scale - steps) : MaxWidth);
  KeepOnScreen(scale);
  for (auto& row : rows_) row->Flash();
}

void AnswerStair::Clear() {
  Rows->DestroyAll();
  rows_.clear();
}

void AnswerStair::AddRow(const Answer& answer) {
  auto row = Rows->Create().Get<ChoiceButton>();
  rows_.push_back(row);
  row->SetText(fmt::format("{}{}", Prefix, rows_.size()), answer.Text, !CutsTexts);
  row->SetTextColor(answer.IsTaken ? TakenColor : NewColor, PressedColor);
  row->SetTaken(answer.IsTaken);
  row->Disable();
}

/// Many answers are drawn smaller, so that the last one is still on the screen.
float AnswerStair::GetScale() const {
  if (Limit == 0 || rows_.empty()) return 1;
  float row = rows_[0]->GetRect().GetFullSize().Y;
  float height = float(rows_.size() - 1) * (row + Gap) + row / 2;
  if (GrowsUp) return std::min(1.f, (Limit - place_.Y - Bottom) / height);
  float below = height - Top, room = GetRect().Position.Y - Limit;
  return below > room ? room / below : 1;
}

void AnswerStair::Place(float widest) {
  float textWidth = MinTextWidth;
  for (auto& row : rows_) textWidth = std::max(textWidth, row->Text->GetPreferredWidth() + TextMargin);
  bool fits = textWidth + Margin < widest;
  auto count = float(rows_.size());
  float narrowest = Indent - (count - 1) * Widening;
  for (size_t i = 0; i < rows_.size(); ++i) {
    auto& row = rows_[i]->GetRect();
    auto& text = rows_[i]->Text->GetRect();
    float above = float(i), below = count - 1 - above, height = row.GetFullSize().Y + Gap;
    row.Position = {row.Position.X + below * Shift, GrowsUp ? Bottom + below * height : Top - above * height};
    if (Indent > 0) text.SetLeft(Indent - above * Widening + std::max(MinIndent - narrowest, 0.f));
    if (!fits && Indent > 0) text.Size.X = -Indent;
    rows_[i]->Text->Wraps = !fits && !CutsTexts;
    float width = (fits ? textWidth + Margin : widest - count) + below * Widening;
    row.SetFullWidth(width + RowMargin);
    rows_[i]->Button->GetRect().SetFullWidth(width);
  }
}

void AnswerStair::KeepOnScreen(float scale) {
  GetRect().Scale = {scale, scale};
  if (Edge <= 0) return;
  auto stair = Rows->GetObject().Get<Rect>()->GetParentRect();
  float end = 0;
  for (auto& row : rows_) {
    auto& button = row->Button->GetRect();
    end = std::max(end, stair->ToLocal(button.GetWorldCenter()).X + button.GetFullSize().X / 2);
  }
  GetRect().Position = {std::min(place_.X, Edge - end * scale), place_.Y + Bottom * (1 - scale)};
}

void AnswerStair::SetInteractable(bool isInteractable) {
  for (auto& row : rows_) isInteractable ? row->Enable() : row->Disable();
}

// ---- one of them is given

void AnswerStair::Open(double wait) {
  opensAt_ = Time::Game + wait;
  isOpen_ = false;
  answer_ = NoAnswer;
  given_ = None;
}

void AnswerStair::Close() {
  if (given_) answers_.clear();  // when they are offered again, it's another question
  for (size_t i = 0; i < rows_.size(); ++i)
    if (EventSystem::GetSelected() == Ref<Object>(rows_[i]->Button->GetObject())) start_ = i;
  SetInteractable(false);
}

std::optional<int> AnswerStair::TakeAnswer() {
  if (Time::Game < opensAt_) return {};
  if (!std::exchange(isOpen_, true)) {
    SetInteractable(true);
    if (!rows_.empty()) EventSystem::BeginAt(rows_[start_]->Button->GetObject());
  }
  return std::exchange(answer_, NoAnswer);
}

void AnswerStair::Take(Object& button) {
  answer_ = Util::GetId(button);
  given_ = button.GetAbove<ChoiceButton>();
}

void AnswerStair::ShowAnswer() {
  if (!given_) return;
  given_->Enter();
  if (given_->EnterAnimation) given_->EnterAnimation->PlayAnimation();
}

void AnswerStair::ShowAnswer(int number) {
  given_ = number > 0 && size_t(number) <= rows_.size() ? rows_[size_t(number) - 1] : None;
  ShowAnswer();
}

bool AnswerStair::IsShowingAnswer() const {
  return given_ && given_->EnterAnimation && given_->EnterAnimation->IsPlayingAnimation();
}

bool AnswerStair::IsYesNo() const {
  return rows_.size() == 2 && std::all_of(rows_.begin(), rows_.end(), [](auto& row) { return row->SaysYesOrNo(); });
}

}  // namespace Kas
