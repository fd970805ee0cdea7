#include "standin/menus/PlainMenu.h"

#include <fmt/format.h>

#include "standin/menus/Gallery.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

/// Only what leads somewhere is offered.
FrontMenu::Choice PlainMenu::AskAtTitle() {
  for (;;) {
    std::vector<std::string_view> words{"new"};
    if (!session_.Kept.GetNewestSave().empty()) words.insert(words.begin(), "continue");
    if (belongings_.HasSaves()) words.push_back("load");
    if (!GetChapters().empty()) words.push_back("chapters");
    if (!GetMemories().empty()) words.push_back("memories");
    words.push_back("settings");
    std::vector<Stage::Row> rows;
    for (auto word : words) rows.push_back(Menus::MakeRow(session_.GetWord(word)));
    auto word = words[size_t(menus_.AskAtTitle(rows))];
    if (word == "new") return Choice::New;
    if (word == "continue") return Choice::Continue;
    if (word == "memories") return Choice::Memories;
    if (word == "settings") return Choice::Settings;
    if (word == "load") menus_.Load();
    if (word == "chapters") Browse([this] { return GetChapters(); });
  }
}

FrontMenu::Choice PlainMenu::ShowMain() {
  Browse([this] { return GetMemories(); });
  return Choice::Memories;
}

void PlainMenu::ShowOptions() {
  Browse([this] { return PlainBook(menus_).GetSettings(); });
}

void PlainMenu::Browse(const std::function<Entries()>& list) {
  auto logo = session_.Stage.GetLogo();
  session_.Stage.SetLogo("");
  menus_.Browse(list);
  session_.Stage.SetLogo(logo);
}

bool PlainMenu::Ask(std::string_view word) {
  bool isYes = false;
  std::string question(session_.GetWord(word));
  Browse([&] {
    auto take = [&](bool answer) { return [&isYes, answer] { return isYes = answer, true; }; };
    return Entries{{Menus::MakeRow(session_.GetWord("new"), question), take(true)},
                   {Menus::MakeRow(session_.GetWord("back"), question), take(false)}};
  });
  return isYes;
}

/// A chapter's parts, as the table of chapters names them.
Menus::Entries PlainMenu::GetChapters() const {
  Entries chapters;
  for (auto& line : session_.Script.Lines) {
    if (line.Command != "chapter") continue;
    auto save = belongings_.GetBeginning(line);
    auto* row = session_.Script.FindRow("chapters", line.Get(1));
    if (save.empty() || !row) continue;
    chapters.push_back({Menus::MakeRow(session_.In(row->Text)), [this, save] { return menus_.Restore(save), true; }});
  }
  return chapters;
}

// ---- what was met before

Menus::Entries PlainMenu::GetMemories() {
  Entries memories;
  auto add = [&](std::string_view word, bool isThere, auto open) {
    if (!isThere) return;
    memories.push_back({Menus::MakeRow(session_.GetWord(word)), [open] { return open(), false; }});
  };
  for (auto* table : {"evenings", "films", "music"}) {
    add(table, !GetGallery(table).empty(), [this, table] {
      auto music = session_.Sounds.GetMusic();
      menus_.Browse([this, table] { return GetGallery(table); });
      session_.Sounds.SetMusic(music);
    });
  }
  add("friends", !GetFriendships().empty(), [this] { menus_.Browse([this] { return GetFriendships(); }); });
  for (std::string_view page : {"pomeli", "paper", "drum", "machine", "novel"}) {
    bool isOpen = HasPage(page) && (page != "novel" || belongings_.HasSeenEnding());
    add(page, isOpen && session_.Kept.Get("scenes") > 0, [this, page] { PlayPage(page); });
  }
  return memories;
}

/// Of what was never met, only what can be bought.
Menus::Entries PlainMenu::GetGallery(const std::string& table) {
  Gallery gallery(session_, belongings_, table);
  Entries things;
  for (size_t i = 0; i < gallery.GetCount(); ++i) {
    auto flag = gallery.GetFlag(i);
    if (flag == Gallery::Locked) continue;
    bool isForSale = flag == Gallery::ForSale;
    auto name = isForSale ? fmt::format("{} ({})", gallery.GetName(i), gallery.GetPrice(i)) : gallery.GetName(i);
    things.push_back({Menus::MakeRow(name, gallery.GetText(i)), [this, gallery, i, isForSale]() mutable {
                        if (!isForSale || gallery.Buy(i)) PlayAtTitle([&] { gallery.Play(i); });
                        else session_.Sounds.Play(Sounds::Refusal);
                        return false;
                      }});
    things.back().Row.WasTaken = isForSale;
  }
  return things;
}

/// What was said when somebody got a gift.
Menus::Entries PlainMenu::GetFriendships() {
  Entries evenings;
  for (auto& person : belongings_.GetPeople())
    for (int number = 1; number <= belongings_.GetFriendship(person); ++number) {
      auto* row = session_.Script.FindRow("friendships", person);
      std::string text(row ? session_.In(row->Text) : "");
      evenings.push_back({Menus::MakeRow(session_.GetName(person), text), [this, person, number] {
                            PlayAtTitle([&] { belongings_.PlayEvening(person, number); });
                            return false;
                          }});
    }
  return evenings;
}

template <class Play>
void PlainMenu::PlayAtTitle(Play play) {
  auto room = session_.Stage.GetRoom();
  play();
  if (session_.Stage.GetRoom() != room) session_.Stage.SetRoom(room, 0.4f);
}

}  // namespace Kas::Standin
