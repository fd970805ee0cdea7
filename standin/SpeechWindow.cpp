#include "standin/SpeechWindow.h"

#include <algorithm>
#include <cmath>

#include "engine/Text.h"

namespace Kas::Standin {

Piece Piece::Read(const Line& line, size_t first) {
  return {std::string(line.Get(first)), std::string(line.Get(first + 3)), line.GetNumber(first + 1, 0),
          line.GetNumber(first + 2, 0)};
}

bool SpeechWindow::Configure(const Line& line) {
  auto& word = line.Command;
  auto number = [&](size_t index) { return line.GetNumber(index, 0); };
  if (word == "window") window_ = Piece::Read(line);
  else if (word == "label") label_ = Piece::Read(line);
  else if (word == "next") nextMark_ = Piece::Read(line), secondMarkDistance_ = number(4);
  else if (word == "shade") shade_ = Rgb::Read(line, 0);
  else if (word == "text") text_ = {number(0), number(1), number(2), number(3), number(4), Rgb::Read(line, 5)};
  else if (word == "name") name_ = {number(0), number(1), number(2), Rgb::Read(line, 3)};
  else return false;
  return true;
}

void SpeechWindow::Say(std::string_view speaker, std::string_view text) {
  speech_.Speaker = ToUtf16(speaker);
  speech_.Text = ToUtf16(text);
  BreakWords();
  speech_.Written = 0;
  bool isLatin = std::all_of(lines_.begin(), lines_.end(), [](auto& line) { return line.empty() || line[0] < 0x2E80; });
  pace_ = isLatin ? 1 : 0.45f;  // a Japanese or Chinese character says more
  speech_.IsOpen = true;
}

/// Text that is too long for the window is written smaller.
void SpeechWindow::BreakWords() {
  constexpr size_t maxLines = 2;
  constexpr float smallScale = 0.8f;
  for (textScale_ = 1;; textScale_ = smallScale) {
    lines_ = BreakLines(speech_.Text, text_.Size * textScale_, Weight::Regular, text_.Width);
    if (lines_.size() <= maxLines || textScale_ < 1) break;
  }
}

std::vector<std::string> SpeechWindow::GetPages(std::string_view text) {
  constexpr size_t maxLines = 3;
  auto lines = Split(text, '\n');
  size_t pageCount = (lines.size() + maxLines - 1) / maxLines, perPage = (lines.size() + pageCount - 1) / pageCount;
  std::vector<std::string> pages;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (i % perPage == 0) pages.emplace_back(lines[i]);
    else pages.back() += "\n" + std::string(lines[i]);
  }
  return pages;
}

bool SpeechWindow::IsWritten() const {
  size_t letters = 0;
  for (auto& line : lines_) letters += line.size();
  return isPictureReady_ && speech_.Written >= float(letters);
}

void SpeechWindow::SetSpeech(Speech speech) {
  speech_ = std::move(speech);
  BreakWords();
}

// ---- the picture

void SpeechWindow::Draw(Canvas& canvas, Pictures& pictures, float bottomShift) {
  constexpr float openSeconds = 0.28f, step = 1 / (60 * openSeconds);
  ++frame_;
  if (speech_.IsOpen) isPictureReady_ = window_.Picture.empty() || pictures.Get(window_.Picture).IsReady;
  if (isPictureReady_ || !speech_.IsOpen)
    openness_ = std::clamp(openness_ + (speech_.IsOpen ? step : -1.5f * step), 0.f, 1.f);
  framesUntilHidden_ = std::max(framesUntilHidden_ - 1, 0);
  // Keeps the pictures loaded, so that all come back at once.
  if (speech_.IsHidden && (framesUntilHidden_ == 0 || openness_ <= 0)) {
    for (auto* piece : {&window_, &label_, &nextMark_})
      if (openness_ > 0 && !piece->Picture.empty()) pictures.Get(piece->Picture);
    return;
  }
  if (openness_ <= 0 && !speech_.IsOpen && speech_.IsNextMarkShown && !nextMark_.Picture.empty())
    DrawNextMark(canvas, pictures, bottomShift);
  if (openness_ <= 0) return;

  bool isTextLight = text_.Color.G > 127;  // light text needs a shade in any room
  if (shade_ || (window_.Picture.empty() && isTextLight)) {
    canvas.Fill({-210, 700 + bottomShift, 2340, 336}, GetShade(), 0, GetAlpha(), Order::Shade);
    canvas.Fill({-210, 1036 + bottomShift, 2340, 600}, GetShade(), GetAlpha(), GetAlpha(), Order::Shade);
  }
  if (!window_.Picture.empty())
    DrawOpening(canvas, pictures.Get(window_.Picture), {window_.X, window_.Y + bottomShift, 0, 0}, openness_);
  float alpha = openness_ >= 1 ? 1 : 0;
  canvas.SetBox(Canvas::Speech, alpha, Order::Text);
  canvas.SetBox(Canvas::Label, alpha, Order::Text);
  if (alpha > 0) DrawSpeech(canvas, pictures, bottomShift);
}

/// `unroll` opens the picture from its top edge, `climb` moves it in from the bottom left.
void SpeechWindow::DrawOpening(Canvas& canvas, const Pictures::Picture& picture, Area area, float openness) const {
  float open = EaseOut(openness);
  bool climbs = window_.Motion == "climb";
  if (climbs) area.X -= 96 * (1 - open), area.Y += 48 * (1 - open);
  float height = area.Height > 0 ? area.Height : float(picture.Height);
  canvas.DrawPart(picture, area, climbs ? std::min(1.f, openness * 2) : 1, Order::Window,
                  climbs ? 1e6f : height * open);
}

/// Smaller text is centred where two lines of the usual size would be.
float SpeechWindow::GetFirstBaseline() const {
  constexpr float heightOfLetters = 0.35f;  // from the baseline to their middle
  float lines = float(std::max(lines_.size(), size_t(1)));
  float usual = text_.LineHeight / 2 - text_.Size * heightOfLetters;
  float other = (lines - 1) * GetLineHeight() / 2 - text_.Size * textScale_ * heightOfLetters;
  return text_.Y + (textScale_ == 1 ? 0 : usual - other);
}

void SpeechWindow::DrawSpeech(Canvas& canvas, Pictures& pictures, float bottomShift) {
  speech_.Written += pace_;
  float lettersBefore = 0, baseline = GetFirstBaseline() + bottomShift, size = text_.Size * textScale_;
  for (auto& line : lines_) {
    float x = text_.X;
    for (size_t i = 0; i < line.size(); ++i) {  // each character takes a few frames to appear
      float age = (speech_.Written - lettersBefore - float(i)) / 3;
      if (age <= 0) break;
      canvas.Write({&line[i], 1}, x, baseline, size, Weight::Regular, text_.Color, std::min(age, 1.f), Canvas::Speech);
      x += GetWidth({&line[i], 1}, size, Weight::Regular);
    }
    lettersBefore += float(line.size());
    baseline += GetLineHeight();
  }
  if (!speech_.Speaker.empty()) {
    if (!label_.Picture.empty())
      canvas.Draw(pictures.Get(label_.Picture), {label_.X, label_.Y + bottomShift, 0, 0}, 1, Order::Label);
    constexpr float maxWidth = 288;  // on its plate
    float nameSize = name_.Size * std::min(maxWidth / GetWidth(speech_.Speaker, name_.Size, Weight::Bold), 1.f);
    canvas.WriteCentred(speech_.Speaker, name_.X, name_.Y + bottomShift, nameSize, Weight::Bold, name_.Color, 1,
                        Canvas::Label);
  }
  if (speech_.IsNextMarkShown && IsWritten() && !nextMark_.Picture.empty()) DrawNextMark(canvas, pictures, bottomShift);
}

/// The mark that asks the player for a tap; in auto mode, two of them take turns.
void SpeechWindow::DrawNextMark(Canvas& canvas, Pictures& pictures, float bottomShift) const {
  float time = float(frame_ % 96) / 60, dip = 0, glow = 1;  // a round takes 1.6 seconds
  if (nextMark_.Motion == "dip" && time < 0.8f) dip = 10 * std::abs(std::sin(time * 2.5f * 3.14159f));
  if (nextMark_.Motion == "glow") glow = 0.7f + 0.3f * std::sin(time / 1.6f * 2 * 3.14159f);
  auto& mark = pictures.Get(nextMark_.Picture);
  canvas.Draw(mark, {nextMark_.X, nextMark_.Y + bottomShift + dip, 0, 0}, glow, Order::Label);
  if (isAuto_ && secondMarkDistance_ > 0)
    canvas.Draw(mark, {nextMark_.X - secondMarkDistance_, nextMark_.Y + bottomShift, 0, 0}, 1.4f - glow, Order::Label);
}

}  // namespace Kas::Standin
