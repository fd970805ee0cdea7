#include <algorithm>
#include <cmath>
#include <utility>

#include "protocol/game/ScriptFlags.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: the car goes up and down the hill, from stop to stop. `ride PLACE` begins at that stop. The pieces below it
/// name the stops, which are rows of the table of places, from the lowest up; at those with `say`, the player reads the
/// table's text.
class Ride : public MiniGame {
 public:
  Ride(Menus& menus, const Line& line) : MiniGame(menus, line) {
    CheckSubjects("places");
    for (auto& row : session_.Script.FindNamed("table", "places")->Options)
      for (auto& piece : line.Options) {
        auto subjects = GetSubjects(piece);
        if (std::count(subjects.begin(), subjects.end(), row.Arguments[0]) == 0) continue;
        if (row.Arguments[0] == line.Get(0)) position_ = float(stops_.size());
        stops_.push_back(&row);
        break;
      }
    if (stops_.empty()) line.Fail("there is no stop");
    if (Get(Key::Rides)) position_ = float(Get(Key::At)) / 100;
  }

 private:
  using State = decltype(state_.Ka2Tansaku.TansakuState);
  using NameMode = decltype(State::NameMode);

  float GetSeconds() const override { return 0; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome outcome) override {
    session_.Sounds.Play(Sounds::Choice);
    HideButtons();
    if (outcome == Outcome::Won) session_.Progress.Values.erase(Key::RideStop);
  }
  void Leave() override {
    state_.Ka2Tansaku.TansakuState = {};
    SetSpeaking(false);
  }
  /// Hides the buttons before the message window opens in their place.
  void HideButtons() {
    SetSpeaking(true);
    frames_.Wait(0.4f);
  }
  void SetSpeaking(bool isSpeaking) {
    isSpeaking_ = isSpeaking;
    state_.Ka2ScriptData.SpfFlg[0] = isSpeaking << Game::SCDATA_SPF_MESS_DRAW;
  }
  void FollowMap();
  void Move();
  int FindTouchedStop() const;
  static Point GetPoint(float stop) { return {190 + 334 * stop, 952 - 167 * stop}; }
  Area GetName(size_t stop) const;  // where it's written; its bottom edge is the baseline
  Area GetPlate() const;            // with the name of the stop where the car is
  bool IsAtStop() const { return std::abs(position_ - std::round(position_)) < 0.04f; }
  const Line& GetStop() const { return *stops_[size_t(std::lround(position_))]; }

  void Draw(Canvas& canvas, Pictures& pictures) override;

  std::vector<const Line*> stops_;
  float position_ = 0;   // stops from the lowest one
  int targetStop_ = -1;  // the stop to which a touch or a button has sent the car
  bool isSpeaking_ = false;
};

void Ride::Enter() {
  session_.Stage.SetPerson("");
  auto& state = state_.Ka2Tansaku.TansakuState;
  state.Initialized = true;
  state.PadType = decltype(State::PadType)::MapMove;
  frames_.SetModeAndWait(state.ScrMode, decltype(State::ScrMode)::ScrFadein, 0.3f);
  state.ScrMode = decltype(State::ScrMode)::ScrDisp;
}

MiniGame::Answer Ride::Ask() {
  constexpr int lateFrames = 4;  // frames in which the front end may still report a press for the same tap
  bool getsOff = false;          // as soon as the car stands
  for (int ignoredFrames = 0;; --ignoredFrames) {
    RunFrame();
    int touched = FindTouchedStop();
    bool isHere = touched == std::lround(position_) && IsAtStop();
    if (touched >= 0 && !isHere) targetStop_ = touched, ignoredFrames = lateFrames;
    FollowMap();
    Move();
    auto& state = state_.Ka2Tansaku.TansakuState;
    state.NameMode = IsAtStop() ? NameMode::Disp : NameMode::Out;
    getsOff |= isHere || (ignoredFrames <= 0 && frames_.IsPressed(CtrlMenuEnter));
    bool isOnWay = targetStop_ >= 0 && position_ != float(targetStop_);
    if (!IsAtStop() || isOnWay || !std::exchange(getsOff, false)) continue;
    if (auto answer = Find(GetStop().Arguments[0]); answer.Piece) return answer;
    auto* words = session_.Script.FindText("places", GetStop());
    if (!words) continue;
    HideButtons();
    ShowText("", *words);
    session_.Stage.Window.Close();
    SetSpeaking(false);
  }
}

/// Sends the car to the stop that was chosen on the map.
void Ride::FollowMap() {
  auto place = std::exchange(session_.Destination, "");
  for (size_t i = 0; i < stops_.size(); ++i)
    if (place == "@" + stops_[i]->Arguments[0]) targetStop_ = int(i);
}

static constexpr float nameSize = 34;

Area Ride::GetName(size_t stop) const {
  auto point = GetPoint(float(stop));
  float width = GetWidth(ToUtf16(session_.Localize(stops_[stop]->Text)), nameSize, Weight::Bold);
  if (2 * stop + 1 == stops_.size()) point = {point.X + 92, point.Y + 52};  // the loop: below its rails
  float x = std::min(point.X + 44, 1850 - width);
  return {x, point.Y + (x < point.X + 44 ? 94 : 26) - nameSize, width, nameSize};
}

Area Ride::GetPlate() const {
  constexpr float maxY = 864;  // between the next stop's name and the signs
  auto car = GetPoint(position_);
  float besideX = car.X + 96, x = std::min(besideX, 1500.f);
  return {x, std::min(car.Y + (x < besideX ? 108 : 40), maxY), 420, 92};  // below the car if there's no room beside it
}

/// Returns the stop that was tapped, or whose name was, or -1.
int Ride::FindTouchedStop() const {
  constexpr float reach = 100, margin = 16;
  if (!frames_.GetTap()) return -1;
  auto tap = Canvas::FromCore(*frames_.GetTap());
  for (size_t i = 0; i < stops_.size(); ++i)
    if (auto point = GetPoint(float(i)); std::hypot(tap.X - point.X, tap.Y - point.Y) < reach) return int(i);
  for (size_t i = 0; i < stops_.size(); ++i) {
    auto name = IsAtStop() && stops_[i] == &GetStop() ? GetPlate() : GetName(i);
    float x = tap.X - name.X, y = tap.Y - name.Y;
    if (x > -margin && x < name.Width + margin && y > -margin && y < name.Height + margin) return int(i);
  }
  return -1;
}

/// The stick pulls the car along; once released, the car rolls to the nearest stop. A button sends the car to the next
/// stop, and one further with each press, even while it moves, or for as long as the button is held.
void Ride::Move() {
  constexpr float maxSpeed = 0.014f, rollSpeed = 0.01f, deadZone = 0.2f;  // a finger that taps moves a little
  float last = float(stops_.size() - 1), tilt = 0;
  if (auto request = frames_.Find<Game::UpdateFrameRequest>()) tilt = request->LstickX;
  if (std::abs(tilt) < deadZone) tilt = 0;
  bool hasArrived = position_ == float(targetStop_);
  auto isPressed = [&](auto... controls) {
    return ((hasArrived ? frames_.IsHeld(controls) : frames_.IsPressed(controls)) || ...);
  };
  int step = isPressed(CtrlMoveRight, CtrlMenuRight, CtrlMenuUp) - isPressed(CtrlMoveLeft, CtrlMenuLeft, CtrlMenuDown);
  if (step != 0)
    targetStop_ = std::clamp((targetStop_ >= 0 ? targetStop_ : int(std::lround(position_))) + step, 0, int(last));
  if (tilt != 0) {
    targetStop_ = -1;
    position_ = std::clamp(position_ + tilt * maxSpeed, 0.f, last);
  } else {
    float to = targetStop_ >= 0 ? float(targetStop_) : std::round(position_);
    position_ = position_ < to ? std::min(position_ + rollSpeed, to) : std::max(position_ - rollSpeed, to);
  }
  Set(Key::Rides, 1);
  Set(Key::At, int(std::lround(position_ * 100)));
  session_.Progress.Values[Key::RideStop] = int(session_.Script.GetRowIndex("places", GetStop())) + 1;
}

void Ride::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, pine{0x12, 0x3B, 0x36};
  constexpr float windowTop = 670;  // top edge of what is above the message window
  canvas.Draw(pictures.Get("games/hill-map"), {-210, -180, 0, 0}, 1, order);
  DrawHeader(canvas, pictures);
  for (size_t i = 0; i < stops_.size(); ++i) {
    auto point = GetPoint(float(i));
    canvas.Draw(pictures.Get("games/stop"), {point.X - 28, point.Y - 28, 0, 0}, 1, order + 1);
    if (IsAtStop() && stops_[i] == &GetStop()) continue;
    auto name = GetName(i);
    float baseline = name.Y + name.Height;
    if (isSpeaking_ && baseline > windowTop) continue;  // the window would cut it off
    canvas.Write(ToUtf16(session_.Localize(stops_[i]->Text)), name.X, baseline, nameSize, Weight::Bold, enamel, 1,
                 Canvas::Games);
  }
  auto car = GetPoint(position_);
  canvas.Draw(pictures.Get("games/hill-car"), {car.X - 190, car.Y - 200, 0, 0}, 1, order + 2);
  if (!IsAtStop() || isSpeaking_) return;
  auto plate = GetPlate();
  canvas.Draw(pictures.Get("games/plate"), {plate.X, plate.Y, 0, 0}, 1, order + 3);
  constexpr float maxWidth = 246;
  auto name = ToUtf16(session_.Localize(GetStop().Text));
  float fittingSize = nameSize * std::min(maxWidth / GetWidth(name, nameSize, Weight::Bold), 1.f);
  canvas.WriteCentred(name, plate.X + 217, plate.Y + 54, fittingSize, Weight::Bold, pine, 1, Canvas::Games);
}

static const RegisterGame<Ride> registered("ride", RegisterGameBase::Second);

}  // namespace Kas::Standin
