#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "screens/survival/RestingLook.h"
#include "screens/survival/SurvivalCamp.h"
#include "screens/survival/SurvivalConfirmDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The pages of the survival mode, by the numbers that title 1's core gives them.
enum class SurvivalPage { Home, Tasks, Crafting, Inventory, Results };

/// The base of the survival mode's pages. Their modes have the same numbers in both titles, except for those of the
/// home page. Title 1's core sends one message for all pages, title 2's core sends one for each page.
class SurvivalGameUiView : public BaseGameView<int> {
 public:
  FIELD(Ref<UIPlayable>, MainAnima);      // plays "Open" when the contents appear, "Close" when they disappear
  FIELD(Ref<Slider>, CleanGauge, None);   // how clean the camp is
  FIELD(Ref<Label>, CleanPercent, None);  // the same as a number

  SETTING(bool, LogEnabled, false);

  void UpdateView(const Game::UpdateFrame& frame) override;
  void Destroyed() override { SurvivalConfirmDialog::Withdraw(*this); }

 protected:
  enum Mode { Closed = 0, Opening = 3, Settling = 4, Main = 5 };

  explicit SurvivalGameUiView(SurvivalPage page) : page_(page) {}

  void Open();
  void Close();
  virtual void OnClosed() {}                                             // after Close(), if nothing interrupts it
  void CloseAtOnce();                                                    // without an animation
  bool IsReady() const { return phase_ == Phase::Open; }                 // open, and not just opening or closing
  bool IsOpen() const { return IsReady() || phase_ == Phase::Opening; }  // or opening

  void ShowCleanLevel();
  /// Asks the player for confirmation. The back button is hidden until the question is answered.
  Promise<bool> Ask(SurvivalConfirmDialog::Option option);

  /// Returns the mode that the core has set for this page, or none while another page is open.
  virtual std::optional<int> FindMode(const Game::UpdateFrame& frame) const;
  virtual void ReadUpdate(const Game::UpdateFrame& frame) { camp_.Apply(frame.UpdateSurvival); }

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return phase_ != Phase::Closed; }

  SurvivalCamp camp_;

 private:
  int GetMode(const Game::UpdateFrame& frame) override;

  const SurvivalPage page_;
  enum class Phase { Closed, Opening, Open, Closing } phase_{};
  int shownCleanLevel_ = -1;
};

}  // namespace Kas
