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
  most_ = kind == Kind::Title ? mostOfTitle : hasWindow ? mostAboveWindow : mostWithoutWindow;
  Highlight(0);
}

/// What comes before and after the chosen row is in view, too: so one sees that a list goes on.
void RowList::Highlight(int row) {
  highlighted_ = row;
  if (rows_.empty()) return;
  int inView = GetCountInView(), last = int(rows_.size()) - inView;
  if (last == 0) first_ = 0;
  else first_ = std::clamp(std::clamp(first_, row - inView + 2, row - 1), 0, last);
}

/// A long menu of the title is closer together, and what lights a row is as much lower.
float RowList::GetHeight() const { return AreClose() ? 0.8f : 1; }

/// It begins higher up, too, so that it keeps off the logo.
Place RowList::GetPlace(int row) const {
  auto& look = GetLook();
  float step = float(row - first_), inView = float(GetCountInView());
  if (AreClose()) step = mostAboveWindow - 1 - GetHeight() * (inView - 1 - step);
  return {look.X + step * look.StepX, look.Y + step * look.StepY};
}

int RowList::Find(const Game::KasVector2& touch) const {
  float halfHeight = 48 * GetHeight();
  auto place = Canvas::FromCore(touch);
  for (int row = first_; row < first_ + GetCountInView(); ++row) {
    auto middle = GetPlace(row);
    if (std::abs(place.X - middle.X) < halfWidth && std::abs(place.Y - middle.Y) < halfHeight) return row;
  }
  return -1;
}

/// Something wide keeps off the rows, which may lean towards it.
void RowList::DrawBeside(Canvas& canvas, Pictures& pictures, float drop) const {
  constexpr float left = 72, widest = 840, gap = 24, middle = 399;
  auto& name = rows_[size_t(highlighted_)].Picture;
  if (name.empty()) return;
  auto& picture = pictures.Get(name);
  auto area = GetPersonArea(drop);
  if (picture.Width > picture.Height) {
    float lastX = GetPlace(first_ + GetCountInView() - 1).X;
    float rows = std::min(GetPlace(first_).X, lastX) - halfWidth, width = std::min(widest, rows - gap - left);
    float height = width * picture.Height / picture.Width;
    area = {left, middle - height / 2, width, height};
  }
  canvas.Draw(picture, area, 1, Order::Beside);
}

/// Pale words are what can't be chosen, or was. Where more follow, the last one in view points there.
void RowList::Draw(Canvas& canvas, Pictures& pictures, float drop) const {
  if (rows_.empty()) return;
  DrawBeside(canvas, pictures, drop);
  auto& look = GetLook();
  constexpr float size = 40, widest = 680, besideArrow = 640, arrowSize = 24, arrowAt = 336;
  canvas.SetBox(Canvas::Rows, 1, Order::Rows + 2);  // games write there, too
  int last = first_ + GetCountInView() - 1;
  for (int i = first_; i <= last; ++i) {
    bool isLit = i == highlighted_;
    bool hasMore = (i == first_ && i > 0) || (i == last && i + 1 < int(rows_.size()));
    auto [x, y] = GetPlace(i);
    if (!look.Picture.empty() && (isLit || kind_ == Kind::Answers)) {
      auto& picture = pictures.Get(look.Picture + (isLit ? "-lit" : ""));
      float width = float(picture.Width), height = float(picture.Height) * GetHeight();
      canvas.Draw(picture, {x - width / 2, y - height / 2, width, height}, hasMore && !isLit ? 0.8f : 1,
                  Order::Rows + isLit);
    }
    auto& row = rows_[size_t(i)];
    float fitting =
        size * std::min(1.f, (hasMore ? besideArrow : widest) / std::max(GetWidth(row.Text, size, Weight::Bold), 1.f));
    canvas.Write(row.Text, x + look.TextX, y + 14, fitting, Weight::Bold, isLit ? look.LitColor : look.Color,
                 row.WasTaken ? 0.6f : 1, Canvas::Rows);
    if (hasMore && !isLit)
      canvas.Write(i == last ? u"▼" : u"▲", x + arrowAt, y + 14, arrowSize, Weight::Bold, look.Color, 1, Canvas::Rows);
  }
}

}  // namespace Kas::Standin
