#pragma once

#include "engine/ui/Button.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The home of the survival mode: what to do next, and help with pictures. The two titles' cores lead through it by
/// modes of their own. The first one hears of a choice when the menu has gone, the second one at once.
class SurvivalActionSelectView : public SurvivalGameUiView {
 public:
  SurvivalActionSelectView() : SurvivalGameUiView(SurvivalPage::Home) {}

  FIELD(Ref<Object>, TopMenu);
  FIELD(std::vector<Ref<Button>>, MenuButtons);  // "Menu:1" and so on, in this order
  FIELD(Ref<Object>, Desc);                      // explains the beginning
  FIELD(Ref<UIPlayable>, Help);                  // "Open" and "Close"
  FIELD(Ref<UiAtlasMarker>, HelpImage);

  SETTING(int, ShortcutNum, 0);  // chosen without the player

  METHOD(OnButtonOk, Object& button);
  METHOD(OnTabClick, std::string_view picture);

  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void EnterKa1(int mode);
  void EnterKa2(int mode);
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return isAtHome_ && SurvivalGameUiView::AreContentsShown(); }

  void OpenMenu();
  bool CanChoose(int id) const;
  void Press(int id, std::function<void()> onClosed = nullptr);
  void SendChoice(int id);
  void OpenHelp();
  void CloseHelp(std::function<void()> onClosed = nullptr);

  bool isAtHome_ = true;
  int selected_ = 0;
  bool buttonPushed_ = false;  // the menu is going
};

}  // namespace Kas
