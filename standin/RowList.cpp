#include "standin/RowList.h"

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

static constexpr float halfWidth = 420;

bool RowList::Configure(const Line& line) {
  if (line.Command != "rows" && line.Command != "items") return false;
  auto number = [&](size_t index) { return line.GetNumber(index, 0); };
  auto& look = line.Command == "rows" ? look_ : titleLook_;
  look = {line.Arguments[0], number(1), number(2),          number(3),
          number(4),         number(5), Rgb::Read(line, 6), Rgb::Read(line, 7)};
  return true;
}

void RowList::Show(std::vector<Row> rows, Kind kind) {
  rows_ = std::move(rows);
  kind_ = kind;
  bool hasWindow = (window_.IsOpen() && !window_.IsHidden()) ||
                   std::ranges::any_of(rows_, [](auto& row) { return !row.Detail.empty(); });
  maxInView_ = kind == Kind::Title ? maxOfTitle : hasWindow ? maxAboveWindow : maxWithoutWindow;
  Highlight(0);
}

/// The rows before and after the selected one stay in view, to show that the list continues.
void RowList::Highlight(int row) {
  highlighted_ = row;
  if (rows_.empty()) return;
  int inView = GetCountInView(), last = int(rows_.size()) - inView;
  if (last == 0) firstInView_ = 0;
  else firstInView_ = std::clamp(std::clamp(firstInView_, row - inView + 2, row - 1), 0, last);
}

/// The rows of a long title menu are closer together, so the light behind the selected one is less high.
float RowList::GetHeight() const { return IsCompact() ? 0.8f : 1; }

/// A long title menu also begins higher up, but stays below the logo.
Point RowList::GetMiddle(int row) const {
  auto& look = GetLook();
  float step = float(row - firstInView_), inView = float(GetCountInView());
  if (IsCompact()) step = maxAboveWindow - 1 - GetHeight() * (inView - 1 - step);
  return {look.X + step * look.StepX, look.Y + step * look.StepY};
}

int RowList::Find(const Game::KasVector2& touch) const {
  float halfHeight = 48 * GetHeight();
  auto point = Canvas::FromCore(touch);
  for (int row = firstInView_; row < firstInView_ + GetCountInView(); ++row) {
    auto middle = GetMiddle(row);
    if (std::abs(point.X - middle.X) < halfWidth && std::abs(point.Y - middle.Y) < halfHeight) return row;
  }
  return -1;
}

/// A wide picture stays clear of the rows, which may be slanted towards it.
void RowList::DrawBeside(Canvas& canvas, Pictures& pictures, float bottomShift) const {
  constexpr float left = 72, maxWidth = 840, gap = 24, middle = 399;
  auto& name = rows_[size_t(highlighted_)].Picture;
  if (name.empty()) return;
  auto& picture = pictures.Get(name);
  auto area = GetPersonArea(bottomShift);
  if (picture.Width > picture.Height) {
    float lastX = GetMiddle(firstInView_ + GetCountInView() - 1).X;
    float rowsLeftX = std::min(GetMiddle(firstInView_).X, lastX) - halfWidth,
          width = std::min(maxWidth, rowsLeftX - gap - left);
    float height = width * picture.Height / picture.Width;
    area = {left, middle - height / 2, width, height};
  }
  canvas.Draw(picture, area, 1, Order::Beside);
}

/// Rows that can't be chosen, or were chosen before, are pale. An arrow in the first or last row in view shows that
/// there are more.
void RowList::Draw(Canvas& canvas, Pictures& pictures, float bottomShift) const {
  if (rows_.empty()) return;
  DrawBeside(canvas, pictures, bottomShift);
  auto& look = GetLook();
  constexpr float size = 40, maxWidth = 680, maxWidthWithArrow = 640, arrowSize = 24, arrowX = 336;
  canvas.SetBox(Canvas::Rows, 1, Order::Rows + 2);  // games also use this text box
  int last = firstInView_ + GetCountInView() - 1;
  for (int i = firstInView_; i <= last; ++i) {
    bool isLit = i == highlighted_;
    bool hasMore = (i == firstInView_ && i > 0) || (i == last && i + 1 < int(rows_.size()));
    auto [x, y] = GetMiddle(i);
    if (!look.Picture.empty() && (isLit || kind_ == Kind::Answers)) {
      auto& picture = pictures.Get(look.Picture + (isLit ? "-lit" : ""));
      float width = float(picture.Width), height = float(picture.Height) * GetHeight();
      canvas.Draw(picture, {x - width / 2, y - height / 2, width, height}, hasMore && !isLit ? 0.8f : 1,
                  Order::Rows + isLit);
    }
    auto& row = rows_[size_t(i)];
    float fittingSize = size * std::min(1.f, (hasMore ? maxWidthWithArrow : maxWidth) /
                                                 std::max(GetWidth(row.Text, size, Weight::Bold), 1.f));
    canvas.Write(row.Text, x + look.TextX, y + 14, fittingSize, Weight::Bold, isLit ? look.LitColor : look.Color,
                 row.WasTaken ? 0.6f : 1, Canvas::Rows);
    if (hasMore && !isLit)
      canvas.Write(i == last ? u"▼" : u"▲", x + arrowX, y + 14, arrowSize, Weight::Bold, look.Color, 1, Canvas::Rows);
  }
}

}  // namespace Kas::Standin
