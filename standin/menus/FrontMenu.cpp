#include "standin/menus/FrontMenu.h"

#include "standin/Saves.h"
#include "standin/menus/FirstMenu.h"
#include "standin/menus/PlainMenu.h"
#include "standin/menus/SecondMenu.h"

namespace Kas::Standin {

std::unique_ptr<FrontMenu> FrontMenu::Create(Menus& menus) {
  if (!menus.GetSession().HasScreens) return std::make_unique<PlainMenu>(menus);
  if (menus.GetSession().IsKa1) return std::make_unique<FirstMenu>(menus);
  return std::make_unique<SecondMenu>(menus);
}

FrontMenu::FrontMenu(Menus& menus)
    : menus_(menus),
      session_(menus.GetSession()),
      frames_(session_.Frames),
      state_(session_.Frames.State),
      belongings_(session_) {}

void FrontMenu::Run() {
  for (;;) {
    belongings_.UpdateFrameState();
    auto choice = AskAtTitle();
    if (choice == Choice::Memories) {  // its pages bring their own background
      auto& stage = session_.Stage;
      auto picture = stage.GetRoom(), logo = stage.GetLogo();
      choice = ShowMain();
      stage.SetRoom(picture, 0.4f);
      stage.SetLogo(logo);
    }
    if (choice == Choice::New && ConfirmNewStory()) return;
    if (choice == Choice::Continue) Saves(session_).Load(belongings_.GetLastPlace());
    if (choice == Choice::Settings) ShowOptions();
    if (choice == Choice::Languages) ShowLanguages();
  }
}

void FrontMenu::StartChapter(int chapter, int row) {
  auto save = belongings_.FindChapterSave(chapter, row);
  if (save.empty()) session_.Sounds.Play(Sounds::Refusal);
  else if (ConfirmLosingPlace("begin-here")) Saves(session_).Load(save);
}

const Line* FrontMenu::FindPage(std::string_view page) const {
  for (auto& line : session_.Script.Lines)
    if (line.Command == "open" && line.Get(0) == page) return &line;
  return nullptr;
}

void FrontMenu::PlayScene(std::string_view page) {
  size_t at = size_t(FindPage(page) - session_.Script.Lines.data());
  menus_.LeaveTitle();
  throw Jump{at - session_.Script.GetPlace(at).second};
}

void FrontMenu::PlayPage(std::string_view page) {
  auto room = session_.Stage.GetRoom();
  if (auto* line = FindPage(page)) session_.PlayLines({*line});
  if (session_.Stage.GetRoom() != room) session_.Stage.SetRoom(room, 0.4f);
  belongings_.UpdateFrameState();
}

}  // namespace Kas::Standin
