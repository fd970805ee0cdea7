#include "standin/menus/PlainMenu.h"

#include <fmt/format.h>

#include <algorithm>

#include "standin/Saves.h"
#include "standin/menus/Gallery.h"
#include "standin/menus/PlainBook.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Rows that lead nowhere are left out, but not `load`: the front end may have saves that this core didn't write.
FrontMenu::Choice PlainMenu::AskAtTitle() {
  for (;;) {
    std::vector<std::string_view> words{"new", "load"};
    if (!belongings_.GetLastPlace().empty()) words.insert(words.begin(), "continue");
    if (!GetChapters().empty()) words.push_back("chapters");
    if (!GetMemories().empty()) words.push_back("memories");
    words.push_back("settings");
    words.push_back("quit");
    titleRow_ = menus_.AskAtTitle(menus_.GetRows(words), titleRow_);
    auto word = words[size_t(titleRow_)];
    if (word == "new") return Choice::New;
    if (word == "continue") return Choice::Continue;
    if (word == "memories") return Choice::Memories;
    if (word == "settings") return Choice::Settings;
    if (word == "load") Saves(session_).Load();
    if (word == "quit") menus_.AskToQuit();
    if (word == "chapters") Browse([this] { return GetChapters(); });
  }
}

FrontMenu::Choice PlainMenu::ShowMain() {
  Browse([this] { return GetMemories(); });
  return Choice::Memories;
}

/// If the player leaves the title from this list, the logo stays hidden.
void PlainMenu::Browse(const std::function<Entries()>& list) {
  auto logo = session_.Stage.GetLogo();
  session_.Stage.SetLogo("");
  menus_.Browse(list);
  session_.Stage.SetLogo(logo);
}

bool PlainMenu::Ask(std::string_view word) {
  auto logo = session_.Stage.GetLogo();
  session_.Stage.SetLogo("");
  bool isYes = menus_.Confirm(std::string(session_.GetWord(word)));
  session_.Stage.SetLogo(logo);
  return isYes;
}

/// Lists the parts of chapters at which the player can begin, by their names in the table `chapters`.
Menus::Entries PlainMenu::GetChapters() {
  Entries chapters;
  for (auto& line : session_.Script.Lines) {
    if (line.Command != "chapter" || line.GetNumber(0, 0) > float(Belongings::LastChapter)) continue;
    auto save = belongings_.GetSaveAtChapter(line);
    auto* row = session_.Script.FindRow("chapters", line.Get(1));
    if (save.empty() || !row) continue;
    chapters.push_back({Menus::MakeRow(session_.Localize(row->Text)), [this, save] {
                          if (ConfirmLosingPlace("begin-here")) Saves(session_).Load(save);
                          return false;
                        }});
  }
  return chapters;
}

// ---- what was met before

Menus::Entries PlainMenu::GetMemories() {
  Entries memories;
  auto add = [&](std::string_view word, bool hasContent, auto open) {
    if (!hasContent) return;
    memories.push_back({Menus::MakeRow(session_.GetWord(word)), [open] { return open(), false; }});
  };
  for (auto* table : {"evenings", "films", "music"}) {
    add(table, !GetGallery(table).empty(), [this, table] {
      auto music = session_.Sounds.GetMusic();
      menus_.Browse([this, table] { return GetGallery(table); });
      session_.Sounds.SetMusic(music);
    });
  }
  for (auto* table : {"sketches", "finest"})
    add(table, !GetPictures(table).empty(),
        [this, table] { menus_.Browse([this, table] { return GetPictures(table); }); });
  auto getPeople = [this] { return PlainBook(menus_).GetPeople(); };
  add("people", !getPeople().empty(), [this, getPeople] { menus_.Browse(getPeople); });
  add("friends", !GetFriendships().empty(), [this] { menus_.Browse([this] { return GetFriendships(); }); });
  for (std::string_view page : {"pomeli", "paper", "drum", "machine", "novel"}) {
    bool isOpen = HasPage(page) && (page != "novel" || belongings_.HasSeenEnding());
    add(page, isOpen && session_.Profile.Get(Key::Scenes) > 0, [this, page] { PlayPage(page); });
  }
  return memories;
}

/// Leaves out what the player hasn't met in the story, unless it can be bought.
Menus::Entries PlainMenu::GetGallery(const std::string& table) {
  Gallery gallery(session_, belongings_, table);
  Entries things;
  for (size_t i = 0; i < gallery.GetCount(); ++i) {
    auto flag = gallery.GetFlag(i);
    if (flag == Gallery::Locked) continue;
    bool isForSale = flag == Gallery::ForSale;
    auto name = isForSale ? session_.GetNameWithPrice(gallery.GetName(i), gallery.GetPrice(i)) : gallery.GetName(i);
    things.push_back({Menus::MakeRow(name, gallery.GetText(i)), [this, gallery, i, isForSale]() mutable {
                        if (!isForSale || Buy(gallery, i)) PlayAtTitle([&] { gallery.Play(i); });
                        return false;
                      }});
    things.back().Row.WasTaken = isForSale && gallery.GetPrice(i) > belongings_.GetCoins();
    if (!isForSale) things.back().Row.Picture = gallery.GetRoom(i);
  }
  return things;
}

bool PlainMenu::Buy(Gallery& gallery, size_t place) {
  return menus_.ConfirmPurchase(gallery.GetName(place), "buy", gallery.GetPrice(place)) && gallery.Buy(place);
}

/// Title 1's sketches are there from the beginning, its finest cloths after an ending. Pictures for sale aren't shown
/// before they are bought.
Menus::Entries PlainMenu::GetPictures(const std::string& table) {
  Gallery gallery(session_, belongings_, table);
  bool areSketches = table == "sketches";
  Entries pictures;
  if (session_.IsKa1 && !areSketches && !belongings_.HasSeenEnding()) return pictures;
  for (size_t i = 0; i < gallery.GetCount(); ++i) {
    auto flag = session_.IsKa1 && areSketches ? Gallery::Seen : gallery.GetFlag(i);
    if (flag == Gallery::Locked) continue;
    bool isForSale = flag == Gallery::ForSale;
    auto name = isForSale ? session_.GetNameWithPrice(gallery.GetName(i), gallery.GetPrice(i)) : gallery.GetName(i);
    auto text = isForSale ? "" : gallery.GetText(i);
    if (text.empty()) text = session_.GetWord("purse", belongings_.GetCoins());
    pictures.push_back({Menus::MakeRow(name, text)});
    auto& [row, open] = pictures.back();
    row.WasTaken = isForSale && gallery.GetPrice(i) > belongings_.GetCoins();
    if (isForSale) {
      open = [this, gallery, i]() mutable { return Buy(gallery, i), false; };
      continue;
    }
    row.Picture = areSketches ? GetSketch(i) : "finest/" + gallery.GetRow(i).Arguments[0];
    open = [this, picture = row.Picture] { return ShowLarge(picture), false; };
  }
  return pictures;
}

std::string PlainMenu::GetSketch(size_t number) const {
  auto folder = session_.IsKa1 ? "/ka1/data/{}cg/art_chip_002_{:03}" : "/ka2/data/{}cg/artwork/art_chip_002_{:03}";
  return fmt::format(fmt::runtime(folder), session_.GetLanguageFolder(), number);
}

void PlainMenu::ShowLarge(const std::string& name) {
  auto& stage = session_.Stage;
  stage.Window.Close();
  LayerScope layer(stage, [&name, background = stage.Window.GetShade()](Canvas& canvas, Pictures& pictures) {
    constexpr float width = 1920, height = 1080;
    constexpr int order = Stage::LayerOrder;
    auto& picture = pictures.Get(name);
    canvas.Fill({-210, -180, 2340, 1440}, background, 1, 1, order);
    if (!picture.IsReady) return;
    float scale = std::min(width / float(picture.Width), height / float(picture.Height));
    Area area{0, 0, float(picture.Width) * scale, float(picture.Height) * scale};
    area.X = (width - area.Width) / 2, area.Y = (height - area.Height) / 2;
    canvas.Draw(picture, area, 1, order + 1);
  });
  stage.Hints.SetPicture("hint-back");
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack) && !frames_.IsPressed(CtrlMenuEnter) && !frames_.GetTap());
  session_.Sounds.Play(Sounds::Press);
  stage.Hints.SetPicture("");
}

/// Lists the evenings on which somebody got a gift.
Menus::Entries PlainMenu::GetFriendships() {
  Entries evenings;
  for (auto& person : belongings_.GetPeople())
    for (int number = 1; number <= belongings_.GetFriendship(person); ++number) {
      auto* row = session_.Script.FindRow("friendships", person);
      std::string text(row ? session_.Localize(row->Text) : "");
      auto name = fmt::format("{} {}", session_.GetName(person), number);
      evenings.push_back({Menus::MakeRow(name, text), [this, person, number] {
                            PlayAtTitle([&] { belongings_.PlayEvening(person, number); });
                            return false;
                          }});
      evenings.back().Row.Picture = person;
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
