#include <algorithm>
#include <cmath>

#include "standin/games/Debate.h"
#include "standin/games/Plate.h"

namespace Kas::Standin {

static constexpr Rgb pine{0x12, 0x3B, 0x36}, enamel{0xF8, 0xF0, 0xDA};
static constexpr int order = Stage::LayerOrder;
static constexpr float climb = -7.125f;  // in degrees: 1 up for 8 to the side
static constexpr Point middle{960, 580};

/// Title 2: statements are signs that ride up on a rope, and tickets stand in the rack.
class RopeDebate : public Debate {
 public:
  RopeDebate(Menus& menus, const Line& line) : Debate(menus, line, 10) { ReadStatements(); }

 private:
  float GetRowWidth() const override { return 1090; }
  void DrawStatements(Canvas& canvas, Pictures& pictures) override;
  void DrawSign(Canvas& canvas, Pictures& pictures, const Statement& statement, float x);
  void DrawChatter(Canvas& canvas, Pictures& pictures);
  void DrawRack(Canvas& canvas, Pictures& pictures) override;
  void DrawTicket(Canvas& canvas, Pictures& pictures, const Line& ticket, Area area, bool isChosen, int level) const;
  void DrawShot(Canvas& canvas, Pictures& pictures) override;
  Area GetRowOnWholeRack(size_t place) const override {
    return {480 + float(place % 2) * 528, 96 + float(place / 2) * 192, 432, 168};
  }
};

/// The current statement passes the middle; those next to it can be read as well.
void RopeDebate::DrawStatements(Canvas& canvas, Pictures& pictures) {
  constexpr float distance = 1212;
  auto& statement = GetStatement();
  float bottomShift = session_.Stage.GetBottomShift();
  canvas.Draw(pictures.Get(statement.Person), {360, bottomShift, 0, 0}, 1, order);
  canvas.Fill({-210, 700 + bottomShift, 2340, 560}, {0x15, 0x0D, 0x20}, 0, 0.9f, order + 1);
  canvas.SetRotation(climb, middle);
  canvas.DrawTiled(pictures.Get("games/rope"), {middle.X - 1600, middle.Y + 116}, 1, order + 2);
  int neighbours = session_.Stage.GetSideMargin() > 250 ? 2 : 1;
  for (int before = -neighbours; before <= std::min(neighbours, GetChatterNumber()); ++before)
    DrawSign(canvas, pictures, GetStatement(before), (GetStatementProgress() - 0.5f + float(before)) * distance);
  canvas.SetRotation();
  DrawChatter(canvas, pictures);
}

void RopeDebate::DrawSign(Canvas& canvas, Pictures& pictures, const Statement& statement, float x) {
  canvas.Draw(pictures.Get("games/sign"), {middle.X + x - 600, middle.Y - 120, 0, 0}, 1, order + 3);
  float baseline = middle.Y + 20 - 34 * float(statement.Rows.size() - 1);
  for (auto& row : statement.Rows) {
    auto weakArea = WriteRow(canvas, row, middle.X + x - GetTextWidth(row) / 2, baseline, pine, pine);
    baseline += 68;
    if (!weakArea) continue;
    Area plate{weakArea->X - 12, weakArea->Y - 12, weakArea->Width + 24, 104};
    DrawPlate(canvas, pictures, plate, order + 4);
    if (HasSkill("second-look"))
      canvas.Draw(pictures.Get("games/eye"), {plate.X + plate.Width - 60, plate.Y + 12, 0, 0}, 1, order + 5);
    weakWords_.push_back({plate, climb, middle});
  }
}

/// The chatter hides the words on the signs, so that at least one of the two can be read.
void RopeDebate::DrawChatter(Canvas& canvas, Pictures& pictures) {
  auto* chatter = GetChatter();
  if (!chatter) return;
  constexpr float size = 40;
  constexpr int fogOrder = order + 34;  // in front of the words on the signs
  canvas.SetBox(Canvas::Chatter, 1, fogOrder + 1);
  float sideMargin = session_.Stage.GetSideMargin();
  Point at{2150 + sideMargin - (1900 + sideMargin) * GetStatementProgress(),
           420 + 30 * std::sin(GetStatementProgress() * 9)};
  float width = std::max(GetWidth(*chatter, size, Weight::Bold) + 170, 580.f);
  canvas.Draw(pictures.Get("games/fog"), {at.X - width / 2, at.Y - 120, width, 230}, 1, fogOrder);
  canvas.WriteCentred(*chatter, at.X, at.Y + 14, size, Weight::Bold, enamel, 1, Canvas::Chatter);
  chatterTarget_ = Target{{at.X - width / 2 + 40, at.Y - 80, width - 80, 150}, 0, at};
}

void RopeDebate::DrawTicket(Canvas& canvas, Pictures& pictures, const Line& ticket, Area area, bool isChosen,
                            int level) const {
  canvas.Draw(pictures.Get(isChosen ? "games/ticket" : "games/ticket-plain"), area, 1, order + level);
  canvas.Draw(pictures.Get("games/on-" + ticket.Arguments[0]), {area.X + 18, area.Y + 24, 120, 120}, 1,
              order + level + 1);
  constexpr float size = 38, line = 46, width = 240;
  auto name = ToUtf16(session_.Localize(ticket.Text));
  std::vector rows{name};
  bool isFarTooWide = GetWidth(name, size, Weight::Bold) > 1.2f * width;  // Japanese words have no spaces between them
  if (isFarTooWide || name.find(u' ') != name.npos) rows = BreakLines(name, size, Weight::Bold, width, isFarTooWide);
  float baseline = area.Y + 98 - line / 2 * float(rows.size() - 1);
  for (auto& row : rows) {
    float fittingSize = size * std::min(1.f, width / GetWidth(row, size, Weight::Bold));  // instead of breaking words
    canvas.Write(row, area.X + 172, baseline, fittingSize, Weight::Bold, pine, 1,
                 isRackOpen_ ? Canvas::Rows : Canvas::Games);
    baseline += line;
  }
}

void RopeDebate::DrawRack(Canvas& canvas, Pictures& pictures) {
  if (isRackOpen_) {
    canvas.Fill({-210, -180, 2340, 1440}, {0x15, 0x0D, 0x20}, 0.9f, 0.9f, order + 26);
    canvas.SetBox(Canvas::Rows, 1, order + 29);
    for (size_t i = 0; i < tickets_.size(); ++i)
      DrawTicket(canvas, pictures, *tickets_[i], GetRowOnWholeRack(i), int(i) == Get(Key::Ticket), 27);
    return;
  }
  float bottomShift = session_.Stage.GetBottomShift();
  for (size_t i = std::min(tickets_.size() - 1, SeenBehind); i > 0; --i) {
    float x = 432 + 120 * float(i);
    canvas.Draw(pictures.Get("games/wait"), {x, 852 + bottomShift, 0, 0}, 1, order + 9);
    canvas.Draw(pictures.Get("games/on-" + GetTicket(i).Arguments[0]), {x + 32, 884 + bottomShift, 96, 96}, 1,
                order + 10);
  }
  DrawTicket(canvas, pictures, GetTicket(), {96, 828 + bottomShift, 432, 168}, true, 11);
  canvas.Draw(pictures.Get("games/rack"), {72, 984 + bottomShift, 0, 0}, 1, order + 13);
  DrawCount(canvas, {940, 1014 + bottomShift}, enamel, order + 14);
}

/// Draws the punch, which closes around the place where it hits.
void RopeDebate::DrawShot(Canvas& canvas, Pictures& pictures) {
  float size = 80 * (3 - 2 * shotProgress_);
  canvas.Draw(pictures.Get("games/eye"), {aimedAt_.X - size / 2, aimedAt_.Y - size / 2, size, size},
              0.4f + 0.6f * shotProgress_, order + 36);
}

static const RegisterGame<RopeDebate> registered("debate", RegisterGameBase::Second);

}  // namespace Kas::Standin
