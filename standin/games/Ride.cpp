#include <algorithm>
#include <cmath>
#include <utility>

#include "protocol/game/ScriptFlags.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The Four-Second Passenger: up and down the hill, from stop to stop: "ride PLACE" begins there. The stops are the
/// rows of the table of places that are named below it, from the lowest up; "say" tells what stands in the table.
class Ride : public MiniGame {
 public:
  Ride(Menus& menus, const Line& line) : MiniGame(menus, line) {
    CheckSubjects("places");
    for (auto& row : session_.Script.FindNamed("table", "places")->Options)
      for (auto& piece : line.Options) {
        auto subjects = GetSubjects(piece);
        if (std::count(subjects.begin(), subjects.end(), row.Arguments[0]) == 0) continue;
        if (row.Arguments[0] == line.Get(0)) at_ = float(stops_.size());
        stops_.push_back(&row);
        break;
      }
    if (stops_.empty()) line.Refuse("there is no stop");
    if (Get(Key::Rides)) at_ = float(Get(Key::At)) / 100;
  }

 private:
  using State = decltype(state_.Ka2Tansaku.TansakuState);
  using NameMode = decltype(State::NameMode);

  float GetSeconds() const override { return 0; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome outcome) override {
    session_.Sounds.Play(Sounds::Choice);
    MakeWay();
    if (outcome == Outcome::Won) session_.Progress.Values.erase(Key::RideStop);
  }
  void Leave() override {
    state_.Ka2Tansaku.TansakuState = {};
    SetSpeaking(false);
  }
  /// The buttons stand where the window opens: first they go.
  void MakeWay() {
    SetSpeaking(true);
    frames_.Pass(0.4f);
  }
  void SetSpeaking(bool isSpeaking) {
    isSpeaking_ = isSpeaking;
    state_.Ka2ScriptData.SpfFlg[0] = isSpeaking << Game::SCDATA_SPF_MESS_DRAW;
  }
  void FollowMap();
  void Move();
  int FindTouchedStop() const;
  static Place GetPlace(float stop) { return {190 + 334 * stop, 952 - 167 * stop}; }
  Area GetName(size_t stop) const;  // where it's written; its lower edge is the baseline
  Area GetPlate() const;            // with the name of the stop where the car is
  bool IsAtStop() const { return std::abs(at_ - std::round(at_)) < 0.04f; }
  const Line& GetStop() const { return *stops_[size_t(std::lround(at_))]; }

  void Draw(Canvas& canvas, Pictures& pictures) override;

  std::vector<const Line*> stops_;
  float at_ = 0;  // stops from the lowest one
  int to_ = -1;   // where a button leads
  bool isSpeaking_ = false;
};

void Ride::Enter() {
  session_.Stage.SetPerson("");
  auto& state = state_.Ka2Tansaku.TansakuState;
  state.Initialized = true;
  state.PadType = decltype(State::PadType)::MapMove;
  frames_.Stay(state.ScrMode, decltype(State::ScrMode)::ScrFadein, 0.3f);
  state.ScrMode = decltype(State::ScrMode)::ScrDisp;
}

MiniGame::Answer Ride::Ask() {
  constexpr int told = 4;  // frames in which the front end may still press for the same tap
  bool getsOff = false;    // as soon as the car stands
  for (int quiet = 0;; --quiet) {
    Frame();
    int touched = FindTouchedStop();
    bool isHere = touched == std::lround(at_) && IsAtStop();
    if (touched >= 0 && !isHere) to_ = touched, quiet = told;
    FollowMap();
    Move();
    auto& state = state_.Ka2Tansaku.TansakuState;
    state.NameMode = IsAtStop() ? NameMode::Disp : NameMode::Out;
    getsOff |= isHere || (quiet <= 0 && frames_.IsPressed(CtrlMenuEnter));
    bool isOnWay = to_ >= 0 && at_ != float(to_);
    if (!IsAtStop() || isOnWay || !std::exchange(getsOff, false)) continue;
    if (auto answer = Find(GetStop().Arguments[0]); answer.Piece) return answer;
    auto* words = session_.Script.FindText("places", GetStop());
    if (!words) continue;
    MakeWay();
    Tell("", *words);
    session_.Stage.Window.Close();
    SetSpeaking(false);
  }
}

/// To the stop that was chosen there.
void Ride::FollowMap() {
  auto place = std::exchange(session_.Destination, "");
  for (size_t i = 0; i < stops_.size(); ++i)
    if (place == "@" + stops_[i]->Arguments[0]) to_ = int(i);
}

static constexpr float letters = 34;

Area Ride::GetName(size_t stop) const {
  auto place = GetPlace(float(stop));
  float width = GetWidth(ToUtf16(session_.In(stops_[stop]->Text)), letters, Weight::Bold);
  if (2 * stop + 1 == stops_.size()) place = {place.X + 92, place.Y + 52};  // the loop: below its rails
  float x = std::min(place.X + 44, 1850 - width);
  return {x, place.Y + (x < place.X + 44 ? 94 : 26) - letters, width, letters};
}

Area Ride::GetPlate() const {
  constexpr float lowest = 864;  // between the next stop's name and the signs
  auto car = GetPlace(at_);
  float beside = car.X + 96, x = std::min(beside, 1500.f);
  return {x, std::min(car.Y + (x < beside ? 108 : 40), lowest), 420, 92};  // below the car if there's no room beside it
}

/// By a tap on it, or on its name; -1 for none.
int Ride::FindTouchedStop() const {
  constexpr float reach = 100, around = 16;
  if (!frames_.GetTap()) return -1;
  auto tap = Canvas::FromCore(*frames_.GetTap());
  for (size_t i = 0; i < stops_.size(); ++i)
    if (auto place = GetPlace(float(i)); std::hypot(tap.X - place.X, tap.Y - place.Y) < reach) return int(i);
  for (size_t i = 0; i < stops_.size(); ++i) {
    auto name = IsAtStop() && stops_[i] == &GetStop() ? GetPlate() : GetName(i);
    float x = tap.X - name.X, y = tap.Y - name.Y;
    if (x > -around && x < name.Width + around && y > -around && y < name.Height + around) return int(i);
  }
  return -1;
}

/// The stick pulls the car along; let go, it rolls to the nearest stop. A button takes it to the next one, and further
/// with each press, also on the way, or while it's held.
void Ride::Move() {
  constexpr float fastest = 0.014f, rolls = 0.01f, atRest = 0.2f;  // a finger that taps moves a little
  float last = float(stops_.size() - 1), way = 0;
  if (auto hands = frames_.Find<Game::UpdateFrameRequest>()) way = hands->LstickX;
  if (std::abs(way) < atRest) way = 0;
  bool hasArrived = at_ == float(to_);
  auto isPressed = [&](auto... controls) {
    return ((hasArrived ? frames_.IsHeld(controls) : frames_.IsPressed(controls)) || ...);
  };
  int step = isPressed(CtrlMoveRight, CtrlMenuRight, CtrlMenuUp) - isPressed(CtrlMoveLeft, CtrlMenuLeft, CtrlMenuDown);
  if (step != 0) to_ = std::clamp((to_ >= 0 ? to_ : int(std::lround(at_))) + step, 0, int(last));
  if (way != 0) {
    to_ = -1;
    at_ = std::clamp(at_ + way * fastest, 0.f, last);
  } else {
    float to = to_ >= 0 ? float(to_) : std::round(at_);
    at_ = at_ < to ? std::min(at_ + rolls, to) : std::max(at_ - rolls, to);
  }
  Set(Key::Rides, 1);
  Set(Key::At, int(std::lround(at_ * 100)));
  session_.Progress.Values[Key::RideStop] = int(session_.Script.GetNumber("places", GetStop())) + 1;
}

void Ride::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, pine{0x12, 0x3B, 0x36};
  constexpr float tabs = 670;  // upper edge of what stands above the message window
  canvas.Draw(pictures.Get("games/hill-map"), {-210, -180, 0, 0}, 1, order);
  DrawHead(canvas, pictures);
  for (size_t i = 0; i < stops_.size(); ++i) {
    auto place = GetPlace(float(i));
    canvas.Draw(pictures.Get("games/stop"), {place.X - 28, place.Y - 28, 0, 0}, 1, order + 1);
    if (IsAtStop() && stops_[i] == &GetStop()) continue;
    auto name = GetName(i);
    float baseline = name.Y + name.Height;
    if (isSpeaking_ && baseline > tabs) continue;  // it would be cut
    canvas.Write(ToUtf16(session_.In(stops_[i]->Text)), name.X, baseline, letters, Weight::Bold, enamel, 1,
                 Canvas::Games);
  }
  auto car = GetPlace(at_);
  canvas.Draw(pictures.Get("games/hill-car"), {car.X - 190, car.Y - 200, 0, 0}, 1, order + 2);
  if (!IsAtStop() || isSpeaking_) return;
  auto plate = GetPlate();
  canvas.Draw(pictures.Get("games/plate"), {plate.X, plate.Y, 0, 0}, 1, order + 3);
  constexpr float widest = 246;
  auto name = ToUtf16(session_.In(GetStop().Text));
  float fitting = letters * std::min(widest / GetWidth(name, letters, Weight::Bold), 1.f);
  canvas.WriteCentred(name, plate.X + 217, plate.Y + 54, fitting, Weight::Bold, pine, 1, Canvas::Games);
}

static const RegisterGame<Ride> registered("ride", RegisterGameBase::Second);

}  // namespace Kas::Standin
