#include "engine/ui/InputField.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Unicode.h"
#include "engine/platform/Input.h"
#include "engine/platform/Window.h"

namespace Kas {

REGISTER(InputField);

size_t InputField::GetNext(size_t position) const {
  if (position < Text.size()) ++position;
  while (position < Text.size() && IsContinuationByte(Text[position])) ++position;
  return position;
}
size_t InputField::GetPrevious(size_t position) const {
  if (position > 0) --position;
  while (position > 0 && IsContinuationByte(Text[position])) --position;
  return position;
}

void InputField::Set(std::string_view text) {
  if (Text == text) return;
  Text = text;
  caret_ = Text.size();
  Changed.Fire(*this);
}

void InputField::Insert(std::string_view letters) {
  std::string kept;
  int length = CountCharacters(Text);
  for (size_t i = 0; i < letters.size(); ++i) {
    if (uint8_t(letters[i]) < ' ') continue;
    if (!IsContinuationByte(letters[i]) && MaxLength > 0 && length++ >= MaxLength) break;
    kept += letters[i];
  }
  if (kept.empty()) return;
  Text.insert(caret_, kept);
  caret_ += kept.size();
  Changed.Fire(*this);
}

void InputField::Erase(size_t from, size_t to) {
  if (from == to) return;
  Text.erase(from, to - from);
  caret_ = from;
  Changed.Fire(*this);
}

// ---- typing

void InputField::StartTyping() {
  if (isTyping_ || !IsInteractable() || !GetObject().IsActiveInScene()) return;
  Select();
  isTyping_ = true;
  typing = *this;
  Window::SetTextInput(true);
  caret_ = Text.size();
  caretMovedAt_ = Time::Unscaled;
}

void InputField::StopTyping() {
  if (std::exchange(isTyping_, false)) Window::SetTextInput(false);
}

void InputField::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) StartTyping();
}
void InputField::OnSubmit(SelectedEvent&) { StartTyping(); }
void InputField::OnDeselect() {
  Selectable::OnDeselect();
  StopTyping();
}
void InputField::Disabled() {
  StopTyping();
  Selectable::Disabled();
}

/// While the player types, keys have no other effect.
void InputField::OnUpdateSelected(SelectedEvent& event) {
  if (!isTyping_) return;
  event.IsUsed = true;
  auto& input = Input::Now();
  auto isTyped = [&](Key key) { return input.KeysTyped[size_t(key)]; };
  caret_ = std::min(caret_, Text.size());
  auto before = caret_;
  if (!input.TypedText.empty()) Insert(input.TypedText);
  if (isTyped(Key::Backspace)) Erase(GetPrevious(caret_), caret_);
  if (isTyped(Key::Delete)) Erase(caret_, GetNext(caret_));
  if (isTyped(Key::Left)) caret_ = GetPrevious(caret_);
  if (isTyped(Key::Right)) caret_ = GetNext(caret_);
  if (isTyped(Key::Home)) caret_ = 0;
  if (isTyped(Key::End)) caret_ = Text.size();
  if (caret_ != before) caretMovedAt_ = Time::Unscaled;
  if (input.IsPressed(Key::Escape)) StopTyping();
  if (!input.IsPressed(Key::Enter)) return;
  StopTyping();
  Entered.Fire(*this);
}

void InputField::LateUpdate() {
  if (Label->Text != Text) Label->Text = Text;
  if (Hint) Hint->SetActive(Text.empty() && !isTyping_);
  if (!Caret) return;
  bool isLit = std::fmod(Time::Unscaled - caretMovedAt_, 1.0) < 0.5;
  Caret->GetObject().SetActive(isTyping_ && isLit);
  if (isTyping_) Caret->Position.X = Label->GetWidth(std::string_view(Text).substr(0, caret_));
}

}  // namespace Kas
