#include <fmt/format.h>

#include <utility>

#include "protocol/game_ka2/Adventure.h"
#include "standin/games/PageGame.h"
#include "standin/menus/SecondMenu.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: the machine on the platform. It costs more than the capsule drum, but the player chooses.
class VendingMachine : public PageGame {
 public:
  VendingMachine(Menus& menus, const Line& line)
      : PageGame(menus, line), gifts_(GetRows("gifts")), belongings_(session_), window_(menus) {}

 private:
  using Mode = enum GameKa2::Ka2AdvVending::Mode;
  using enum Mode;
  static constexpr int price = 2;

  void Enter() override;
  Answer Ask() override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void Buy(size_t place);
  void Take(size_t place);
  std::string GetQuestion(size_t place) const;
  Menus::Entries GetList();
  void SetMode(Mode mode, float seconds) { frames_.SetModeAndWait(state_.Ka2AdvVending.Mode, mode, seconds); }

  std::vector<const Line*> gifts_;
  Belongings belongings_;
  SecondMenu window_;
  bool hasBought_ = false;
};

static const RegisterGame<VendingMachine> registered("open machine", RegisterGameBase::Second);

void VendingMachine::Enter() {
  session_.Stage.SetPerson("");
  GiveFirstBeads(Key::KnowsMachine, price);
  belongings_.UpdateFrameState();
  if (!session_.HasScreens) return;
  auto& items = state_.Ka2AdvVending.Items;
  items.clear();
  for (int i = 0; i < int(gifts_.size()); ++i) {
    auto name = ToUtf16(session_.Localize(gifts_[size_t(i)]->Text));
    items.push_back({.Id = i, .Name = {name.begin(), name.end()}, .Price = price, .ItemNo = i + 1});
  }
  SetMode(EVendingStateLoading, 0.1f);
  SetMode(EVendingStateFrameIn, 0.1f);
  SetMode(EVendingStateFrameInWait, 0.4f);
  SetMode(EVendingStateMain, 0.02f);
}

void VendingMachine::Leave() {
  if (state_.Ka2AdvVending.Mode == EVendingStateInit) return;  // no screen is open, as after loading a save
  SetMode(EVendingStateFrameOut, 0.4f);
  state_.Ka2AdvVending = {};
  frames_.Next();
  if (!std::exchange(hasBought_, false)) return;
  ShowWord("bought");
  session_.Stage.Window.Close();
}

MiniGame::Answer VendingMachine::Ask() {
  if (!session_.HasScreens) {
    menus_.Browse([this] { return GetList(); });
    return MakeLeaveAnswer();
  }
  for (size_t selected = 0; !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    if (auto request = frames_.Find<GameKa2::Ka2UpdateAdvVendingRequest>()) selected = size_t(request->Select);
    if (frames_.IsPressed(CtrlMenuEnter) && selected < gifts_.size()) Buy(selected);
    if (!frames_.IsPressed(CtrlShowHandbook)) continue;
    SetMode(EVendingStatePocketBookInInit, 0.1f);
    menus_.OpenMachinesMenu();
    SetMode(EVendingStateMain, 0.1f);
  }
  return MakeLeaveAnswer();
}

void VendingMachine::Buy(size_t place) {
  SetMode(EVendingStateBuyWindow, 0.1f);
  if (belongings_.GetCoins() < price) {
    window_.Refuse(session_.GetWord("too-few", price), price);
  } else if (window_.Ask(GetQuestion(place), price) && belongings_.Pay(price)) {
    Take(place);
    SetMode(EVendingStateGet, 0.3f);
    while (!frames_.IsPressed(CtrlMenuEnter) && !frames_.IsPressed(CtrlMenuBack)) frames_.Next();
  }
  SetMode(EVendingStateMain, 0.1f);
}

/// Returns the question before the player pays, which says who would like the gift.
std::string VendingMachine::GetQuestion(size_t place) const {
  auto wish = belongings_.GetWish(*gifts_[place]);
  return wish + (wish.empty() ? "" : "\n") + std::string(session_.GetWord("buy-gift"));
}

void VendingMachine::Take(size_t place) {
  hasBought_ = true;
  auto gift = Key::Gift + gifts_[place]->Arguments[0];
  session_.Profile.Set(gift, session_.Profile.Get(gift) + 1);
  belongings_.UpdateFrameState();
  session_.Sounds.PlayGameSound(Sounds::Gift);
}

// ---- without the front end's screen

Menus::Entries VendingMachine::GetList() {
  Menus::Entries list;
  for (size_t i = 0; i < gifts_.size(); ++i) {
    std::string name(session_.Localize(gifts_[i]->Text)), text(GetText("gifts", gifts_[i]->Arguments[0] + "."));
    if (auto wish = belongings_.GetWish(*gifts_[i]); !wish.empty()) text += "\n" + wish;
    list.push_back({Menus::MakeRow(session_.GetNameWithPrice(name, price), text), [this, i, name] {
                      if (!menus_.ConfirmPurchase(name, "buy-gift", price) || !belongings_.Pay(price)) return false;
                      Take(i);
                      menus_.ShowText(fmt::format("{}\n{}", name, session_.GetWord("bought")));
                      return false;
                    }});
  }
  return list;
}

void VendingMachine::Draw(Canvas& canvas, Pictures& pictures) {
  if (!session_.HasScreens) DrawPurse(belongings_.GetCoins(), canvas, pictures);
}

}  // namespace Kas::Standin
