#include "screens/parts/Ka2Dialog.h"

#include <algorithm>
#include <charconv>

#include "engine/Text.h"
#include "engine/ui/EventSystem.h"
#include "render/FontManager.h"

namespace Kas {

REGISTER(Ka2Dialog);

// ---- opening and closing

void Ka2Dialog::Activate() {
  isClosing_ = false;
  if (IsShown()) SeqOkWin->Play("SystemDialogIn");
  else GetObject().SetActive(true);  // this also plays the clip
}

void Ka2Dialog::Activate(const std::string& text, bool isCenter, bool isMiddle) {
  Text->Text = Parse(text);
  Text->OutlineWidth = Text->Text == text ? 0 : FontManager::PaperOutlineWidth;
  Text->Align = isCenter ? TextAlign::Center : TextAlign::Left;
  Text->VerticalAlign = isCenter || isMiddle ? VerticalAlign::Middle : VerticalAlign::Top;
  Activate();
}

void Ka2Dialog::DeActivate() {
  if (!IsShown() || std::exchange(isClosing_, true)) return;
  if (!GetObject().IsActiveInScene()) return CloseAtOnce();
  SeqOkWin->Play("SystemDialogOut", [self = Ref(*this)] {
    if (self && self->isClosing_) self->CloseAtOnce();  // unless it was opened again
  });
}

void Ka2Dialog::EnableAnswers() {
  if (SafeAnswer) EventSystem::Highlight(SafeAnswer);
}

// ---- colours

/// Returns an empty string for unknown codes, and for 30 and 35, whose colours would make the words invisible.
static std::string_view FindColor(std::string_view code) {
  static constexpr struct {
    int Code;
    std::string_view Color;
  } colors[] = {{31, "#ffffffff"}, {32, "#ffffffff"}, {33, "#ff8080ff"},
                {34, "#80d4ffff"}, {36, "#ffffffff"}, {37, "#ffffffff"}};
  int number = 0;
  std::from_chars(code.data(), code.data() + code.size(), number);
  for (auto& color : colors)
    if (color.Code == number) return color.Color;
  return "";
}

std::string Ka2Dialog::Parse(std::string text) {
  constexpr std::string_view head = "<CLT ";
  for (size_t at = 0; (at = text.find(head, at)) != text.npos; at += head.size()) {
    size_t end = std::min(text.find_first_not_of("0123456789", at + head.size()), text.size() - 1);
    if (text[end] != '>') continue;
    std::string opening = text.substr(at, end + 1 - at);
    std::string color(FindColor(std::string_view(opening).substr(head.size())));
    ReplaceAll(text, opening, color.empty() ? "" : "<color=" + color + ">");
    ReplaceAll(text, "<CLT>", color.empty() ? "" : "</color>");
    break;
  }
  return text;
}

}  // namespace Kas
