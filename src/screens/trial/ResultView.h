#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Over the pages that tell how the Reading went. In the list of the best ones, back is the only way on.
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
  /// The core says how wide its page is.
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
