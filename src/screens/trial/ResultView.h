#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls for the Reading's result pages, which the core draws. For high scores, only the back button continues.
class ResultView : public CoreModeView<&Game::UpdateFrame::UpdateResult> {
 public:
  FIELD(Ref<Kas::ViewContents>, BuButtons);
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Object>, Prev);
  FIELD(Ref<Object>, Next);
  FIELD(Ref<Object>, Enter);

  SETTING(bool, LogEnabled, true);

  METHOD(OnPrevPhaseClick);
  METHOD(OnNextPhaseClick);
  METHOD(OnEnterClick);

  void Created() override;
  /// Places the buttons on both sides of the core's page, whose edges the core has sent.
  void Init(const Game::ResultInfo& info);

 private:
  enum Mode { Opening = 1, Stamping = 4, Reading, Last = 8 };

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
  void Show(int phase);
  void Close();

  bool isHiScore_ = false;
};

}  // namespace Kas
