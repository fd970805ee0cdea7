#include "standin/games/Debate.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "protocol/game/Trial.h"
#include "protocol/game_ka2/Trial.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int statementTime = 6 * 180;  // for how long a statement stays, in thirds of a frame
static constexpr std::string_view noTickets[] = {"late", "lost"};

Debate::Debate(Menus& menus, const Line& line, size_t maxTickets) : MiniGame(menus, line), aim_(session_) {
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
  if (tickets_.empty()) line.Fail("no clue answers it");
  if (named > maxTickets) line.Fail(fmt::format("it names {} clues, and has room for {}", named, maxTickets));
  // The first ticket in hand is a wrong one, so that nobody wins by chance.
  auto wrong = std::find_if_not(tickets_.begin(), tickets_.end(), [&](auto* ticket) {
    return std::any_of(line_.Options.begin(), line_.Options.end(), [&](auto& piece) {
      return piece.Arguments[0] == "right" && isNamed(piece, ticket->Arguments[0]);
    });
  });
  if (wrong != tickets_.end()) std::iter_swap(tickets_.begin(), wrong);
}

// ---- what is said

/// Needs GetRowWidth, which the derived class defines.
void Debate::ReadStatements() {
  for (auto* piece : GetPieces("say"))
    if (GetSubjects(*piece).empty()) chatter_.push_back(ToUtf16(session_.Localize(piece->Text)));
    else statements_.push_back(Read(*piece));
  if (statements_.empty()) line_.Fail("it needs a statement: * say PERSON");
  bool canBeHit = std::any_of(line_.Options.begin(), line_.Options.end(), [this](auto& piece) {
    return session_.Localize(piece.Text).find('[') != std::string_view::npos;
  });
  if (!canBeHit) line_.Fail("no statement has its weak word in [ ]");
}

/// The weak word is never broken: a statement that is too long is broken before it, or after it. A comma that follows
/// it stays with it, as no row may begin with one.
Debate::Statement Debate::Read(const Line& piece) const {
  auto text = ToUtf16(session_.Localize(piece.Text));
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
  size_t rest = std::min(text.find_first_not_of(u",.;:!?…、。，；：！？", end + 1), text.size());
  auto word = text.substr(start + 1, end - start - 1), marks = text.substr(end + 1, rest - end - 1);
  Part before{trim(text.substr(0, start))}, weak{word + marks, true}, after{trim(text.substr(rest))};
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
  std::optional<Area> weakArea;
  for (auto& part : row) {
    float width = GetWidth(part.Text, TextSize, Weight::Bold);
    if (part.IsWeak) {
      weakArea = Area{x, baseline - 60, width + 2 * Padding, 80};
      x += Padding;
    }
    canvas.Write(part.Text, x, baseline, TextSize, Weight::Bold, part.IsWeak ? lit : ink, 1, Canvas::Games);
    x += width + Padding / 2 + (part.IsWeak ? Padding : 0);
  }
  return weakArea;
}

const Debate::Statement& Debate::GetStatement(int before) const {
  int count = int(statements_.size());
  return statements_[size_t((Get(Key::Said) / statementTime + count - before) % count)];
}
float Debate::GetStatementProgress() const { return float(Get(Key::Said) % statementTime) / statementTime; }

int Debate::GetChatterNumber() const { return Get(Key::Said) / statementTime; }
const std::u16string* Debate::GetChatter() const {
  int number = GetChatterNumber();
  bool isLeftOut = HasSkill("quiet") && number % 2 == 1;
  if (chatter_.empty() || isLeftOut || number < Get(Key::Brushed)) return nullptr;
  return &chatter_[size_t(number) % chatter_.size()];
}

const Line& Debate::GetTicket(size_t behind) const {
  return *tickets_[(size_t(Get(Key::Ticket)) + behind) % tickets_.size()];
}

bool Debate::Target::Contains(Point point, float margin) const {
  float angle = Degrees * 0.017453292f, x = point.X - Middle.X, y = point.Y - Middle.Y;
  point = {Middle.X + x * std::cos(angle) + y * std::sin(angle), Middle.Y + y * std::cos(angle) - x * std::sin(angle)};
  return point.X > Area.X - margin && point.X < Area.X + Area.Width + margin && point.Y > Area.Y - margin &&
         point.Y < Area.Y + Area.Height + margin;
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
    auto setPosition = [](auto& bullet, Area area) {
      constexpr float stretch = 1.5f;  // ratio of the touch area's width to the distance of its two points
      bullet.DispPosition = bullet.DispPosition2 = Canvas::ToCore({area.X, area.Y + area.Height / 2});
      bullet.DispPosition2.X += area.Width / stretch;
    };
    rack.CurrentBullet.Id = Get(Key::Ticket);
    setPosition(rack.CurrentBullet, {96, 924 + session_.Stage.GetBottomShift(), 480, 96});
    rack.Bullets.clear();
    if (mode != wholeRack) return;
    for (size_t i = 0; i < tickets_.size(); ++i) {
      rack.Bullets.push_back({.Id = int(i), .Position = int(i)});
      setPosition(rack.Bullets.back(), GetRowOnWholeRack(i));
    }
  };
  session_.IsKa1 ? set(state_.Ka1HsTrialBullet) : set(state_.Ka2HsTrialBullet);
}

void Debate::Enter() {
  session_.Stage.SetPerson("", 0);  // the debate shows the speaker in a place of its own
  state_.ScriptCtr.NicoSilencerFlg = true;
  SetPhase(Phase::In);
  ShowRack(1);
  frames_.Wait(0.3f);
  SetPhase(Phase::Running);
  ShowRack(2);
}

void Debate::Show(Outcome outcome) {
  ShowRack(7);
  SetPhase(outcome == Outcome::Won      ? Phase::Hit
           : outcome == Outcome::Missed ? Phase::Missed
           : outcome == Outcome::Late   ? Phase::Late
                                        : Phase::Lost);
  frames_.Wait(0.6f);
  shotProgress_ = -1;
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
  weakWords_.clear();
  chatterTarget_.reset();
  if (!isRackOpen_) DrawStatements(canvas, pictures);  // otherwise, their words would show through the open rack
  DrawRack(canvas, pictures);
  if (shotProgress_ >= 0) DrawShot(canvas, pictures);
  DrawHeader(canvas, pictures);
  if (IsAiming() && !isRackOpen_) aim_.Draw(canvas, pictures, Stage::LayerOrder + 36);
}

// ---- the player's hands

MiniGame::Answer Debate::Ask() {
  for (;;) {
    RunFrame();
    Set(Key::Said, Get(Key::Said) + int(std::lround(GetPace() * 3 * session_.StatementSpeed)));
    aim_.Update();
    SelectTicket();
    // With this skill, the next chatter disappears as well.
    if (BrushesChatterAside()) Set(Key::Brushed, GetChatterNumber() + (HasSkill("wide-sleeve") ? 2 : 1));
    if (!IsShooting()) continue;
    FlyShot();
    float margin = HasSkill("steady") || HasSkill("steady-hand") ? 48 : 16;
    bool isCaught = chatterTarget_ && chatterTarget_->Contains(aimedAt_, 0) && !HasSkill("sharp");
    bool hits =
        std::any_of(weakWords_.begin(), weakWords_.end(), [&](auto& each) { return each.Contains(aimedAt_, margin); });
    if (hits && !isCaught) return Find(GetTicket().Arguments[0]);
    if (isCaught) Set(Key::Brushed, GetChatterNumber() + 1);
    session_.Sounds.PlayGameSound(Sounds::Miss);
    shotProgress_ = -1;
  }
}

bool Debate::IsShooting() {
  if (!frames_.IsPressed(CtrlTrialShoot) && !aim_.IsPressed()) return false;
  aimedAt_ = aim_.Position;
  return true;
}

/// Lets the shot fly, while the statements stand still.
void Debate::FlyShot() {
  session_.Sounds.Play(Sounds::Choice);
  for (shotProgress_ = 0; shotProgress_ < 1; shotProgress_ = std::min(shotProgress_ + session_.ShotSpeed / 13, 1.f))
    frames_.Next();
}

void Debate::SelectTicket() {
  auto update = frames_.Find<GameKa2::Ka2UpdateTrialRequest>();
  int count = int(tickets_.size());
  int step = frames_.IsPressed(CtrlTrialChangeBullet) || frames_.IsPressed(CtrlTrialNextBullet) ||
             (update && update->ChangeBullet);
  bool wantsAll = frames_.IsPressed(CtrlTrialPrevBullet) || (update && update->OpenBulletList);
  // The front end doesn't report which ticket a finger has touched. If there are more than two, the whole rack opens.
  bool isTouched = step > 0 && !frames_.IsButtonHeld() && count > 2;
  if ((wantsAll || isTouched) && session_.HasScreens) return OpenRack();
  step -= wantsAll;
  if (step == 0) return;
  session_.Sounds.Play(Sounds::Highlight);
  Set(Key::Ticket, (Get(Key::Ticket) + count + step) % count);
  ShowRack(2);
}

/// The dash for the ticket in hand is bright.
void Debate::DrawCount(Canvas& canvas, Point end, Rgb color, int order) const {
  constexpr float step = 36, length = 26, height = 7;
  int count = int(tickets_.size());
  if (tickets_.size() <= SeenBehind + 1) return;
  for (int i = 0; i < count; ++i) {
    float alpha = i == Get(Key::Ticket) ? 1 : 0.4f;
    canvas.Fill({end.X - step * float(count - i), end.Y, length, height}, color, alpha, alpha, order);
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
  auto readRequest = [&](auto request) {
    if (!request) return;
    selected = request->SelectLargeBulletNo;
    isClosed = request->CloseBulletList;
  };
  while (selected <= 0 && !isClosed) {
    RunFrame();
    readRequest(frames_.Find<Game::Ka1UpdateHsTrialBulletRequest>());
    readRequest(frames_.Find<GameKa2::Ka2UpdateTrialRequest>());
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

/// Lets keys and pad change the ticket in hand, starting from it. Returns whether they close the rack.
bool Debate::IsRackClosedByKeys() {
  Point direction{float(frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft)),
                  float(frames_.IsPressed(CtrlMenuDown) - frames_.IsPressed(CtrlMenuUp))};
  if (int next = FindOnWholeRack(direction); next >= 0) {
    session_.Sounds.Play(Sounds::Highlight);
    Set(Key::Ticket, next);
  }
  return frames_.IsPressed(CtrlMenuEnter) || frames_.IsPressed(CtrlMenuBack);
}

/// Returns the nearest ticket in this direction, or -1.
int Debate::FindOnWholeRack(Point direction) const {
  constexpr float sideWeight = 4;  // how much more a distance to the side counts
  auto current = GetRowOnWholeRack(size_t(Get(Key::Ticket)));
  int found = -1;
  float nearest = std::numeric_limits<float>::max();
  for (size_t i = 0; i < tickets_.size(); ++i) {
    auto candidate = GetRowOnWholeRack(i);
    float x = candidate.X - current.X, y = candidate.Y - current.Y, ahead = direction.X * x + direction.Y * y;
    float distance = ahead + sideWeight * std::abs(direction.Y * x - direction.X * y);
    if (ahead <= 0 || distance >= nearest) continue;
    nearest = distance;
    found = int(i);
  }
  return found;
}

/// Whether the player brushes the chatter aside, by a stroke through it or with a key.
bool Debate::BrushesChatterAside() const {
  if (!chatterTarget_) return false;
  auto crosses = [&](auto request) {
    if (!request) return false;
    auto& stroke = request->SilencerTrajectory;
    return std::any_of(stroke.begin(), stroke.end(),
                       [&](auto& point) { return chatterTarget_->Contains(Canvas::FromCore(point), 0); });
  };
  return crosses(frames_.Find<Game::Ka1UpdateHsTrialBulletRequest>()) ||
         crosses(frames_.Find<GameKa2::Ka2UpdateTrialRequest>()) ||
         (aim_.UsesKeys() && frames_.IsPressed(CtrlTrialShootSilent));
}

}  // namespace Kas::Standin
