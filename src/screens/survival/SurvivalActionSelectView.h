#pragma once

#include "engine/ui/Button.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The home of the survival mode: what to do next, and help with pictures. The core hears of a choice when the menu has
/// gone.
class SurvivalActionSelectView : public SurvivalGameUiView {
 public:
  SurvivalActionSelectView() : SurvivalGameUiView(SurvivalPage::Home) {}

  FIELD(Ref<Object>, TopMenu);
  FIELD(std::vector<Ref<Button>>, MenuButtons);  // "Menu:1" and so on, in this order
  FIELD(Ref<Object>, Desc);                      // explains the beginning
  FIELD(Ref<UIPlayable>, Help);                  // "Open" and "Close"
  FIELD(Ref<UiAtlasMarker>, HelpImage);
  FIELD(std::string, HelpPictures);  // an atlas of the story's own, if the content brings it

  SETTING(int, ShortcutNum, 0);  // chosen without the player

  METHOD(OnButtonOk, Object& button);
  METHOD(OnTabClick, std::string_view picture);

 protected:
  virtual void Choose(int id);
  virtual void TellChoice(int id);
  void SendChoice(int id);
  bool Press(int id);
  void Leave();  // once the press was seen

  void OpenMenu();
  void OpenHelp();
  void CloseHelp();  // if it is open: the menu comes back
  virtual void OnHelpClosed();

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void OnClosed() override { SendChoice(lastChoice_); }

 private:
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void ShowMenu();
  bool CanChoose(int id) const;

  bool buttonPushed_ = false;  // the menu is going
  bool isHelpOpen_ = false;
  int lastChoice_ = 0;  // told when the menu has gone; keys and pad begin there
};

/// The second title's core hears of a choice at once. It goes elsewhere without telling this page.
class Ka2SurvivalActionSelectView : public SurvivalActionSelectView {
 public:
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void TakeNews(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return isAtHome_ && SurvivalActionSelectView::AreContentsShown(); }

  void Choose(int id) override;
  void TellChoice(int id) override;
  void OnClosed() override {}
  void OnHelpClosed() override {}

  bool isAtHome_ = true;
  int selected_ = 0;
};

}  // namespace Kas
