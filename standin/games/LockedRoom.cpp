#include "standin/games/LockedRoom.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>

#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game_ka2/Exploration.h"
#include "standin/FrontLayout.h"
#include "standin/HeldButton.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static bool IsNumber(std::string_view word) {
  return !word.empty() &&
         std::all_of(word.begin(), word.end(), [](unsigned char letter) { return std::isdigit(letter); });
}

bool LockedRoom::IsLocked(const Line& line) {
  return std::any_of(line.Options.begin(), line.Options.end(), [](auto& piece) {
    auto subjects = GetSubjects(piece);
    return std::any_of(subjects.begin(), subjects.end(), IsNumber);
  });
}

LockedRoom::LockedRoom(Menus& menus, const Line& line) : Look(menus, line) {
  for (auto& piece : line.Options)
    for (auto subject : GetSubjects(piece)) {
      bool isThing =
          !IsNumber(subject) && !IsInRoom(subject) && subject.find('+') == subject.npos && !IsAboutLeaving(subject);
      if (isThing && std::count(things_.begin(), things_.end(), subject) == 0) things_.emplace_back(subject);
    }
}

bool LockedRoom::IsInRoom(std::string_view name) const {
  if (name.find_first_of(",@") != name.npos) return true;
  auto* room = world_.GetRoom();
  return room &&
         std::any_of(room->Models.begin(), room->Models.end(), [&](auto& model) { return Matches(name, model.Name); });
}

// ---- the player's hands

MiniGame::Answer LockedRoom::Ask() {
  MarkOpened();
  for (;;) {
    if (Get(Key::Open) == Nothing && chosen_ < 0) {
      float formerPitch = world_.Camera.Pitch;
      if (auto answer = Step()) return *answer;
      if (!things_.empty()) FollowPush(formerPitch);
    } else {
      RunFrame();
      if (auto answer = FollowKeys()) return *answer;
      if (auto answer = FollowTouch()) return *answer;
    }
    for (auto& message : frames_.GetRequests())
      if (auto request = message.As<GameKa2::Ka2EscapeRequest>())
        if (auto answer = Follow(*request)) return *answer;
  }
}

/// A touch next to an open thing closes it. If nothing is open, the touch is meant for the room, and keys no longer
/// choose from the shelf. The same goes for a finger that turns the view.
std::optional<MiniGame::Answer> LockedRoom::FollowTouch() {
  if (!IsRoomTouched()) return {};
  auto request = frames_.Find<Game::SelectedModelRequest>();
  if (Get(Key::Open) != Nothing) {
    if (request && !IsHeldOverOpened()) OpenPanel(Nothing);
    return {};
  }
  chosen_ = -1;
  session_.Pointer.UsesKeys = false;
  auto* thing = request ? FindTouched(*request) : nullptr;
  return thing ? Touch(thing->Name) : std::nullopt;
}

/// A short push down leads to the shelf, and a short one up leads back, without turning the view. A long push turns the
/// view, and only leads to the shelf once the view can't go further down.
void LockedRoom::FollowPush(float formerPitch) {
  float& pitch = world_.Camera.Pitch;
  bool isDown = frames_.IsHeld(CtrlMenuDown);
  if (frames_.IsPressed(CtrlMenuDown)) push_ = Push{.From = formerPitch, .IsDown = true};
  if (frames_.IsHeld(CtrlMenuLeft) || frames_.IsHeld(CtrlMenuRight)) push_.reset();  // the player turns
  if (isDown && pitch == formerPitch) {
    chosen_ = 0;
    push_.reset();
  }
  if (!push_) return;
  if (isDown || frames_.IsHeld(CtrlMenuUp)) {
    ++push_->Frames;
    return;
  }
  if (push_->Frames < HeldButton::LongPress) {
    pitch = push_->From;
    SaveView();
    if (push_->IsDown) chosen_ = 0;
  }
  push_.reset();
}

/// A touch on the door opens the lock, which stays in view while somebody speaks of it.
std::optional<MiniGame::Answer> LockedRoom::Touch(const std::string& name) {
  auto opens = [&](const Line& piece) {
    auto subjects = GetSubjects(piece);
    return std::ranges::count(subjects, name) > 0 && std::ranges::any_of(subjects, IsNumber);
  };
  if (std::ranges::none_of(line_.Options, opens)) return Look::Touch(name);
  auto* piece = FindExactly(name);
  bool isSpokenOf = piece && !opens(*piece);
  OpenPanel(Lock, isSpokenOf);
  return isSpokenOf ? Look::Touch(name) : std::nullopt;
}

std::optional<MiniGame::Answer> LockedRoom::Follow(const GameKa2::Ka2EscapeRequest& request) {
  if (request.Open) return Use(request.SelectId);
  if (request.Useon) held_ = request.SelectId;
  if (request.PosX || request.PosY) hand_ = Canvas::FromCore({.X = float(request.PosX), .Y = float(request.PosY)});
  if (request.Useoff) {
    int other = IsHeldOverOpened() ? Get(Key::Open) - FirstThing : request.SelectId;
    return TryToUseOn(std::exchange(held_, -1), other);
  }
  if (request.Select) Turn(request.SelectId, 0);
  if (request.UpCursor) Turn(request.SelectId, 1);
  if (request.DownCursor) Turn(request.SelectId, -1);
  if (request.Enter && Get(Key::Open) == Lock) return Try();
  return {};
}

/// At the shelf, keys choose things until the player goes up. The button uses the chosen thing with the open one. If
/// that is impossible, or the player hasn't looked at the chosen thing yet, the button opens the chosen thing instead:
/// nobody solves a riddle by only looking at things.
std::optional<MiniGame::Answer> LockedRoom::FollowKeys() {
  int open = Get(Key::Open);
  int side = frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft);
  int direction = frames_.IsPressed(CtrlMenuUp) - frames_.IsPressed(CtrlMenuDown);
  int thing = open - FirstThing;
  if (frames_.IsPressed(CtrlMenuBack)) {
    OpenPanel(Nothing);
    if (thing >= 0 && session_.Pointer.UsesKeys) chosen_ = thing;
  } else if (open == Lock) {
    if (side || direction) Turn((Get(Key::Dial) + side + dialCount) % dialCount, direction);
    if (frames_.IsPressed(CtrlMenuEnter)) return Try();
  } else {
    int count = int(things_.size()), from = chosen_ >= 0 ? chosen_ : std::max(thing, 0);
    if (side) chosen_ = (from + side + count) % count;
    if (direction > 0 && open == Nothing) {
      chosen_ = -1;
      push_ = Push{.From = world_.Camera.Pitch};
    }
    if (!frames_.IsPressed(CtrlMenuEnter) || chosen_ < 0) return {};
    auto* piece = FindExactly(things_[size_t(chosen_)]);
    if (piece && !Get(Key::Seen + piece->Arguments[0])) return Use(chosen_);
    auto answer = IsToolFor(thing, chosen_) ? UseOn(thing, chosen_) : UseOn(chosen_, thing);
    return answer ? answer : Use(chosen_);
  }
  return {};
}

/// Whether the player holds a thing over the open one. The front end doesn't know of a thing that was opened with keys
/// or comes from a save, and reports the room behind it instead.
bool LockedRoom::IsHeldOverOpened() const {
  constexpr auto plate = FrontLayout::Plate;
  bool isOver = std::abs(hand_.X - 960) < plate.Width / 2 && hand_.Y > plate.Y && hand_.Y < plate.Y + plate.Height;
  return held_ >= 0 && Get(Key::Open) >= FirstThing && isOver;
}

/// Lets keys and pad start from the thing that is open.
void LockedRoom::MarkOpened() {
  int open = Get(Key::Open);
  chosen_ = session_.Pointer.UsesKeys && open >= FirstThing ? open - FirstThing : -1;
}

/// Makes no sound if somebody speaks of it, since the message window already makes one.
void LockedRoom::OpenPanel(int panel, bool isSpokenOf) {
  if (!isSpokenOf) session_.Sounds.Play(panel == Nothing ? Sounds::Press : Sounds::Window);
  Set(Key::Open, panel);
  MarkOpened();
  SetModes(true, false);
}

/// Opens a thing from the shelf. If the story has a piece for it, the player says something about it.
std::optional<MiniGame::Answer> LockedRoom::Use(int thing) {
  if (thing < 0 || thing >= int(things_.size())) return {};
  auto* piece = FindExactly(things_[size_t(thing)]);
  OpenPanel(FirstThing + thing, piece);
  if (piece) return Answer{things_[size_t(thing)], piece};
  return {};
}

bool LockedRoom::AreDifferentThings(int thing, int other) const {
  int count = int(things_.size());
  return thing >= 0 && thing < count && other >= 0 && other < count && thing != other;
}

/// Whether the story has a piece such as `pencil+ticket`, which changes the ticket.
bool LockedRoom::IsToolFor(int thing, int other) const {
  return AreDifferentThings(thing, other) && FindExactly(things_[size_t(thing)] + "+" + things_[size_t(other)]);
}

/// Uses two things with each other, and opens the thing that changes, whichever was laid on the other.
std::optional<MiniGame::Answer> LockedRoom::UseOn(int thing, int other) {
  if (!AreDifferentThings(thing, other)) return {};
  if (!IsToolFor(thing, other)) std::swap(thing, other);
  if (!IsToolFor(thing, other)) return {};
  auto combination = things_[size_t(thing)] + "+" + things_[size_t(other)];
  OpenPanel(FirstThing + other, true);
  return Answer{combination, FindExactly(combination)};
}

/// Uses one thing on another. If nothing comes of it, the player is told so.
std::optional<MiniGame::Answer> LockedRoom::TryToUseOn(int thing, int other) {
  auto answer = UseOn(thing, other);
  if (answer || !AreDifferentThings(thing, other)) return answer;
  session_.Sounds.PlayGameSound(Sounds::Miss);
  SetModes(true, true);
  ThinkWord("no-use");
  session_.Stage.Window.Close();
  SetModes(true, false);
  return {};
}

int LockedRoom::GetDigit(int dial) const {
  constexpr int first[] = {1, 9, 0, 0};
  return (first[dial] + Get(Key::DialTurned + std::to_string(dial))) % 10;
}

void LockedRoom::Turn(int dial, int direction) {
  if (dial < 0 || dial >= dialCount) return;
  session_.Sounds.Play(direction ? Sounds::Press : Sounds::Highlight);
  Set(Key::Dial, dial);
  auto name = Key::DialTurned + std::to_string(dial);
  Set(name, (Get(name) + direction + 10) % 10);
  roll_ = float(direction);
}

/// Tries the number that the dials show. Each wrong number counts as a mistake.
MiniGame::Answer LockedRoom::Try() {
  std::string number;
  for (int dial = 0; dial < dialCount; ++dial) number += std::to_string(GetDigit(dial));
  auto answer = Find(number);
  if (!answer.Piece || answer.Piece->Arguments[0] != "right") ++session_.Progress.Values[Key::Missed];
  return answer;
}

// ---- its screens

/// Keeps the open thing in view while somebody stands before it and speaks of it. Its picture may change then.
void LockedRoom::PrepareForScene() {
  SetModes(true, true);
  session_.Stage.KeepLayer([room = std::make_shared<LockedRoom>(menus_, line_)](Canvas& canvas, Pictures& pictures) {
    room->DrawPanel(canvas, pictures, Stage::BehindPeople);
  });
}

void LockedRoom::Show(Outcome outcome) {
  if (outcome == Outcome::Won) session_.Sounds.PlayGameSound(Sounds::Lock);
  else if (Get(Key::Open) == Lock) session_.Sounds.PlayGameSound(Sounds::Miss);  // a wrong number
  else Look::Show(outcome);
}

void LockedRoom::Leave() {
  Look::Leave();
  state_.Ka2ScriptData.SpfFlg[Game::SCDATA_SPF_ESCAPE_MODE / 32] = 0;
  state_.Ka2Escape = {};
}

void LockedRoom::SetModes(bool isRunning, bool isSpeaking) {
  using Mode = enum GameKa2::Ka2Escape::Mode;
  Look::SetModes(isRunning, isSpeaking);
  int open = Get(Key::Open);
  bool isTurnedOnScreen = session_.HasScreens && open == Lock;
  if (!isSpeaking && isTurnedOnScreen) Set(Key::Dial, 0);  // the arrows on the screen start at the first dial each time
  state_.Ka2ScriptData.SpfFlg[Game::SCDATA_SPF_ESCAPE_MODE / 32] = 1 << Game::SCDATA_SPF_ESCAPE_MODE % 32;
  state_.Ka2Escape.IsCenter = FindExactly("leave") == nullptr;
  state_.Ka2Escape.Mode = isSpeaking        ? Mode::EscapeScriptWait1
                          : open == Nothing ? Mode::EscapeStartWait
                          : open == Lock    ? Mode::EscapeNumberInputWait
                                            : Mode::EscapeItemDetail;
}

std::string LockedRoom::GetPicture(const std::string& thing) const {
  auto* piece = FindExactly(thing);
  size_t condition = piece ? piece->FindCondition() : 0;
  bool hasLook = piece && condition + 1 < piece->Arguments.size() && piece->Arguments[condition] == "if";
  return "games/" + thing + (hasLook ? "-" + piece->Arguments[condition + 1] : "");
}

static constexpr Area shelf = FrontLayout::Shelf;
static constexpr float step = FrontLayout::ShelfStep;

float LockedRoom::GetShelfTop() const { return shelf.Y + session_.Stage.GetBottomShift(); }

/// Whether the shelf covers this mark. To get at the thing behind it, the player looks down first.
bool LockedRoom::IsCovered(Point mark) const {
  constexpr float edge = 24, places = 6;
  return mark.Y > GetShelfTop() - edge && mark.X > shelf.X - edge && mark.X < shelf.X + places * step + edge;
}

void LockedRoom::Draw(Canvas& canvas, Pictures& pictures) {
  Look::Draw(canvas, pictures);
  constexpr int order = Stage::LayerOrder + 2;
  constexpr Rgb lamp{0xFF, 0xC6, 0x5A};
  float top = GetShelfTop();
  canvas.Draw(pictures.Get("games/shelf"), {shelf.X - 24, top - 24, 0, 0}, 1, order);
  if (chosen_ >= 0)
    canvas.Fill({shelf.X + step * float(chosen_), top, shelf.Width, shelf.Height}, lamp, 0.2f, 0.7f, order + 1);
  for (size_t i = 0; i < things_.size(); ++i) {
    bool isHeld = int(i) == held_;
    Area place{shelf.X + step * float(i), top, shelf.Width, shelf.Height};
    if (isHeld) place.X = hand_.X - shelf.Width / 2, place.Y = hand_.Y - shelf.Height / 2;
    canvas.Draw(pictures.Get(GetPicture(things_[i])), place, 1, order + (isHeld ? 10 : 2));
  }
  for (auto& piece : line_.Options) {  // preloads how things may look later
    size_t condition = piece.FindCondition();
    if (condition + 1 >= piece.Arguments.size() || piece.Arguments[condition] != "if") continue;
    for (auto& subject : GetSubjects(piece))
      if (std::find(things_.begin(), things_.end(), subject) != things_.end())
        pictures.Get(fmt::format("games/{}-{}", subject, piece.Arguments[condition + 1]));
  }
  roll_ = std::abs(roll_) < 0.15f ? 0 : roll_ - std::copysign(0.14f, roll_);
  DrawPanel(canvas, pictures, order + 2);
}

void LockedRoom::DrawPanel(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr Rgb pine{0x12, 0x3B, 0x36}, enamel{0xF8, 0xF0, 0xDA};
  int open = Get(Key::Open);
  if (open == Nothing || open >= FirstThing + int(things_.size())) return;  // a save may be of a story with more things
  canvas.Draw(pictures.Get("games/lock"), {FrontLayout::Plate.X, FrontLayout::Plate.Y, 0, 0}, 1, order);
  if (open >= FirstThing) {
    auto& picture = pictures.Get(GetPicture(things_[size_t(open - FirstThing)]));
    canvas.Draw(picture, {690, 108, 540, 504}, 1, order + 1);
    return;
  }

  canvas.SetBox(Canvas::Games, 1, order + 4);
  canvas.WriteCentred(ToUtf16(session_.Localize(line_.Text)), 960, 178, 44, Weight::Regular, pine, 1, Canvas::Games);
  for (int i = 0; i < dialCount; ++i) {
    constexpr auto dial = FrontLayout::Dial;
    float x = dial.X + 6 + FrontLayout::DialStep * float(i), middle = x + 72, y = dial.Y;
    bool isLit = i == Get(Key::Dial);
    if (isLit) canvas.Draw(pictures.Get("games/dial-lit"), {x - 118, y - 114, 0, 0}, 1, order + 1);
    else canvas.Draw(pictures.Get("games/dial"), {x - 8, y - 8, 0, 0}, 1, order + 2);
    auto write = [&](int digit, float baseline, float size, float alpha) {
      canvas.WriteCentred(ToUtf16(std::to_string((digit + 10) % 10)), middle, y + baseline, size, Weight::Bold,
                          isLit ? pine : enamel, alpha, Canvas::Games);
    };
    int digit = GetDigit(i);
    write(digit, 135 - (isLit ? roll_ * 36 : 0), 108, 1);
    write(digit + 1, 36, 40, 0.45f);  // next to the arrow that turns the dial there
    write(digit - 1, 184, 40, 0.45f);
  }
}

}  // namespace Kas::Standin
