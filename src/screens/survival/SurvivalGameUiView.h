#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "screens/survival/RestingLook.h"
#include "screens/survival/SurvivalCamp.h"
#include "screens/survival/SurvivalConfirmDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The pages of the survival mode, by the numbers that the first title's core gives them.
enum class SurvivalPage { Home, Tasks, Making, Stores, Return };

/// What the pages of the survival mode have in common. Their modes have the same numbers in both titles, but for those
/// of the home page. The first title's core tells all pages by one message, the second one's has a message for each.
class SurvivalGameUiView : public BaseGameView<int> {
 public:
  FIELD(Ref<UIPlayable>, MainAnima);      // of the contents: "Open" when they come, "Close" when they go
  FIELD(Ref<Slider>, CleanGauge, None);   // how clean the camp is
  FIELD(Ref<Label>, CleanPercent, None);  // the same in figures

  SETTING(bool, LogEnabled, false);

  void UpdateView(const Game::UpdateFrame& frame) override;
  void Destroyed() override { SurvivalConfirmDialog::Withdraw(*this); }

 protected:
  enum Mode { Closed = 0, Opening = 3, Settling = 4, Main = 5 };

  explicit SurvivalGameUiView(SurvivalPage page) : page_(page) {}

  void Open();
  void Close();
  virtual void OnClosed() {}                                                  // unless the core was faster
  void Vanish();                                                              // at once
  bool IsReady() const { return presence_ == Presence::Here; }                // neither comes nor goes
  bool IsOpen() const { return IsReady() || presence_ == Presence::Coming; }  // and doesn't go

  void ShowCleanLevel();
  /// There is no other way back as long as the question is open.
  Promise<bool> Ask(SurvivalConfirmDialog::Option option);

  /// The mode that the core wants this page in. None while another one is open.
  virtual std::optional<int> FindMode(const Game::UpdateFrame& frame) const;
  virtual void TakeNews(const Game::UpdateFrame& frame) { camp_.Take(frame.UpdateSurvival); }

  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return presence_ != Presence::Gone; }

  SurvivalCamp camp_;

 private:
  int GetMode(const Game::UpdateFrame& frame) override;

  const SurvivalPage page_;
  enum class Presence { Gone, Coming, Here, Going } presence_{};
  int shownCleanLevel_ = -1;
};

}  // namespace Kas
