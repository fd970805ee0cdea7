#include "standin/Stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Text.h"

namespace Kas::Standin {

namespace {

constexpr Area wholePicture{-210, -180, 2340, 1440}, beside{360, 0, 0, 0};
constexpr float halfRowWidth = 420;
constexpr int roomOrder = 90, peopleOrder = 100, coverOrder = 148, besideOrder = 149, shadeOrder = 150,
              windowOrder = 200, labelOrder = 210, textOrder = 300, rowOrder = 400, noticeOrder = 800, fadeOrder = 900;
constexpr float openSeconds = 0.28f;

float EaseOut(float part) { return 1 - std::pow(1 - part, 3.f); }

size_t CountLetters(const std::vector<std::u16string>& lines) {
  size_t count = 0;
  for (auto& line : lines) count += line.size();
  return count;
}

}  // namespace

Stage::Stage(FrontEnd& frontEnd, const Rooms& rooms, Canvas canvas, const std::string& folder,
             std::string languageFolder)
    : frontEnd_(frontEnd),
      canvas_(canvas),
      pictures_(frontEnd, folder + "cg/"),
      world_(frontEnd, rooms, folder + "rooms/"),
      languageFolder_(std::move(languageFolder)) {}

void Stage::SetScreen(int width, int height) {
  constexpr float seenWidth = 1908, seenHeight = 1080;  // on every screen; a higher one shows more
  lower_ = std::max(float(height) / float(std::max(width, 1)) * seenWidth - seenHeight, 0.f) / 2;
  reach_ = std::max(float(width) / float(std::max(height, 1)) * seenHeight - seenWidth, 0.f) / 2;
  world_.SetHeight(1 + 2 * lower_ / seenHeight);
}

bool Stage::Configure(const Line& line) {
  auto& word = line.Command;
  auto color = [&](size_t index) {
    try {
      return Rgb::Parse(line.Get(index));
    } catch (const std::exception& error) {
      line.Refuse(error.what());
    }
  };
  auto piece = [&] {
    return Piece{line.Arguments[0], std::string(line.Get(3)), line.GetNumber(1, 0), line.GetNumber(2, 0)};
  };
  auto rows = [&] {
    return RowLook{line.Arguments[0],
                   line.GetNumber(1, 0),
                   line.GetNumber(2, 0),
                   line.GetNumber(3, 0),
                   line.GetNumber(4, 0),
                   line.GetNumber(5, 0),
                   color(6),
                   color(7)};
  };
  if (word == "window") window_ = piece();
  else if (word == "label") label_ = piece();
  else if (word == "next") next_ = piece(), nextApart_ = line.GetNumber(4, 0);
  else if (word == "living")
    living_.push_back(
        {line.Arguments[0],
         {std::string(line.Get(1)), std::string(line.Get(4)), line.GetNumber(2, 0), line.GetNumber(3, 0)}});
  else if (word == "lower") lowerViews_.push_back({line.Arguments[0], line.Arguments[1], line.GetNumber(2, 0)});
  else if (word == "shade") shade_ = color(0);
  else if (word == "text")
    text_ = {line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0),
             line.GetNumber(3, 0), line.GetNumber(4, 0), color(5)};
  else if (word == "name") name_ = {line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0), color(3)};
  else if (word == "rows") rowLook_ = rows();
  else if (word == "items") titleLook_ = rows();
  else if (word == "notice")
    noticeLook_ = {line.GetNumber(0, 0),
                   line.GetNumber(1, 0),
                   line.GetNumber(2, 0),
                   line.GetNumber(3, 0),
                   color(4),
                   {line.GetNumber(5, 0), line.GetNumber(6, 0), line.GetNumber(7, 0), line.GetNumber(8, 0)}};
  else if (word == "hints") hintPlace_ = {line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0)};
  else return false;
  return true;
}

// ---- what the story asks for

void Stage::Change(Shown& shown, const std::string& picture, float seconds) {
  if (shown.Picture == picture) return;
  auto former = std::exchange(shown.Picture, picture);
  if (shown.Now > 0) shown.Former = former;  // otherwise nobody has seen it
  shown.Now = 0;
  shown.Step = 1 / std::max(seconds * 60, 1.f);
}

void Stage::SetRoom(const std::string& room, float seconds) {
  bool isWorld = world_.Has(room);
  if (isWorld) world_.Show(room, seconds);
  Change(room_, isWorld ? "" : room, seconds);
  roomName_ = room;
  kept_ = nullptr;
}
void Stage::SetPerson(const std::string& picture, float seconds) {
  auto getName = [](const std::string& person) { return person.substr(0, person.find('-')); };
  if (picture.empty()) formerPerson_.clear();
  else if (getName(picture) != getName(person_.Picture)) formerPerson_ = person_.Picture;
  Change(person_, picture, seconds);
}
void Stage::SetLogo(const std::string& picture) { Change(logo_, picture, 0.4f); }
bool Stage::IsRoomReady() { return room_.Picture.empty() ? world_.IsReady() : pictures_.Get(room_.Picture).IsReady; }

void Stage::Say(std::string_view speaker, std::string_view text) {
  speaker_ = ToUtf16(speaker);
  words_ = ToUtf16(text);
  BreakWords();
  written_ = 0;
  bool isLatin = std::all_of(lines_.begin(), lines_.end(), [](auto& line) { return line.empty() || line[0] < 0x2E80; });
  pace_ = isLatin ? 1 : 0.45f;  // a letter of Japanese or Chinese says more
  isWindowOpen_ = true;
}

/// What is too long for the window is smaller.
void Stage::BreakWords() {
  constexpr size_t fitting = 2;
  constexpr float small = 0.8f;
  for (textScale_ = 1;; textScale_ = small) {
    lines_ = BreakLines(words_, text_.Size * textScale_, Weight::Regular, text_.Width);
    if (lines_.size() <= fitting || textScale_ < 1) break;
  }
}

std::vector<std::string> Stage::GetPages(std::string_view text) {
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

Stage::Layer Stage::SetLayer(Layer layer) {
  if (layer) kept_ = nullptr;
  return std::exchange(layer_, std::move(layer));
}

void Stage::ShowCard(std::string picture) {
  card_ = std::move(picture);
  cardOpenness_.Go(1, 0.36f);
}
void Stage::CloseCard() { cardOpenness_.Go(0, 0.24f); }

bool Stage::IsWritten() const { return written_ >= float(CountLetters(lines_)); }

void Stage::Motion::Go(float to, float seconds) {
  To = to;
  Step = std::abs(to - Now) / std::max(seconds * 60, 1.f);
}
void Stage::Motion::Move() { Now = Now < To ? std::min(Now + Step, To) : std::max(Now - Step, To); }

void Stage::FadeTo(float darkness, float seconds, Rgb color) {
  fade_.Go(darkness, seconds);
  if (darkness > 0) fadeColor_ = color;
}

void Stage::SetSpeech(Speech speech) {
  speaker_ = std::move(speech.Speaker);
  words_ = std::move(speech.Text);
  BreakWords();
  written_ = speech.Written;
  isWindowOpen_ = speech.IsOpen;
  isWindowHidden_ = speech.IsHidden;
  isNextShown_ = speech.IsNextShown;
}

void Stage::ShowRows(std::vector<Row> rows, RowKind kind) {
  rows_ = std::move(rows);
  rowKind_ = kind;
  bool hasWindow =
      (isWindowOpen_ && !isWindowHidden_) || std::ranges::any_of(rows_, [](auto& row) { return !row.Detail.empty(); });
  mostRows_ = kind == RowKind::Title ? rowsOfTitle : hasWindow ? rowsAboveWindow : rowsWithoutWindow;
  Highlight(0);
}

/// What comes before and after the chosen row is in view, too: so one sees that a list goes on.
void Stage::Highlight(int row) {
  highlighted_ = row;
  if (rows_.empty()) return;
  int inView = GetRowsInView(), last = int(rows_.size()) - inView;
  if (last == 0) firstRow_ = 0;
  else firstRow_ = std::clamp(std::clamp(firstRow_, row - inView + 2, row - 1), 0, last);
}

/// A long menu of the title is closer together, and what lights a row is as much lower.
float Stage::GetRowHeight() const { return AreRowsClose() ? 0.8f : 1; }

/// It begins higher up, too, so that it keeps off the logo.
Place Stage::GetRowPlace(int row) const {
  auto& look = rowKind_ == RowKind::Title ? titleLook_ : rowLook_;
  float step = float(row - firstRow_), inView = float(GetRowsInView());
  if (AreRowsClose()) step = rowsAboveWindow - 1 - GetRowHeight() * (inView - 1 - step);
  return {look.X + step * look.StepX, look.Y + step * look.StepY};
}

int Stage::FindRow(float x, float y) const {
  float halfHeight = 48 * GetRowHeight();
  auto place = Canvas::FromCore({x, y});
  for (int row = firstRow_; row < firstRow_ + GetRowsInView(); ++row) {
    auto middle = GetRowPlace(row);
    if (std::abs(place.X - middle.X) < halfRowWidth && std::abs(place.Y - middle.Y) < halfHeight) return row;
  }
  return -1;
}

// ---- the picture

void Stage::Draw() {
  ++frame_;
  if (world_.GetRoom() && !room_.Picture.empty() && room_.Now >= 1) world_.Show("");  // a picture has covered it
  auto frame = records_.GetFrame();
  world_.Draw(frame, pictures_);
  canvas_.Begin(frame);
  records_.Draw(canvas_, pictures_);
  DrawRoom();
  DrawShown(person_, {beside.X, beside.Y + lower_, beside.Width, beside.Height});
  DrawShown(logo_, {84, 60 - lower_, 0, 0});
  if (auto& layer = GetLayer()) layer(canvas_, pictures_);
  DrawCard();
  if (isCovered_) canvas_.Fill(wholePicture, GetShade(), 0.8f, 0.8f, coverOrder);
  DrawWindow();
  DrawRows();
  DrawHints();
  DrawNotice();
  fade_.Move();
  canvas_.Fill(wholePicture, fadeColor_, fade_.Now, fade_.Now, fadeOrder);
  canvas_.End(frontEnd_);
  pictures_.Update();
}

const Stage::LowerView* Stage::FindLowerView(const std::string& picture) const {
  auto found =
      std::find_if(lowerViews_.begin(), lowerViews_.end(), [&](auto& view) { return view.Picture == picture; });
  return found == lowerViews_.end() ? nullptr : &*found;
}

/// Between two pictures of one place, the eye moves: how far down. On a high screen, where the window stands lower, it
/// has to move less, or not at all.
float Stage::GetWayDown(const std::string& from, const std::string& to) const {
  if (auto* view = FindLowerView(to); view && view->Of == from) return view->Way - GetRise(*view);
  if (auto* view = FindLowerView(from); view && view->Of == to) return GetRise(*view) - view->Way;
  return 0;
}

/// Above a picture that shows a place from lower down, a high screen shows more of that place.
void Stage::DrawPlace(const std::string& picture, float alpha, int order, bool isBehind, float down) {
  auto area = wholePicture;
  if (auto* view = FindLowerView(picture); view && lower_ > 0) {
    float above = down + GetRise(*view) - view->Way;
    area.Y += above;
    canvas_.Draw(pictures_.Get(view->Of), area, alpha, order, isBehind);
    DrawLiving(view->Of, alpha, order, isBehind, above, true);
    down = above + view->Way;
  }
  area.Y = wholePicture.Y + down;
  canvas_.Draw(pictures_.Get(picture), area, alpha, order, isBehind);
  DrawLiving(picture, alpha, order, isBehind, down);
}

/// A room covers the former one. Pictures lie behind the 3D world, unless they fade from it or into it.
void Stage::DrawRoom() {
  if (IsRoomReady()) room_.Now = std::min(room_.Now + room_.Step, 1.f);
  bool isBehind = !world_.IsShown();
  float former = room_.Picture.empty() ? 1 - room_.Now : 1;
  float way = GetWayDown(room_.Former, room_.Picture), part = room_.Now * room_.Now * (3 - 2 * room_.Now);
  auto draw = [&](const std::string& picture, float alpha, int order, float down) {
    if (!picture.empty()) DrawPlace(picture, alpha, order, isBehind, down);
  };
  float shown = way != 0 ? std::min(4 * room_.Now, 1.f) : room_.Now;
  if (way != 0) draw(room_.Picture, 1, roomOrder - 1, way * (1 - part));  // where the former one doesn't reach
  draw(room_.Former, former, roomOrder, -way * part);
  draw(room_.Picture, shown, roomOrder + 1, way * (1 - part));
  if (room_.Now >= 1) room_.Former.clear();
}

/// The outlines of people and logos differ, so the former one fades away as the next one comes.
void Stage::DrawShown(Shown& shown, Area area) {
  bool isReady = shown.Picture.empty() || pictures_.Get(shown.Picture).IsReady;
  if (isReady) shown.Now = std::min(shown.Now + shown.Step, 1.f);
  if (!shown.Former.empty()) canvas_.Draw(pictures_.Get(shown.Former), area, 1 - shown.Now, peopleOrder);
  if (!shown.Picture.empty()) canvas_.Draw(pictures_.Get(shown.Picture), area, shown.Now, peopleOrder + 1);
  if (shown.Now >= 1) shown.Former.clear();
}

/// Cloths sway, straps swing, lamps breathe: so little that it's only noticed when it stops.
void Stage::DrawLiving(const std::string& room, float alpha, int order, bool isBehind, float down, bool isStill) {
  auto turn = [this](float seconds) { return std::sin(float(frame_) / 60 / seconds * 2 * 3.14159f); };
  auto name = std::string_view(room).substr(room.find('/') + 1);  // without its language
  for (auto& [place, piece] : living_) {
    if (place != name) continue;
    auto& picture = pictures_.Get(piece.Picture);
    float lean = piece.Motion == "sway"    ? 0.012f * turn(6) * float(picture.Height)
                 : piece.Motion == "swing" ? 0.035f * turn(4) * float(picture.Height)
                                           : 0;
    float light = piece.Motion == "breathe" ? 0.5f + 0.5f * turn(4) : 1;
    canvas_.DrawLeaning(picture, {piece.X, piece.Y + down, 0, 0}, isStill ? 0 : lean, alpha * light, order, isBehind);
  }
}

void Stage::DrawCard() {
  constexpr float middle = 537, dimmed = 0.62f;
  if (card_.empty() || !pictures_.Get(card_).IsReady) return;
  cardOpenness_.Move();
  float dark = dimmed * cardOpenness_.Now;
  canvas_.Fill(wholePicture, GetShade(), dark, dark, shadeOrder);
  auto& picture = pictures_.Get(card_);
  float width = float(picture.Width), height = float(picture.Height);
  DrawOpening(card_, {960 - width / 2, middle - height / 2, width, height}, cardOpenness_.Now, windowOrder);
}

/// Cloth unrolls from its upper edge, enamel climbs the hill.
void Stage::DrawOpening(const std::string& name, Area area, float openness, int order) {
  auto& picture = pictures_.Get(name);
  float open = EaseOut(openness);
  bool climbs = window_.Motion == "climb";
  if (climbs) area.X -= 96 * (1 - open), area.Y += 48 * (1 - open);
  float height = area.Height > 0 ? area.Height : float(picture.Height);
  canvas_.DrawPart(picture, area, climbs ? std::min(1.f, openness * 2) : 1, order, climbs ? 1e6f : height * open);
}

void Stage::DrawWindow() {
  float step = 1 / (60 * openSeconds);
  openness_ = std::clamp(openness_ + (isWindowOpen_ ? step : -1.5f * step), 0.f, 1.f);
  if (openness_ <= 0 || isWindowHidden_) return;

  float alpha = std::min(1.f, openness_ * 2);
  if (shade_) {
    canvas_.Fill({-210, 700 + lower_, 2340, 336}, *shade_, 0, alpha, shadeOrder);
    canvas_.Fill({-210, 1036 + lower_, 2340, 600}, *shade_, alpha, alpha, shadeOrder);
  }
  if (!window_.Picture.empty())
    DrawOpening(window_.Picture, {window_.X, window_.Y + lower_, 0, 0}, openness_, windowOrder);
  DrawSpeech(openness_ >= 1 ? 1 : 0);
}

float Stage::GetLineHeight() const { return text_.LineHeight * textScale_; }

/// Smaller lines have their middle where that of the usual two is.
float Stage::GetFirstBaseline() const {
  constexpr float heightOfLetters = 0.35f;  // from the base line to their middle
  float lines = float(std::max(lines_.size(), size_t(1)));
  float usual = text_.LineHeight / 2 - text_.Size * heightOfLetters;
  float other = (lines - 1) * GetLineHeight() / 2 - text_.Size * textScale_ * heightOfLetters;
  return text_.Y + lower_ + (textScale_ == 1 ? 0 : usual - other);
}

void Stage::DrawSpeech(float alpha) {
  canvas_.SetBox(Canvas::Speech, alpha, textOrder);
  canvas_.SetBox(Canvas::Label, alpha, textOrder);
  if (alpha <= 0) return;
  if (!speaker_.empty()) {
    if (!label_.Picture.empty())
      canvas_.Draw(pictures_.Get(label_.Picture), {label_.X, label_.Y + lower_, 0, 0}, 1, labelOrder);
    canvas_.WriteCentred(speaker_, name_.X, name_.Y + lower_, name_.Size, Weight::Bold, name_.Color, 1, Canvas::Label);
  }

  written_ += pace_;
  float before = 0, baseline = GetFirstBaseline(), size = text_.Size * textScale_;
  for (auto& line : lines_) {
    float x = text_.X;
    for (size_t i = 0; i < line.size(); ++i) {  // each letter takes a few frames to appear
      float age = (written_ - before - float(i)) / 3;
      if (age <= 0) break;
      canvas_.Write({&line[i], 1}, x, baseline, size, Weight::Regular, text_.Color, std::min(age, 1.f), Canvas::Speech);
      x += GetWidth({&line[i], 1}, size, Weight::Regular);
    }
    before += float(line.size());
    baseline += GetLineHeight();
  }

  if (!isNextShown_ || !IsWritten() || next_.Picture.empty()) return;
  float time = float(frame_ % 96) / 60, dip = 0, glow = 1;  // a round takes 1.6 seconds
  if (next_.Motion == "dip" && time < 0.8f) dip = 10 * std::abs(std::sin(time * 2.5f * 3.14159f));
  if (next_.Motion == "glow") glow = 0.7f + 0.3f * std::sin(time / 1.6f * 2 * 3.14159f);
  canvas_.Draw(pictures_.Get(next_.Picture), {next_.X, next_.Y + lower_ + dip, 0, 0}, glow, labelOrder);
  if (isAuto_ && nextApart_ > 0)  // in turn with the first one
    canvas_.Draw(pictures_.Get(next_.Picture), {next_.X - nextApart_, next_.Y + lower_, 0, 0}, 1.4f - glow, labelOrder);
}

/// Something wide keeps off the rows, which may lean towards it.
void Stage::DrawBesideRows() {
  constexpr float left = 72, widest = 840, gap = 24, middle = 399;
  if (rows_.empty() || rows_[size_t(highlighted_)].Picture.empty()) return;
  auto& picture = pictures_.Get(rows_[size_t(highlighted_)].Picture);
  Area area{beside.X, beside.Y + lower_, 0, 0};
  if (picture.Width > picture.Height) {
    float lastX = GetRowPlace(firstRow_ + GetRowsInView() - 1).X;
    float rows = std::min(GetRowPlace(firstRow_).X, lastX) - halfRowWidth, width = std::min(widest, rows - gap - left);
    float height = width * picture.Height / picture.Width;
    area = {left, middle - height / 2, width, height};
  }
  canvas_.Draw(picture, area, 1, besideOrder);
}

/// Pale words are what can't be chosen, or was. Where more follow, the last one in view points there.
void Stage::DrawRows() {
  DrawBesideRows();
  auto& look = rowKind_ == RowKind::Title ? titleLook_ : rowLook_;
  constexpr float size = 40, widest = 680, besideArrow = 640, arrowSize = 24, arrowAt = 336;
  if (!rows_.empty()) canvas_.SetBox(Canvas::Rows, 1, rowOrder + 2);  // games write there, too
  int last = firstRow_ + GetRowsInView() - 1;
  for (int i = firstRow_; i <= last; ++i) {
    bool isLit = i == highlighted_;
    bool hasMore = (i == firstRow_ && i > 0) || (i == last && i + 1 < int(rows_.size()));
    auto [x, y] = GetRowPlace(i);
    if (!look.Picture.empty() && (isLit || rowKind_ == RowKind::Answers)) {
      auto& picture = pictures_.Get(look.Picture + (isLit ? "-lit" : ""));
      float width = float(picture.Width), height = float(picture.Height) * GetRowHeight();
      canvas_.Draw(picture, {x - width / 2, y - height / 2, width, height}, hasMore && !isLit ? 0.8f : 1,
                   rowOrder + isLit);
    }
    auto& row = rows_[size_t(i)];
    float fitting =
        size * std::min(1.f, (hasMore ? besideArrow : widest) / std::max(GetWidth(row.Text, size, Weight::Bold), 1.f));
    canvas_.Write(row.Text, x + look.TextX, y + 14, fitting, Weight::Bold, isLit ? look.LitColor : look.Color,
                  row.WasTaken ? 0.6f : 1, Canvas::Rows);
    if (hasMore && !isLit)
      canvas_.Write(i == last ? u"▼" : u"▲", x + arrowAt, y + 14, arrowSize, Weight::Bold, look.Color, 1, Canvas::Rows);
  }
}

void Stage::DrawNotice() {
  constexpr float stays = 2.5f, comes = 0.2f;
  canvas_.SetBox(Canvas::Notice, notice_.empty() ? 0 : 1, noticeOrder + 2);
  if (noticeCard_.empty()) return;
  auto& picture = pictures_.Get(languageFolder_ + noticeCard_);
  if (!picture.IsReady) return;
  noticeAge_ += 1 / 60.f;
  float shown = EaseOut(std::clamp(std::min(noticeAge_, stays + 2 * comes - noticeAge_) / comes, 0.f, 1.f));
  auto& look = noticeLook_;
  Area card{look.X, 0, float(picture.Width), float(picture.Height)};
  if (!isNoticeBeside_) card.X = (1920 - card.Width) / 2;
  card.Y = (shown - 1) * card.Height - lower_;
  canvas_.Draw(picture, card, 1, noticeOrder);
  if (!notice_.empty()) {
    float aside = card.X - look.X;
    Area area{look.Picture.X + aside, look.Picture.Y + card.Y, look.Picture.Width, look.Picture.Height};
    canvas_.Turn(-8, {area.X + area.Width / 2, area.Y + area.Height / 2});
    canvas_.Draw(pictures_.Get(noticePicture_), area, 1, noticeOrder + 1);
    canvas_.Turn();
    canvas_.Write(notice_, look.TextX + aside, card.Y + look.Y, look.Size, Weight::Bold, look.Color, 1, Canvas::Notice);
  }
  if (shown <= 0) noticeCard_.clear(), notice_.clear();
}

/// In place of the small buttons above the window, and with it; otherwise at the lower edge. Whoever has buttons in
/// hand always reads that the story goes on by itself.
void Stage::DrawHints() {
  bool hasHints = hintPlace_.Right > 0;  // a story may bring none
  if (!hasHints || (!areHintsShown_ && !(isAuto_ && tellsAuto_ && isNextShown_))) return;
  bool isLow = openness_ <= 0;
  if ((isLow || isWindowHidden_) && hint_.empty()) return;
  auto* reading = isAuto_ ? "hint-auto" : hasWayBack_ ? "hint-again" : "hint-read";
  auto name = languageFolder_ + (hint_.empty() ? reading : hint_);
  float alpha = isLow ? 1 : std::min(1.f, openness_ * 2), right = isLow ? hintPlace_.LowRight : hintPlace_.Right;
  for (auto* device : Pictures::Devices) {
    auto& picture = pictures_.Get(name + device);
    float y = isLow ? 1080 - float(picture.Height) : hintPlace_.Y;
    canvas_.Draw(picture, {right - float(picture.Width), y + lower_, 0, 0}, alpha, windowOrder - 1);
  }
}

}  // namespace Kas::Standin
