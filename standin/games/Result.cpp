#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "standin/games/PageGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 1: how well each game of the Reading went, by the blue that it reached, and on the next page how well it ever
/// did.
class Result : public PageGame {
 public:
  Result(Menus& menus, const Line& line) : PageGame(menus, line) {
    for (auto* row : GetRows("result"))
      if (MiniGame::Exists(row->Arguments[0])) games_.push_back(row);
  }

 private:
  enum Mode { Opening = 1, Stamping = 4, Stamped = 6, Closing = 9 };
  static constexpr int deepestBlue = 9;

  void Enter() override;
  Answer Ask() override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;

  int GetPatience(const Line& game) const;
  int GetBlue(const Line& game) const { return std::clamp(2 * GetPatience(game) - 1, 1, deepestBlue); }
  int GetAverageBlue() const;
  std::string_view GetName(int blue) const { return GetText("result", fmt::format("blue-{}", blue)); }
  std::string_view GetRemark(int blue) const;

  std::vector<const Line*> games_;
  int stamps_ = 0;
  bool isBestPage_ = false;  // the second page
};

/// Returns the patience that was left when a game was won: the average, if there were several of a kind.
int Result::GetPatience(const Line& game) const {
  auto& name = game.Arguments[0];
  if (isBestPage_) return session_.Profile.Get(Key::Best + name);
  return session_.Progress.GetValue(Key::Won + name) / std::max(session_.Progress.GetValue(Key::Wins + name), 1);
}

int Result::GetAverageBlue() const {
  int sum = 0;
  for (auto* game : games_) sum += GetBlue(*game);
  return games_.empty() ? 1 : (sum + int(games_.size()) / 2) / int(games_.size());
}

/// The remark for this blue: the first row that reaches it.
std::string_view Result::GetRemark(int blue) const {
  for (auto* row : GetRows("result"))
    if (int upTo = std::atoi(row->Arguments[0].c_str()); upTo >= blue) return session_.Localize(row->Text);
  return "";
}

void Result::Enter() {
  constexpr float left = 522, right = 702;
  session_.Stage.SetPerson("");
  for (auto* game : games_) {
    auto best = Key::Best + game->Arguments[0];
    session_.Profile.Set(best, std::max(session_.Profile.Get(best), GetPatience(*game)));
  }
  session_.FrontEnd.Write(Game::ResultInfo{.NavigationPositonLeftX = left, .NavigationPositonRightX = right});
  state_.ScriptData.ResultMode = 1;
  frames_.SetModeAndWait(state_.UpdateResult.Mode, Opening, 0.5f);
}

/// A finger on the screen makes the stamps come faster.
MiniGame::Answer Result::Ask() {
  constexpr int allStamped = 20;
  state_.UpdateResult.Mode = Stamping;
  for (stamps_ = 0; stamps_ <= int(games_.size()); ++stamps_) {
    for (int i = 0; i < 30 && !frames_.IsHeld(CtrlTrialSpeedUp); ++i) frames_.Next();
    frames_.Next();
    session_.Sounds.PlayGameSound(Sounds::Stamp);
  }
  state_.UpdateResult.Phase = allStamped;
  frames_.Wait(0.1f);
  state_.UpdateResult.Mode = Stamped;
  do {
    RunPausedFrame();
    if (frames_.IsPressed(CtrlMenuLeft) || frames_.IsPressed(CtrlMenuRight)) isBestPage_ = !isBestPage_;
  } while (!frames_.IsPressed(CtrlMenuEnter));
  session_.Sounds.Play(Sounds::Choice);
  return MakeLeaveAnswer();
}

void Result::Leave() {
  frames_.SetModeAndWait(state_.UpdateResult.Mode, Closing, 0.3f);
  state_.UpdateResult = {};
  frames_.SetModeAndWait(state_.ScriptData.ResultMode, 0);
  session_.Progress.Values.erase(Key::WonBeads);
  for (auto* game : games_)
    for (auto* each : {Key::Won, Key::Wins}) session_.Progress.Values.erase(each + game->Arguments[0]);
}

void Result::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb ink{0x14, 0x1F, 0x45}, pale{0x3A, 0x5F, 0x8A}, cotton{0xF6, 0xEE, 0xDD}, night{0x0F, 0x18, 0x38};
  constexpr int order = Stage::LayerOrder;
  constexpr float x = 624, y = 186, columnWidth = 330;
  auto write = [&](std::string_view text, float left, float baseline, float size, Weight weight, Rgb color) {
    canvas.Write(ToUtf16(text), x + left, y + baseline, size, weight, color, 1, Canvas::Games);
  };
  auto writeCentred = [&](std::u16string_view text, float baseline, float size, Weight weight, Rgb color) {
    canvas.WriteCentred(text, x + 996, y + baseline, size, weight, color, 1, Canvas::Games);
  };
  auto draw = [&](const std::string& name, float left, float top, int level, float alpha = 1) {
    canvas.Draw(pictures.Get(name), {x + left, y + top, 0, 0}, alpha, order + level);
  };
  canvas.Fill({-210, -180, 2340, 1440}, night, 0.5f, 0.5f, order);
  canvas.Draw(pictures.Get("games/pole"), {-210, 168, 0, 0}, 1, order + 1);
  float bottomShift = session_.Stage.GetBottomShift();
  canvas.Draw(pictures.Get("nao"), {56, 110 + bottomShift, 0, 0}, 1, order + 1);
  canvas.Draw(pictures.Get("games/shade"), {-210, 700 + bottomShift, 2340, 560}, 1, order + 2);
  draw("games/sheet", -6, 0, 3);
  for (size_t i = 0; i < games_.size(); ++i) {
    float middle = 108 + 132 * float(i);
    write(session_.Localize(games_[i]->Text), 162, middle + 14, 40, Weight::Bold, ink);
    if (int(i) >= stamps_) continue;
    int blue = GetBlue(*games_[i]);
    auto name = GetName(blue);
    write(name, 756 - GetWidth(ToUtf16(name), 36, Weight::Regular), middle + 12, 36, Weight::Regular, pale);
    draw(fmt::format("games/stamp-{}", blue), 46, middle - 44, 4);
  }
  DrawHeader(canvas, pictures);
  if (stamps_ <= int(games_.size())) return;
  int average = GetAverageBlue();
  draw(fmt::format("games/whole-{}", average), 846, 60, 4);
  writeCentred(ToUtf16(fmt::format("{}", average)), 264, 150, Weight::Bold, average < 4 ? ink : cotton);
  auto name = ToUtf16(isBestPage_ ? GetText("result", "best") : GetName(average));
  writeCentred(name, 410, std::min(40.f, 40 * columnWidth / GetWidth(name, 40, Weight::Bold)), Weight::Bold, ink);
  draw("games/bead", 938, 448, 4, isBestPage_ ? 0 : 1);
  if (!isBestPage_)
    write(fmt::format("+{}", session_.Progress.GetValue(Key::WonBeads)), 994, 483, 40, Weight::Bold, ink);
  float baseline = 546;
  for (auto& row : BreakLines(ToUtf16(GetRemark(average)), 34, Weight::Regular, columnWidth)) {
    writeCentred(row, baseline, 34, Weight::Regular, pale);
    baseline += 46;
  }
}

static const RegisterGame<Result> registered("open result", RegisterGameBase::First);

}  // namespace Kas::Standin
