#include "standin/games/Debate.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "protocol/game/Trial.h"
#include "protocol/game_ka2/Trial.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int stay = 6 * 180;  // of a statement, in thirds of a frame
static constexpr std::string_view noTickets[] = {"late", "lost"};

Debate::Debate(Menus& menus, const Line& line, size_t mostTickets) : MiniGame(menus, line), aim_(session_) {
  auto isNamed = [&](const Line& piece, std::string_view clue) {
    auto subjects = GetSubjects(piece);
    return piece.Arguments[0] != "say" && std::count(subjects.begin(), subjects.end(), clue) > 0;
  };
  CheckSubjects("clues");
  size_t named = 0;
  for (auto& row : session_.Script.FindNamed("table", "clues")->Options) {
    auto& clue = row.Arguments[0];
    if (std::count(std::begin(noTickets), std::end(noTickets), clue)) continue;
    named += std::any_of(line_.Options.begin(), line_.Options.end(), [&](auto& piece) { return isNamed(piece, clue); });
    for (auto& piece : line_.Options)
      if (isNamed(piece, clue) && (piece.Arguments[0] == "right" || session_.Progress.GetValue(clue))) {
        tickets_.push_back(&row);
        break;
      }
  }
  if (tickets_.empty()) line.Refuse("nothing answers it");
  if (named > mostTickets) line.Refuse(fmt::format("it names {} clues, and has room for {}", named, mostTickets));
  // Nobody wins with what happens to lie in their hand.
  auto wrong = std::find_if_not(tickets_.begin(), tickets_.end(), [&](auto* ticket) {
    return std::any_of(line_.Options.begin(), line_.Options.end(), [&](auto& piece) {
      return piece.Arguments[0] == "right" && isNamed(piece, ticket->Arguments[0]);
    });
  });
  if (wrong != tickets_.end()) std::iter_swap(tickets_.begin(), wrong);
}

// ---- what is said

/// How wide its rows are, the title decides.
void Debate::ReadStatements() {
  for (auto* piece : GetPieces("say"))
    if (GetSubjects(*piece).empty()) chatter_.push_back(ToUtf16(session_.In(piece->Text)));
    else statements_.push_back(Read(*piece));
  if (statements_.empty()) line_.Refuse("nobody says anything");
  bool canBeHit = std::any_of(line_.Options.begin(), line_.Options.end(), [this](auto& piece) {
    return session_.In(piece.Text).find('[') != std::string_view::npos;
  });
  if (!canBeHit) line_.Refuse("what is to be hit stands in [ ]");
}

/// The weak word is never parted from itself: what is too long goes on a second row before it, or after it.
Debate::Statement Debate::Read(const Line& piece) const {
  auto text = ToUtf16(session_.In(piece.Text));
  Statement statement{.Person = std::string(piece.Get(1))};
  size_t start = text.find(u'['), end = text.find(u']');
  if (start == text.npos || end == text.npos) {
    for (auto& row : BreakLines(text, TextSize, Weight::Bold, GetRowWidth())) statement.Rows.push_back({{row}});
    return statement;
  }
  auto trim = [](std::u16string part) {
    while (part.ends_with(u' ')) part.pop_back();
    return part.substr(std::min(part.find_first_not_of(u' '), part.size()));
  };
  Part before{trim(text.substr(0, start))}, weak{text.substr(start + 1, end - start - 1), true},
      after{trim(text.substr(end + 1))};
  statement.IsWeak = true;
  Row row;
  for (auto& part : {before, weak, after}) {
    if (part.Text.empty()) continue;
    row.push_back(part);
    if (GetTextWidth(row) <= GetRowWidth() || row.size() == 1) continue;
    row.pop_back();
    statement.Rows.push_back(std::exchange(row, {part}));
  }
  statement.Rows.push_back(row);
  return statement;
}

float Debate::GetTextWidth(const Row& row) const {
  float width = 0;
  for (auto& part : row)
    width +=
        GetWidth(part.Text, TextSize, Weight::Bold) + (part.IsWeak ? 2 * Padding : 0) + (width > 0 ? Padding / 2 : 0);
  return width;
}

std::optional<Area> Debate::WriteRow(Canvas& canvas, const Row& row, float x, float baseline, Rgb ink, Rgb lit) const {
  std::optional<Area> marked;
  for (auto& part : row) {
    float width = GetWidth(part.Text, TextSize, Weight::Bold);
    if (part.IsWeak) {
      marked = Area{x, baseline - 60, width + 2 * Padding, 80};
      x += Padding;
    }
    canvas.Write(part.Text, x, baseline, TextSize, Weight::Bold, part.IsWeak ? lit : ink, 1, Canvas::Games);
    x += width + Padding / 2 + (part.IsWeak ? Padding : 0);
  }
  return marked;
}

const Debate::Statement& Debate::GetStatement(int before) const {
  int count = int(statements_.size());
  return statements_[size_t((Get(Key::Said) / stay + count - before) % count)];
}
float Debate::GetPart() const { return float(Get(Key::Said) % stay) / stay; }

int Debate::GetChatterNumber() const { return Get(Key::Said) / stay; }
const std::u16string* Debate::GetChatter() const {
  int number = GetChatterNumber();
  bool isLeftOut = HasSkill("quiet") && number % 2 == 1;
  if (chatter_.empty() || isLeftOut || number < Get(Key::Brushed)) return nullptr;
  return &chatter_[size_t(number) % chatter_.size()];
}

const Line& Debate::GetTicket(size_t behind) const {
  return *tickets_[(size_t(Get(Key::Ticket)) + behind) % tickets_.size()];
}

bool Debate::Target::Holds(Place place, float margin) const {
  float angle = Degrees * 0.017453292f, x = place.X - Middle.X, y = place.Y - Middle.Y;
  place = {Middle.X + x * std::cos(angle) + y * std::sin(angle), Middle.Y + y * std::cos(angle) - x * std::sin(angle)};
  return place.X > Area.X - margin && place.X < Area.X + Area.Width + margin && place.Y > Area.Y - margin &&
         place.Y < Area.Y + Area.Height + margin;
}

// ---- its screens

void Debate::SetPhase(Phase phase) {
  constexpr int ka1[] = {10, 11, 14, 15, 18, 19, 0}, ka2[] = {12, 14, 18, 19, 20, 21, 0};
  if (session_.IsKa1) state_.TrialData.Mode = decltype(state_.TrialData.Mode)(ka1[int(phase)]);
  else state_.Ka2HsTrial.Mode = decltype(state_.Ka2HsTrial.Mode)(ka2[int(phase)]);
}

void Debate::ShowRack(int mode) {
  constexpr int shown = 2, wholeRack = 9;
  auto set = [&](auto& rack) {
    rack.Mode = std::decay_t<decltype(rack.Mode)>(mode);
    rack.BMode = std::decay_t<decltype(rack.BMode)>(mode == shown ? shown : 0);
    auto place = [](auto& bullet, Area area) {
      constexpr float stretch = 1.5f;  // from the distance of the two points to what can be touched
      bullet.DispPosition = bullet.DispPosition2 = Canvas::ToCore({area.X, area.Y + area.Height / 2});
      bullet.DispPosition2.X += area.Width / stretch;
    };
    rack.CurrentBullet.Id = Get(Key::Ticket);
    place(rack.CurrentBullet, {96, 924 + session_.Stage.GetDrop(), 480, 96});
    rack.Bullets.clear();
    if (mode != wholeRack) return;
    for (size_t i = 0; i < tickets_.size(); ++i) {
      rack.Bullets.push_back({.Id = int(i), .Position = int(i)});
      place(rack.Bullets.back(), GetRowOnWholeRack(i));
    }
  };
  session_.IsKa1 ? set(state_.Ka1HsTrialBullet) : set(state_.Ka2HsTrialBullet);
}

void Debate::Enter() {
  session_.Stage.SetPerson("", 0);  // the debate has a place of its own for whoever speaks
  state_.ScriptCtr.NicoSilencerFlg = true;
  SetPhase(Phase::In);
  ShowRack(1);
  frames_.Pass(0.3f);
  SetPhase(Phase::Running);
  ShowRack(2);
}

void Debate::Show(Outcome outcome) {
  ShowRack(7);
  SetPhase(outcome == Outcome::Won      ? Phase::Hit
           : outcome == Outcome::Missed ? Phase::Missed
           : outcome == Outcome::Late   ? Phase::Late
                                        : Phase::Lost);
  frames_.Pass(0.6f);
  shot_ = -1;
}

void Debate::Leave() {
  SetPhase(Phase::Over);
  ShowRack(0);
  state_.ScriptCtr.NicoSilencerFlg = false;
}

std::vector<std::string_view> Debate::GetMoreHelp() const {
  if (chatter_.empty()) return {};
  return {"chatter", "hold"};
}

void Debate::Draw(Canvas& canvas, Pictures& pictures) {
  weak_.clear();
  chatterAt_.reset();
  if (!isRackOpen_) DrawStatements(canvas, pictures);  // their words would shine through
  DrawRack(canvas, pictures);
  if (shot_ >= 0) DrawShot(canvas, pictures);
  DrawHead(canvas, pictures);
  if (IsAiming() && !isRackOpen_) aim_.Draw(canvas, pictures, Stage::LayerOrder + 36);
}

// ---- the player's hands

MiniGame::Answer Debate::Ask() {
  for (;;) {
    Frame();
    Set(Key::Said, Get(Key::Said) + int(std::lround(GetPace() * 3 * session_.StatementSpeed)));
    aim_.Follow();
    SelectTicket();
    if (Brushes()) Set(Key::Brushed, GetChatterNumber() + (HasSkill("wide-sleeve") ? 2 : 1));  // and what comes next
    if (!IsShooting()) continue;
    Fly();
    float margin = HasSkill("steady") || HasSkill("steady-hand") ? 48 : 16;
    bool isCaught = chatterAt_ && chatterAt_->Holds(aimedAt_, 0) && !HasSkill("sharp");
    bool hits = std::any_of(weak_.begin(), weak_.end(), [&](auto& each) { return each.Holds(aimedAt_, margin); });
    if (hits && !isCaught) return Find(GetTicket().Arguments[0]);
    if (isCaught) Set(Key::Brushed, GetChatterNumber() + 1);
    session_.Sounds.Signal(Sounds::Miss);
    shot_ = -1;
  }
}

bool Debate::IsShooting() {
  if (!frames_.IsPressed(CtrlTrialShoot) && !aim_.IsPressed()) return false;
  aimedAt_ = aim_.At;
  return true;
}

/// What is said stands still meanwhile.
void Debate::Fly() {
  session_.Sounds.Play(Sounds::Choice);
  for (shot_ = 0; shot_ < 1; shot_ = std::min(shot_ + session_.ShotSpeed / 13, 1.f)) frames_.Next();
}

void Debate::SelectTicket() {
  auto update = frames_.Find<GameKa2::Ka2UpdateTrialRequest>();
  int count = int(tickets_.size());
  int step = frames_.IsPressed(CtrlTrialChangeBullet) || frames_.IsPressed(CtrlTrialNextBullet) ||
             (update && update->ChangeBullet);
  bool wantsAll = frames_.IsPressed(CtrlTrialPrevBullet) || (update && update->OpenBulletList);
  // The front end doesn't tell which of them a finger has touched: where there are several, all are shown.
  bool isTouched = step > 0 && !frames_.IsButtonHeld() && count > 2;
  if ((wantsAll || isTouched) && session_.HasScreens) return OpenRack();
  step -= wantsAll;
  if (step == 0) return;
  session_.Sounds.Play(Sounds::Highlight);
  Set(Key::Ticket, (Get(Key::Ticket) + count + step) % count);
  ShowRack(2);
}

/// A dash for each, the one in hand bright.
void Debate::DrawCount(Canvas& canvas, Place end, Rgb color, int order) const {
  constexpr float apart = 36, length = 26, height = 7;
  int count = int(tickets_.size());
  if (tickets_.size() <= SeenBehind + 1) return;
  for (int i = 0; i < count; ++i) {
    float alpha = i == Get(Key::Ticket) ? 1 : 0.4f;
    canvas.Fill({end.X - apart * float(count - i), end.Y, length, height}, color, alpha, alpha, order);
  }
}

void Debate::OpenRack() {
  isRackOpen_ = true;
  for (int mode : {8, 9}) {
    ShowRack(mode);
    frames_.Next();
  }
  int selected = 0;
  bool isClosed = false;
  auto follow = [&](auto request) {
    if (!request) return;
    selected = request->SelectLargeBulletNo;
    isClosed = request->CloseBulletList;
  };
  while (selected <= 0 && !isClosed) {
    Frame();
    follow(frames_.Find<Game::Ka1UpdateHsTrialBulletRequest>());
    follow(frames_.Find<GameKa2::Ka2UpdateTrialRequest>());
    isClosed |= IsRackClosedByKeys();
  }
  if (selected > 0 && size_t(selected) <= tickets_.size()) Set(Key::Ticket, selected - 1);
  session_.Sounds.Play(Sounds::Choice);
  isRackOpen_ = false;
  for (int mode : {12, 2}) {
    ShowRack(mode);
    frames_.Next();
  }
}

/// Whoever goes on with keys or a pad begins at the ticket in hand, and takes the one that they are on.
bool Debate::IsRackClosedByKeys() {
  Place way{float(frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft)),
            float(frames_.IsPressed(CtrlMenuDown) - frames_.IsPressed(CtrlMenuUp))};
  if (int next = FindOnWholeRack(way); next >= 0) {
    session_.Sounds.Play(Sounds::Highlight);
    Set(Key::Ticket, next);
  }
  return frames_.IsPressed(CtrlMenuEnter) || frames_.IsPressed(CtrlMenuBack);
}

/// The nearest one that way; -1 if there is none.
int Debate::FindOnWholeRack(Place way) const {
  constexpr float aside = 4;  // counts for more than ahead
  auto here = GetRowOnWholeRack(size_t(Get(Key::Ticket)));
  int found = -1;
  float nearest = std::numeric_limits<float>::max();
  for (size_t i = 0; i < tickets_.size(); ++i) {
    auto there = GetRowOnWholeRack(i);
    float x = there.X - here.X, y = there.Y - here.Y, ahead = way.X * x + way.Y * y;
    float distance = ahead + aside * std::abs(way.Y * x - way.X * y);
    if (ahead <= 0 || distance >= nearest) continue;
    nearest = distance;
    found = int(i);
  }
  return found;
}

/// A stroke through the chatter.
bool Debate::Brushes() const {
  if (!chatterAt_) return false;
  auto crosses = [&](auto request) {
    if (!request) return false;
    auto& stroke = request->SilencerTrajectory;
    return std::any_of(stroke.begin(), stroke.end(),
                       [&](auto& point) { return chatterAt_->Holds(Canvas::FromCore(point), 0); });
  };
  return crosses(frames_.Find<Game::Ka1UpdateHsTrialBulletRequest>()) ||
         crosses(frames_.Find<GameKa2::Ka2UpdateTrialRequest>()) ||
         (aim_.IsSteered() && frames_.IsPressed(CtrlTrialShootSilent));
}

}  // namespace Kas::Standin
