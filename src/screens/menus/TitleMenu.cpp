#include "screens/menus/TitleMenu.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "engine/assets/Files.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(MainMenuButton);
REGISTER(TitleMenu);
REGISTER(TitleMenuImage);

// ---- the pages' entries

namespace MenuPages {

namespace {
/// An entry that is always open has no flag.
struct Row {
  const char* Name;
  const char* Picture;
  int Flag = -1;
  bool HasLanguages = false;
};
}  // namespace

static constexpr Row mainRows[] = {{"SeqMenuTx000", "SeqImg000"},          {"SeqMenuTx001", "SeqImg001"},
                                   {"SeqMenuTx003", "SeqImg003", 0},       {"SeqMenuTx014", "SeqImg013", 1},
                                   {"SeqMenuTx009", "SeqImg018", 2, true}, {"SeqMenuTx004", "SeqImg004"},
                                   {"SeqMenuTx002", "SeqImg002"}};

/// Each chapter has three flags, of which the first opens it.
static constexpr Row chapterRows[] = {{"SeqChaptTx000", "SeqImg005", 0},        {"SeqChaptTx001", "SeqImg006", 3},
                                      {"SeqChaptTx002", "SeqImg007", 6},        {"SeqChaptTx003", "SeqImg008", 9, true},
                                      {"SeqChaptTx004", "SeqImg009", 12},       {"SeqChaptTx005", "SeqImg010", 15},
                                      {"SeqChaptTx006", "SeqImg011", 18, true}, {"SeqChaptTx007", "SeqImg012", 21}};

static constexpr Row specialRows[] = {
    {"SeqMenuTx006", "SeqImg015", 3},  {"SeqMenuTx005", "SeqImg014", 4, true}, {"SeqMenuTx007", "SeqImg016", 5},
    {"SeqMenuTx008", "SeqImg017", 6},  {"SeqMenuTx010", "SeqImg019", 8},       {"SeqMenuTx011", "SeqImg020", 9},
    {"SeqMenuTx016", "SeqImg023", 10}, {"SeqMenuTx017", "SeqImg024", 11},      {"SeqMenuTx018", "SeqImg025", 12}};

static std::vector<Entry> MakeEntries(std::span<const Row> rows, int flags) {
  std::vector<Entry> entries;
  for (auto& row : rows) {
    bool isOpen = row.Flag < 0 || flags >> row.Flag & 1;
    if (isOpen) entries.push_back({row.Name, row.Picture, true, true, row.HasLanguages});
    else entries.push_back({"SeqMenuTx013", "SeqImg022", true, false, true});
  }
  return entries;
}

std::vector<Entry> GetEntries(Page page, const Game::UpdateFrame& frame) {
  auto& game = frame.Ka2SystemData.Game;
  if (page == Special) return MakeEntries(specialRows, game.ModeOpenflg);
  auto chapters = MakeEntries(chapterRows, game.ChapterSelectFlag);
  if (page == Chapters) {
    for (auto& chapter : chapters) chapter.IsShown = chapter.IsOpen;
    return chapters;
  }
  constexpr int hasBegun = 0x80;
  auto entries = MakeEntries(mainRows, game.ModeOpenflg);
  auto& scripts = frame.Ka2Savedata.ScrData;
  if (scripts.empty() || !(scripts[0].Status & hasBegun)) entries[0].Name = "SeqMenuTx015";
  if (!chapters[0].IsOpen) entries[1] = chapters[0];
  entries[1].IsShown = true;
  return entries;
}

int GetCursor(Page page, const Game::UpdateFrame& frame) {
  auto& menu = frame.Ka2HsMainMenu;
  if (page == Main) return int(menu.MainMenuState);
  return page == Chapters ? menu.ChapterSelectCursor : menu.SpecialSelectCursor;
}

}  // namespace MenuPages

// ---- an entry

void MainMenuButton::Show(const MenuPages::Entry& entry) {
  GetObject().SetActive(entry.IsShown);
  Name->Text = Marker::T(std::string(entry.Name)).Text();
  Open->SetActive(entry.IsOpen);
  Closed->SetActive(!entry.IsOpen);
}

void MainMenuButton::Update() {
  auto focus = EventSystem::IsNavigating() ? EventSystem::GetSelected() : None;
  Animator->SetBool("Left", focus && !focus->Get<MainMenuButton>());
}

// ---- the list

void TitleMenu::Created() { mainMenuButtons_ = ScrollView->GetObject().GetAllInChildren<MainMenuButton>(); }

/// Makes the entries as wide as the screen, since the highlight of the selected one reaches to both edges.
void TitleMenu::Start() {
  if (CamScaler::CurrentScreenInfo) GridLayout->Cell.X = float(CamScaler::CurrentScreenInfo->UiViewWidth);
}

void TitleMenu::Show(MenuPages::Page page, const Game::UpdateFrame& frame) {
  auto entries = MenuPages::GetEntries(page, frame);
  for (size_t i = 0; i < mainMenuButtons_.size(); ++i)
    mainMenuButtons_[i]->Show(i < entries.size() ? entries[i] : MenuPages::Entry{});
  for (size_t i = 0; i < Headings.size(); ++i) Headings[i]->SetActive(int(i) == page);
  DeselectAll();
  ScrollView->SetFraction({0, 1});
}

void TitleMenu::UpdateSelect(int index) {
  if (std::exchange(selected_, index) == index) return;
  for (auto& button : mainMenuButtons_) button->Deselect();
  auto selected = Find(index);
  if (!selected) return;
  selected->Select();
  ScrollView->ScrollTo(selected->GetRect());
}

Ref<MainMenuButton> TitleMenu::Find(int index) const {
  return index >= 0 && size_t(index) < mainMenuButtons_.size() ? mainMenuButtons_[size_t(index)] : None;
}

void TitleMenu::SetNavigates(bool navigates) {
  for (auto& button : mainMenuButtons_) button->GetObject().Get<Button>()->Navigates = navigates;
}

// ---- the picture next to the list

static std::string_view GetSuffix() {
  constexpr std::string_view suffixes[] = {"", "Ch", "Us"};
  auto language = size_t(GameSetting::Lang);
  return language < std::size(suffixes) ? suffixes[language] : "";
}

void TitleMenuImage::Show(MenuPages::Page page, const Game::UpdateFrame& frame) {
  auto entries = MenuPages::GetEntries(page, frame);
  int cursor = MenuPages::GetCursor(page, frame);
  if (cursor < 0 || size_t(cursor) >= entries.size()) return;
  auto& entry = entries[size_t(cursor)];
  std::string name(entry.Picture);
  if (std::exchange(shownName_, name) == name) return;
  Text->Text = G::ResolveMessage("T", name, "", true).value_or("");
  Image->OverrideSprite = None;  // if there is no picture, the template's own is shown
  auto suffix = entry.HasLanguages ? GetSuffix() : "";
  for (auto& folder : SeqMenuAtlas)
    for (auto& picture : {fmt::format("{}/{}", folder, name), fmt::format("{}/{}{}", folder, name, suffix)})
      if (Files::Find("pictures/" + picture + ".sprites")) Image->OverrideSprite = Asset<Sprite>::Get(picture);
}

}  // namespace Kas
