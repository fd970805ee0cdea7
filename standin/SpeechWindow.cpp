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
  else if (word == "next") next_ = Piece::Read(line), nextApart_ = number(4);
  else if (word == "shade") shade_ = Rgb::Read(line, 0);
  else if (word == "text") text_ = {number(0), number(1), number(2), number(3), number(4), Rgb::Read(line, 5)};
  else if (word == "name") name_ = {number(0), number(1), number(2), Rgb::Read(line, 3)};
  else return false;
  return true;
}

void SpeechWindow::Say(std::string_view speaker, std::string_view text) {
  now_.Speaker = ToUtf16(speaker);
  now_.Text = ToUtf16(text);
  BreakWords();
  now_.Written = 0;
  bool isLatin = std::all_of(lines_.begin(), lines_.end(), [](auto& line) { return line.empty() || line[0] < 0x2E80; });
  pace_ = isLatin ? 1 : 0.45f;  // a letter of Japanese or Chinese says more
  now_.IsOpen = true;
}

/// What is too long for the window is smaller.
void SpeechWindow::BreakWords() {
  constexpr size_t fitting = 2;
  constexpr float small = 0.8f;
  for (textScale_ = 1;; textScale_ = small) {
    lines_ = BreakLines(now_.Text, text_.Size * textScale_, Weight::Regular, text_.Width);
    if (lines_.size() <= fitting || textScale_ < 1) break;
  }
}

std::vector<std::string> SpeechWindow::GetPages(std::string_view text) {
  constexpr size_t mostLines = 3;
  auto lines = Split(text, '\n');
  size_t pages = (lines.size() + mostLines - 1) / mostLines, onEach = (lines.size() + pages - 1) / pages;
  std::vector<std::string> all;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (i % onEach == 0) all.emplace_back(lines[i]);
    else all.back() += "\n" + std::string(lines[i]);
  }
  return all;
}

bool SpeechWindow::IsWritten() const {
  size_t letters = 0;
  for (auto& line : lines_) letters += line.size();
  return isThere_ && now_.Written >= float(letters);
}

void SpeechWindow::SetSpeech(Speech speech) {
  now_ = std::move(speech);
  BreakWords();
}

// ---- the picture

void SpeechWindow::Draw(Canvas& canvas, Pictures& pictures, float drop) {
  constexpr float openSeconds = 0.28f, step = 1 / (60 * openSeconds);
  ++frame_;
  if (now_.IsOpen) isThere_ = window_.Picture.empty() || pictures.Get(window_.Picture).IsReady;
  if (isThere_ || !now_.IsOpen) openness_ = std::clamp(openness_ + (now_.IsOpen ? step : -1.5f * step), 0.f, 1.f);
  staying_ = std::max(staying_ - 1, 0);
  if (now_.IsHidden && (staying_ == 0 || openness_ <= 0)) {  // its pictures stay: it comes back as one with its shade
    for (auto* piece : {&window_, &label_, &next_})
      if (openness_ > 0 && !piece->Picture.empty()) pictures.Get(piece->Picture);
    return;
  }
  if (openness_ <= 0 && !now_.IsOpen && now_.IsNextShown && !next_.Picture.empty()) DrawNext(canvas, pictures, drop);
  if (openness_ <= 0) return;

  bool areLight = text_.Color.G > 127;  // whatever the room is
  if (shade_ || (window_.Picture.empty() && areLight)) {
    canvas.Fill({-210, 700 + drop, 2340, 336}, GetShade(), 0, GetAlpha(), Order::Shade);
    canvas.Fill({-210, 1036 + drop, 2340, 600}, GetShade(), GetAlpha(), GetAlpha(), Order::Shade);
  }
  if (!window_.Picture.empty())
    DrawOpening(canvas, pictures.Get(window_.Picture), {window_.X, window_.Y + drop, 0, 0}, openness_);
  float alpha = openness_ >= 1 ? 1 : 0;
  canvas.SetBox(Canvas::Speech, alpha, Order::Text);
  canvas.SetBox(Canvas::Label, alpha, Order::Text);
  if (alpha > 0) DrawSpeech(canvas, pictures, drop);
}

/// Cloth unrolls from its upper edge, enamel climbs the hill.
void SpeechWindow::DrawOpening(Canvas& canvas, const Pictures::Picture& picture, Area area, float openness) const {
  float open = EaseOut(openness);
  bool climbs = window_.Motion == "climb";
  if (climbs) area.X -= 96 * (1 - open), area.Y += 48 * (1 - open);
  float height = area.Height > 0 ? area.Height : float(picture.Height);
  canvas.DrawPart(picture, area, climbs ? std::min(1.f, openness * 2) : 1, Order::Window,
                  climbs ? 1e6f : height * open);
}

/// Smaller lines have their middle where that of the usual two is.
float SpeechWindow::GetFirstBaseline() const {
  constexpr float heightOfLetters = 0.35f;  // from the base line to their middle
  float lines = float(std::max(lines_.size(), size_t(1)));
  float usual = text_.LineHeight / 2 - text_.Size * heightOfLetters;
  float other = (lines - 1) * GetLineHeight() / 2 - text_.Size * textScale_ * heightOfLetters;
  return text_.Y + (textScale_ == 1 ? 0 : usual - other);
}

void SpeechWindow::DrawSpeech(Canvas& canvas, Pictures& pictures, float drop) {
  now_.Written += pace_;
  float before = 0, baseline = GetFirstBaseline() + drop, size = text_.Size * textScale_;
  for (auto& line : lines_) {
    float x = text_.X;
    for (size_t i = 0; i < line.size(); ++i) {  // each letter takes a few frames to appear
      float age = (now_.Written - before - float(i)) / 3;
      if (age <= 0) break;
      canvas.Write({&line[i], 1}, x, baseline, size, Weight::Regular, text_.Color, std::min(age, 1.f), Canvas::Speech);
      x += GetWidth({&line[i], 1}, size, Weight::Regular);
    }
    before += float(line.size());
    baseline += GetLineHeight();
  }
  if (!now_.Speaker.empty()) {
    if (!label_.Picture.empty())
      canvas.Draw(pictures.Get(label_.Picture), {label_.X, label_.Y + drop, 0, 0}, 1, Order::Label);
    constexpr float widest = 288;  // on its plate
    float nameSize = name_.Size * std::min(widest / GetWidth(now_.Speaker, name_.Size, Weight::Bold), 1.f);
    canvas.WriteCentred(now_.Speaker, name_.X, name_.Y + drop, nameSize, Weight::Bold, name_.Color, 1, Canvas::Label);
  }
  if (now_.IsNextShown && IsWritten() && !next_.Picture.empty()) DrawNext(canvas, pictures, drop);
}

/// The mark that waits for the player; two take turns while the story reads on by itself.
void SpeechWindow::DrawNext(Canvas& canvas, Pictures& pictures, float drop) const {
  float time = float(frame_ % 96) / 60, dip = 0, glow = 1;  // a round takes 1.6 seconds
  if (next_.Motion == "dip" && time < 0.8f) dip = 10 * std::abs(std::sin(time * 2.5f * 3.14159f));
  if (next_.Motion == "glow") glow = 0.7f + 0.3f * std::sin(time / 1.6f * 2 * 3.14159f);
  auto& mark = pictures.Get(next_.Picture);
  canvas.Draw(mark, {next_.X, next_.Y + drop + dip, 0, 0}, glow, Order::Label);
  if (isAuto_ && nextApart_ > 0)
    canvas.Draw(mark, {next_.X - nextApart_, next_.Y + drop, 0, 0}, 1.4f - glow, Order::Label);
}

}  // namespace Kas::Standin
