#include <fmt/format.h>

#include "protocol/game_ka2/Reports.h"
#include "standin/Notebook.h"
#include "standin/menus/Belongings.h"
#include "standin/menus/SecondMenu.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

Notebook::Page Notebook::ShowPeople() {
  enum { FrameIn = 3, Main = 5, Person = 8, Skills = 12, FrameOut = 16 };
  auto people = GetPeople();
  size_t shown = 0;
  auto& page = state_.Ka2PbReport.NowPage;
  bool isOpen = false;
  PageEnds ends(state_);
  LayerScope layer(session_.Stage, [&](Canvas& canvas, Pictures& pictures) {
    if (!DrawBackground(canvas, pictures)) return;
    canvas.Draw(pictures.Get("games/leaf"), {leaf.X, leaf.Y, 0, 0}, 1, Stage::LayerOrder);
    if (!people.empty()) DrawPerson(people[shown], size_t(page), isOpen ? nullptr : &pictures, canvas);
  });
  Enter(FrameIn);
  for (SetMode(Main);;) {
    if (isOpen) ends.Report(page == 0, size_t(page) + 1 >= GetPages(people[shown]).size());
    frames_.Next();
    if (WantsBack()) {
      if (!std::exchange(isOpen, false)) return Close(FrameOut);
      SetMode(Main);
    }
    if (isOpen && shown == 0 && frames_.IsPressed(CtrlLogicJump)) {
      isOpen = false;
      SetMode(Skills);
      ShowOwnSkills();
      isOpen = true;
      SetMode(Person);
    }
    auto request = frames_.Find<GameKa2::Ka2ReportViewRequest>();
    if (!request) continue;
    if (request->Enter && request->SelectId < 0) return Close(FrameOut, Page::ReportSkillEx);
    if (request->Enter && size_t(request->SelectId) < people.size()) {
      shown = size_t(request->SelectId);
      page = 0;
      isOpen = true;
      SetMode(Person);
    }
    if (!isOpen || !request->Select || request->Enter) continue;
    int pages = std::max(int(GetPages(people[shown]).size()), 1);
    page = (request->SelectId + pages) % pages;
  }
}

/// Draws a person's name, facts and story. Next to the list, also draws their photo, which open pages have on the left.
void Notebook::DrawPerson(const std::string& person, size_t page, Pictures* photos, Canvas& canvas) const {
  canvas.SetBox(Canvas::Games, 1, Stage::LayerOrder + 2);
  float x = leaf.X + (photos ? 414 : 54), y = leaf.Y + (photos ? 132 : 96);
  if (photos)
    canvas.Draw(photos->Get("games/photo-" + person), {leaf.X + 42, leaf.Y + 45, 0, 0}, 1, Stage::LayerOrder + 1);
  canvas.Write(ToUtf16(session_.GetName(person)), x, y, photos ? 44 : 60, Weight::Bold, ink, 1, Canvas::Games);
  auto facts = GetFacts(person);
  for (size_t i = 0; i < facts.size(); ++i) {
    auto question = ToUtf16(session_.GetWord(fmt::format("fact-{}", i)));
    canvas.Write(question, x, y += 58, 28, Weight::Bold, paleInk, 1, Canvas::Games);
    canvas.Write(ToUtf16(facts[i]), x, y += 44, 36, Weight::Bold, ink, 1, Canvas::Games);
  }
  auto pages = GetPages(person);
  if (photos) y = leaf.Y + 480;
  if (!pages.empty()) WriteText(canvas, pages[page % pages.size()], leaf.X + 54, y + 96, 756, ink);
}

void Notebook::ShowOwnSkills() {
  enum { List = 12, Leaf };
  auto entries = GetEntries("skills");
  Belongings belongings(session_);
  GameKa2::Ka2ReportSkillInfoList list;
  for (auto& entry : entries)
    list.SkillList.push_back(
        {.Id = entry.Id, .Name = GetName(entry), .IsGet = belongings.HasSkill(entry.Row->Arguments[0])});
  session_.FrontEnd.Write(list);
  for (bool isOpen = false;;) {
    frames_.Next();
    if (WantsBack()) {
      if (!std::exchange(isOpen, false)) return;
      SetMode(List);
    }
    auto request = frames_.Find<GameKa2::Ka2ReportSkillViewRequest>();
    if (!request || !request->Select) continue;
    for (size_t i = 0; i < entries.size(); ++i)
      if (entries[i].Id == request->SelectId) Describe<GameKa2::Ka2ReportSkillDetail>(entries[i], i);
    isOpen = true;
    SetMode(Leaf);
  }
}

template <class Detail>
void Notebook::Describe(const Entry& skill, size_t at) {
  session_.FrontEnd.Write(
      Detail{.Id = skill.Id, .No = int(at), .Name = GetName(skill), .Desc = GetText("skills", *skill.Row)});
}

/// Shows the skills that the conductor can learn for some tokens each.
Notebook::Page Notebook::ShowLessons() {
  enum { FrameIn = 3, Main = 5, Leaf, Asks = 8, Thanks, FrameOut };
  auto entries = GetEntries("skills");
  auto describe = [&](size_t at) { Describe<GameKa2::Ka2ReportSkillExDetail>(entries[at], at); };
  ListLessons(entries);
  for (size_t i = entries.size(); i-- > 0;) describe(i);  // the first one comes last, since it is selected
  Enter(FrameIn);
  size_t at = 0;
  int mode = Main;
  auto setMode = [&](int next, float seconds = 0) { SetMode(mode = next, seconds); };
  for (setMode(Main);;) {
    frames_.Next();
    if (WantsBack()) {
      if (mode == Main) return Close(FrameOut, Page::Report);
      setMode(mode == Asks ? Leaf : Main);
    }
    auto request = frames_.Find<GameKa2::Ka2ReportSkillExViewRequest>();
    int step = frames_.IsPressed(CtrlR) - frames_.IsPressed(CtrlL);
    if (entries.empty()) continue;
    if (mode == Asks && request && request->Enter) {
      bool isLearned = Learn(entries[at]);
      ListLessons(entries);  // before the page goes back to them
      if (isLearned) setMode(Thanks, 2.5f);
      setMode(Main);
      continue;
    }
    bool isChosen = request && (request->Select || request->Enter);
    for (size_t i = 0; i < entries.size() && isChosen; ++i)
      if (entries[i].Id == request->SelectId) at = i;
    if (mode == Leaf && step != 0) at = (at + entries.size() + size_t(step)) % entries.size();
    if (isChosen || (mode == Leaf && step != 0)) {
      describe(at);
      setMode(Leaf);
    }
    if (request && request->Buy) setMode(Asks);
  }
}

void Notebook::ListLessons(const std::vector<Entry>& entries) {
  Belongings belongings(session_);
  GameKa2::Ka2ReportSkillExInfoList list{.CostTokens = true};
  for (auto& entry : entries)
    list.SkillexList.push_back({.Id = entry.Id,
                                .Name = GetName(entry),
                                .Kakera = belongings.GetSkillPrice(),
                                .IsGet = belongings.HasSkill(entry.Row->Arguments[0])});
  session_.FrontEnd.Write(list);
}

/// Returns false if the skill is known already, or if there are too few tokens, which a window says.
bool Notebook::Learn(const Entry& lesson) {
  Belongings belongings(session_);
  int price = belongings.GetSkillPrice();
  auto& skill = lesson.Row->Arguments[0];
  if (belongings.HasSkill(skill)) return false;
  if (!belongings.Pay(price)) {
    SecondMenu(menus_).Refuse(session_.GetWord("too-few", price), price);
    return false;
  }
  belongings.SetSkill(skill, true);
  belongings.UpdateFrameState();
  session_.Sounds.PlayGameSound(Sounds::Gained);
  return true;
}

}  // namespace Kas::Standin
