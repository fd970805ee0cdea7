#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "screens/survival/StaysChosen.h"
#include "screens/survival/SurvivalCamp.h"
#include "screens/survival/SurvivalConfirmDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// What the pages of the survival mode have in common, in both titles. Their modes have the same numbers, but for those
/// of the home page.
class SurvivalGameUiView : public BaseGameView<int> {
 public:
  FIELD(Ref<UIPlayable>, MainAnima);      // of the contents: "Open" when they come, "Close" when they go
  FIELD(Ref<Slider>, CleanGauge, None);   // how clean the camp is
  FIELD(Ref<Label>, CleanPercent, None);  // the same in figures

  SETTING(bool, LogEnabled, false);

  void UpdateView(const Game::UpdateFrame& frame) override;
  void Destroyed() override { SurvivalConfirmDialog::Withdraw(); }

 protected:
  enum Mode { Closed = 0, Opening = 3, Settling = 4, Main = 5 };

  explicit SurvivalGameUiView(SurvivalPage page) : page_(page) {}

  void Open();
  void Close(std::function<void()> onClosed = nullptr);         // which isn't called when the core was faster
  void Vanish();                                                // at once
  bool IsReady() const { return presence_ == Presence::Here; }  // neither comes nor goes

  void ShowCleanLevel();
  /// There is no other way back as long as the question is open.
  Promise<bool> Ask(SurvivalConfirmDialog::Option option);

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return presence_ != Presence::Gone; }

  SurvivalCamp camp_;

 private:
  int GetMode(const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;

  const SurvivalPage page_;
  enum class Presence { Gone, Coming, Here, Going } presence_{};
  int shownCleanLevel_ = -1;
};

}  // namespace Kas
