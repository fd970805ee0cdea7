#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// The three pages of the second title's main menu: which entries they have, what each is called, and which of them are
/// open. Names and pictures go by the core's own names for them, such as "SeqMenuTx000".
namespace MenuPages {

enum Page { Main, Chapters, Special };

struct Entry {
  std::string_view Name;     // a text's id
  std::string_view Picture;  // a picture's name, and the id of what is said about it
  bool IsShown = false, IsOpen = false;
  bool HasLanguages = false;  // the picture has words in it
};
/// The entries, by the core's cursor.
std::vector<Entry> GetEntries(Page page, const Game::UpdateFrame& frame);
int GetCursor(Page page, const Game::UpdateFrame& frame);

}  // namespace MenuPages

/// An entry of the main menu. Where it is closed, it has no name, but can still be chosen.
class MainMenuButton : public Component {
 public:
  FIELD(Ref<Kas::Animator>, Animator);  // takes "Active", and "Left" while keys are at something else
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
  FIELD(std::vector<Ref<Object>>, Headings);  // of the pages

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

/// What the chosen entry leads to: a picture and a few words.
class TitleMenuImage : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Ref<Label>, Text);
  FIELD(std::vector<std::string>, SeqMenuAtlas);  // the pictures' folders: the story's, and the menu's own

  void Show(MenuPages::Page page, const Game::UpdateFrame& frame);

 private:
  std::string shown_;
};

}  // namespace Kas
