#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "standin/games/Debate.h"
#include "standin/games/Needle.h"

namespace Kas::Standin {

static constexpr Rgb vat{0x14, 0x1F, 0x45}, cotton{0xF6, 0xEE, 0xDD}, madder{0xB5, 0x40, 0x2B};
static constexpr int order = Stage::LayerOrder;

/// Title 1: statements are strips of cloth that drift down the river, and threads lie on the rack.
class RiverDebate : public Debate {
 public:
  RiverDebate(Menus& menus, const Line& line) : Debate(menus, line, 12) { ReadStatements(); }

 private:
  float GetRowWidth() const override { return 770; }
  void DrawStatements(Canvas& canvas, Pictures& pictures) override;
  void DrawStrip(Canvas& canvas, Pictures& pictures, Point corner);
  void DrawSmallStrip(Canvas& canvas, Pictures& pictures, Point corner, float degrees, const std::string& strip,
                      std::u16string_view text, Rgb ink, int level) const;
  void DrawRack(Canvas& canvas, Pictures& pictures) override;
  void DrawWholeRack(Canvas& canvas, Pictures& pictures);
  void DrawSpool(Canvas& canvas, Pictures& pictures, size_t number, Point middle, float scale, int level) const;
  void DrawShot(Canvas& canvas, Pictures& pictures) override;
  Area GetRowOnWholeRack(size_t place) const override {
    return {264 + float(place / 6) * 768, 264 + float(place % 6) * 108, 720, 96};
  }
};

void RiverDebate::DrawStatements(Canvas& canvas, Pictures& pictures) {
  constexpr float tile = 390;  // width after which the river's picture repeats
  float progress = GetStatementProgress(), drift = std::fmod((float(GetChatterNumber()) + progress) * 3 * tile, tile);
  canvas.DrawTiled(pictures.Get("games/river"), {-210 - drift, 120}, 1, order);
  auto& statement = GetStatement();
  constexpr float figure = 104;  // people stand 640 wide, with their middle on x 384
  float bottomShift = session_.Stage.GetBottomShift();
  canvas.Draw(pictures.Get(statement.Person), {figure, bottomShift, 0, 0}, 1, order + 1);
  canvas.Draw(pictures.Get("games/shade"), {-210, 700 + bottomShift, 2340, 560}, 1, order + 2);
  canvas.Draw(pictures.Get("games/name"), {216, 792 + bottomShift, 0, 0}, 1, order + 3);
  canvas.WriteCentred(ToUtf16(session_.GetName(statement.Person)), 384, 842 + bottomShift, 40, Weight::Bold, vat, 1,
                      Canvas::Games);

  // The statement comes from the right, stays for a while, and then moves on to where the previous one is shown.
  float coming = std::max(1 - progress / 0.12f, 0.f), sideMargin = session_.Stage.GetSideMargin();
  DrawStrip(canvas, pictures, {820 - 80 * progress + (1300 + sideMargin) * coming * coming, 356});
  if (GetChatterNumber() > 0 && !GetStatement(1).Rows.empty()) {
    std::u16string text;
    for (auto& row : GetStatement(1).Rows)
      for (auto& each : row)
        text += (text.empty() || text.back() == u' ' || text.back() > 0x2E80 ? u"" : u" ") + each.Text;
    DrawSmallStrip(canvas, pictures, {1130 - 300 * progress, 134}, 2, "games/strip-old", text, vat, 4);
  }
  if (auto* chatter = GetChatter()) {
    Point corner{2000 + sideMargin - (1700 + sideMargin) * progress, 570};
    DrawSmallStrip(canvas, pictures, corner, 1.5f, "games/gauze", *chatter, cotton, 8);
    chatterTarget_ = Target{{corner.X, corner.Y, 540, 122}, 1.5f, corner};
  }
}

void RiverDebate::DrawStrip(Canvas& canvas, Pictures& pictures, Point corner) {
  constexpr float degrees = -3, margin = 20;
  canvas.SetRotation(degrees, corner);
  canvas.Draw(pictures.Get("games/strip"), {corner.X - margin, corner.Y - margin, 0, 0}, 1, order + 5);
  auto& rows = GetStatement().Rows;
  float baseline = corner.Y + (rows.size() == 1 ? 122 : 84);
  for (auto& row : rows) {
    auto weakArea = WriteRow(canvas, row, corner.X + 72, baseline, vat, cotton);
    baseline += 84;
    if (!weakArea) continue;
    canvas.Fill(*weakArea, madder, 1, 1, order + 6);
    if (HasSkill("second") && GetStatementProgress() > 0.4f)
      canvas.Draw(pictures.Get("games/mark"), {weakArea->X + weakArea->Width - 24, weakArea->Y - 24, 0, 0}, 1,
                  order + 7);
    weakWords_.push_back({*weakArea, degrees, corner});
  }
  canvas.SetRotation();
}

/// Draws a smaller strip, which is longer if its words need more room.
void RiverDebate::DrawSmallStrip(Canvas& canvas, Pictures& pictures, Point corner, float degrees,
                                 const std::string& strip, std::u16string_view text, Rgb ink, int level) const {
  constexpr float size = 36, ends = 96, scale = 0.6f;
  float width = std::max(GetWidth(text, size, Weight::Bold) + ends, 540.f);
  canvas.SetRotation(degrees, corner);
  canvas.Draw(pictures.Get(strip), {corner.X, corner.Y, width, 250 * scale}, 1, order + level);
  canvas.WriteCentred(text, corner.X + width / 2, corner.Y + 86, size, Weight::Bold, ink, 1, Canvas::Games);
  canvas.SetRotation();
}

void RiverDebate::DrawSpool(Canvas& canvas, Pictures& pictures, size_t number, Point middle, float scale,
                            int level) const {
  constexpr size_t kinds = 10;
  auto& spool = pictures.Get(fmt::format("games/spool-{}", number % kinds));
  canvas.Draw(spool, {middle.X - 96 * scale, middle.Y - 120 * scale, 192 * scale, 240 * scale}, 1, order + level);
}

void RiverDebate::DrawRack(Canvas& canvas, Pictures& pictures) {
  if (isRackOpen_) return DrawWholeRack(canvas, pictures);
  float bottomShift = session_.Stage.GetBottomShift();
  canvas.Draw(pictures.Get("games/rack"), {96, 924 + bottomShift, 0, 0}, 1, order + 10);
  DrawSpool(canvas, pictures, GetNumber(GetTicket()), {160, 948 + bottomShift}, 0.4f, 11);
  canvas.Write(ToUtf16(session_.Localize(GetTicket().Text)), 222, 986 + bottomShift, 40, Weight::Bold, cotton, 1,
               Canvas::Games);
  for (size_t i = 1; i < std::min(tickets_.size(), SeenBehind + 1); ++i)
    DrawSpool(canvas, pictures, GetNumber(GetTicket(i)), {576 + 66 * float(i), 972 + bottomShift}, 0.26f, 11);
  DrawCount(canvas, {816, 1032 + bottomShift}, cotton, order + 10);
}

void RiverDebate::DrawWholeRack(Canvas& canvas, Pictures& pictures) {
  canvas.Fill({-210, -180, 2340, 1440}, {0x0F, 0x18, 0x38}, 0.94f, 0.94f, order + 26);
  canvas.SetBox(Canvas::Rows, 1, order + 29);
  for (size_t i = 0; i < tickets_.size(); ++i) {
    auto area = GetRowOnWholeRack(i);
    auto* clue = tickets_[i];
    bool isInHand = int(i) == Get(Key::Ticket);
    canvas.Draw(pictures.Get("games/rack"), area, 1, order + 27);
    if (isInHand) canvas.Fill({area.X, area.Y, area.Width, area.Height - 8}, cotton, 1, 1, order + 27);
    DrawSpool(canvas, pictures, GetNumber(*clue), {area.X + 64, area.Y + 48}, 0.3f, 28);
    canvas.Write(ToUtf16(session_.Localize(clue->Text)), area.X + 126, area.Y + 62, 40, Weight::Bold,
                 isInHand ? vat : cotton, 1, Canvas::Rows);
  }
}

void RiverDebate::DrawShot(Canvas& canvas, Pictures& pictures) {
  const Point from{190, 930 + session_.Stage.GetBottomShift()};
  DrawNeedle(canvas, pictures, from,
             {std::lerp(from.X, aimedAt_.X, shotProgress_), std::lerp(from.Y, aimedAt_.Y, shotProgress_)}, order + 12);
}

static const RegisterGame<RiverDebate> registered("debate", RegisterGameBase::First);

}  // namespace Kas::Standin
