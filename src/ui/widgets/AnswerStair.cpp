#include "ui/widgets/AnswerStair.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/UiSpace.h"

namespace Kas {

REGISTER(AnswerStair);

void AnswerStair::Offer(const std::vector<Answer>& answers) {
  Clear();
  for (auto& answer : answers) AddRow(answer);
  scale_ = GetScale();
  float steps = float(rows_.size()) * Shift;
  Place(Edge > 0 ? std::min(MaxWidth, 2 * Edge / scale_ - steps) : MaxWidth);
  Measure();
  Apply();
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

/// Many answers are drawn smaller, so that the highest one is still on the screen.
float AnswerStair::GetScale() const {
  if (Ceiling <= 0 || rows_.empty()) return 1;
  float row = rows_[0]->GetRect().GetFullSize().Y;
  float height = float(rows_.size() - 1) * (row + Gap) + row / 2;
  return std::min(1.f, (Ceiling - place_.Y - Bottom) / height);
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

/// What is seen of the answers, as they stand to each other.
void AnswerStair::Measure() {
  constexpr float far = 1e6f;
  auto stair = Rows->GetObject().Get<Rect>()->GetParentRect();
  left_ = bottom_ = far, right_ = end_ = -far;
  for (auto& row : rows_) {
    auto& button = row->Button->GetRect();
    auto face = row->Button->GetObject().FindPart("Face");
    auto& seen = face ? *face->Get<Rect>() : button;
    auto size = seen.GetFullSize(), middle = stair->ToLocal(seen.GetWorldCenter());
    left_ = std::min(left_, middle.X - size.X / 2), right_ = std::max(right_, middle.X + size.X / 2);
    bottom_ = std::min(bottom_, middle.Y - size.Y / 2);
    end_ = std::max(end_, stair->ToLocal(button.GetWorldCenter()).X + button.GetFullSize().X / 2);
  }
}

/// In each frame: the screen may be turned while they are open.
void AnswerStair::Apply() {
  if (rows_.empty() || (Edge <= 0 && RiseUpright <= 0)) return;
  auto& rect = GetRect();
  if (RiseUpright > 0 && UiSpace::IsUprightPhone()) {
    constexpr float edge = UiSpace::Width / 2 - 48;
    float scale = std::clamp(2 * edge / (right_ - left_), 1.f, UiSpace::GetGainOfTurning());
    float floor = RiseUpright - UiSpace::GetScreenSize().Y / 2 - rect.GetParentRect()->GetWorldPosition().Y;
    rect.Scale = {scale, scale};
    rect.Position = {edge - right_ * scale, floor - bottom_ * scale};
    return;
  }
  rect.Scale = {scale_, scale_};
  rect.Position = {place_.X, place_.Y + Bottom * (1 - scale_)};
  if (Edge > 0) rect.Position.X = std::min(place_.X, Edge - end_ * scale_);
}

void AnswerStair::SetInteractable(bool isInteractable) {
  for (auto& row : rows_) isInteractable ? row->Enable() : row->Disable();
}

bool AnswerStair::IsYesNo() const {
  return rows_.size() == 2 && std::all_of(rows_.begin(), rows_.end(), [](auto& row) { return row->SaysYesOrNo(); });
}

}  // namespace Kas
