#include <fmt/format.h>

#include "protocol/game/Adventure.h"
#include "standin/games/PageGame.h"
#include "standin/menus/Belongings.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

/// Title 1: the page before the Reading, where the player puts on thimbles.
class Briefing : public PageGame {
 public:
  Briefing(Menus& menus, const Line& line) : PageGame(menus, line) {}

 private:
  enum State { Opening, Open, Main, Back = 7, Skills = 10, Closed = 22 };
  enum Choice { Thimbles = 1, Log, Begin };

  void SetState(State state, float seconds) {
    state_.ScriptCtr.BriefingState = state;
    frames_.Wait(seconds);
  }

  void Enter() override {
    if (!session_.HasScreens) return;
    session_.Stage.SetPerson("");
    state_.SkillInfo.clear();
    for (auto* row : GetRows("skills"))
      state_.SkillInfo.push_back({.Name = std::string(session_.Localize(row->Text)),
                                  .Equiped = Belongings(session_).HasSkill(row->Arguments[0])});
    state_.ScriptCtr.BriefingMode = 1;
    SetState(Opening, 0.1f);
    SetState(Open, 0.3f);
  }

  Answer Ask() override {
    if (!session_.HasScreens) return AskInList();
    for (state_.ScriptCtr.BriefingState = Main;;) {
      frames_.Next();
      auto request = frames_.Find<Game::UpdateBriefingRequest>();
      int choice = request ? request->Selected : 0;
      bool wantsMenu = WantsMenu();
      if (choice == 0 && !wantsMenu) continue;
      if (choice > 0) frames_.Wait(0.3f);  // until the button's own animation has ended
      if (choice == Begin) return MakeLeaveAnswer();
      if (choice == Thimbles) ChooseSkills();
      if (choice == Log) menus_.OpenLog();
      if (choice == 0) menus_.OpenMenu();
      SetState(Back, 0.1f);
      state_.ScriptCtr.BriefingState = Main;
    }
  }

  Answer AskInList() {
    auto choose = [this] {
      menus_.Browse([this] { return PlainBook(menus_).GetSkills(); });
      return false;
    };
    auto getRows = [&]() -> Menus::Entries {
      auto rows = GetRows("news");  // a story may have none
      std::string news(rows.empty() ? "" : session_.Localize(rows[0]->Text));
      constexpr std::string_view gap = "　";  // between sentences where the news runs along in one line
      if (auto end = news.find(gap); end != news.npos) news.replace(end, gap.size(), "\n");
      return {{Menus::MakeRow(session_.GetWord("begin"), news), [] { return true; }},
              {Menus::MakeRow(session_.GetWord("skills"), news), choose}};
    };
    menus_.Browse(getRows, 0, false);
    return MakeLeaveAnswer();
  }

  void Leave() override {
    if (!session_.HasScreens) return;
    SetState(Closed, 0.3f);
    frames_.SetModeAndWait(state_.ScriptCtr.BriefingMode, 0);
  }

  void ChooseSkills() {
    auto& skills = state_.SkillInfo;
    auto rows = GetRows("skills");
    Belongings belongings(session_);
    auto describe = [&] {
      bool isFull = belongings.IsHandFull();
      for (size_t i = 0; i < rows.size(); ++i) {
        skills[i].Desc = GetText("skills", rows[i]->Arguments[0] + ".");
        if (isFull && !skills[i].Equiped) skills[i].Desc += fmt::format("\n{}", session_.GetWord("hand-full"));
      }
    };
    describe();
    for (state_.ScriptCtr.BriefingState = Skills;;) {
      frames_.Next();
      auto request = frames_.Find<Game::UpdateBriefingRequest>();
      if (!request) continue;
      if (request->CancelRequest) return;
      auto at = size_t(request->SelectedSkill);
      if (!request->EquipRequest || at >= skills.size()) continue;
      if (!skills[at].Equiped && belongings.IsHandFull()) {
        session_.Sounds.Play(Sounds::Refusal);
        continue;
      }
      skills[at].Equiped = !skills[at].Equiped;
      belongings.SetSkill(rows[at]->Arguments[0], skills[at].Equiped);
      session_.Sounds.Play(Sounds::Choice);
      describe();
    }
  }

  void Draw(Canvas&, Pictures&) override {}
};

static const RegisterGame<Briefing> registered("open briefing", RegisterGameBase::First);

}  // namespace Kas::Standin
