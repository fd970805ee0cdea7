#pragma once

#include "engine/ui/Button.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The first page of the survival mode: a menu of what to do next, and help with pictures. A choice is sent to the core
/// when the menu has closed.
class SurvivalActionSelectView : public SurvivalGameUiView {
 public:
  SurvivalActionSelectView() : SurvivalGameUiView(SurvivalPage::Home) {}

  FIELD(Ref<Object>, TopMenu);
  FIELD(std::vector<Ref<Button>>, MenuButtons);  // "Menu:1" and so on, in this order
  FIELD(Ref<Object>, Desc);                      // instructions, shown only at the very beginning
  FIELD(Ref<UIPlayable>, Help);                  // plays "Open" and "Close"
  FIELD(Ref<UiAtlasMarker>, HelpImage);
  FIELD(std::string, HelpPictures);  // the atlas with the story's own help pictures; it can be missing

  SETTING(int, ShortcutNum, 0);  // above 0, this entry is chosen without a tap

  METHOD(OnButtonOk, Object& button);
  METHOD(OnTabClick, std::string_view picture);

 protected:
  virtual void Choose(int id);
  virtual void SendRequest(int id);
  void SendChoice(int id);
  bool Press(int id);
  void Leave();  // closes the menu a moment after the press

  void OpenMenu();
  void OpenHelp();
  void CloseHelp();  // if it is open, and shows the menu again
  virtual void OnHelpClosed();

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void OnClosed() override { SendChoice(lastChoice_); }

 private:
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void ShowMenu();
  bool CanChoose(int id) const;

  bool buttonPushed_ = false;  // an entry was chosen: for now, no other one counts
  bool isHelpOpen_ = false;
  int lastChoice_ = 0;  // sent when the menu has closed; the focus starts here
};

/// Title 2's core is sent a choice at once. It can switch to another screen without changing this page's mode.
class Ka2SurvivalActionSelectView : public SurvivalActionSelectView {
 public:
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void ReadUpdate(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return isAtHome_ && SurvivalActionSelectView::AreContentsShown(); }

  void Choose(int id) override;
  void SendRequest(int id) override;
  void OnClosed() override {}
  void OnHelpClosed() override {}

  bool isAtHome_ = true;
  int selected_ = 0;
};

}  // namespace Kas
