#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// The three pages of title 2's main menu: which entries they have, what each is called, and which of them are
/// unlocked. Texts and pictures are found by the core's own names for them, such as "SeqMenuTx000".
namespace MenuPages {

enum Page { Main, Chapters, Special };

struct Entry {
  std::string_view Name;     // id of a text
  std::string_view Picture;  // name of a picture, and id of the text about it
  bool IsShown = false, IsOpen = false;
  bool HasLanguages = false;  // the picture contains words, so each language has its own
};
/// Returns the page's entries, in the order in which the core's cursor counts them.
std::vector<Entry> GetEntries(Page page, const Game::UpdateFrame& frame);
int GetCursor(Page page, const Game::UpdateFrame& frame);

}  // namespace MenuPages

/// An entry of the main menu. A locked one shows no name, but can still be selected.
class MainMenuButton : public Component {
 public:
  FIELD(Ref<Kas::Animator>, Animator);  // flags: "Active", and "Left" while something other than an entry has the focus
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Object>, Open);
  FIELD(Ref<Object>, Closed);

  void Select() { Animator->SetBool("Active", true); }
  void Deselect() { Animator->SetBool("Active", false); }
  void Show(const MenuPages::Entry& entry);
  void Update() override;
};

/// The main menu's entries, as a list that is refilled for each page.
class TitleMenu : public Component {
 public:
  FIELD(Ref<Kas::ScrollView>, ScrollView);
  FIELD(Ref<Layout>, GridLayout);             // its cells are as wide as the screen
  FIELD(std::vector<Ref<Object>>, Headings);  // one for each page

  void Created() override;
  void Start() override;
  void Show(MenuPages::Page page, const Game::UpdateFrame& frame);
  void UpdateSelect(int index);
  void DeselectAll() { UpdateSelect(-1); }
  Ref<MainMenuButton> Find(int index) const;
  void SetNavigates(bool navigates);  // whether keys and pad reach the entries

 private:
  std::vector<Ref<MainMenuButton>> mainMenuButtons_;
  int selected_ = -1;
};

/// Shows what the chosen entry leads to: a picture and a few words.
class TitleMenuImage : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Label>, Text);
  FIELD(std::vector<std::string>, SeqMenuAtlas);  // the pictures' folders: the story's, and the menu's own

  void Show(MenuPages::Page page, const Game::UpdateFrame& frame);

 private:
  std::string shownName_;
};

}  // namespace Kas
