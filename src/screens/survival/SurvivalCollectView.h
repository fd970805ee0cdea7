#pragma once

#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "input/TouchArea.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A row for something that people have brought back.
class SurvivalCollectRow : public Component {
 public:
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Image>, Icon);
  FIELD(std::string, Atlas);       // has a picture for each kind of things
  FIELD(std::string, Things, "");  // an atlas of the story's own ones
  FIELD(Ref<Label>, Num);

  int Count = 0;
  void Show(const SurvivalCamp::Item& item);
  void ShowCount(int count);
};

/// What the day has brought, counted row by row. The page goes when the player goes on.
class SurvivalCollectView : public SurvivalGameUiView {
 public:
  SurvivalCollectView() : SurvivalGameUiView(SurvivalPage::Return) {}

  FIELD(Ref<Kas::TouchArea>, TouchArea);  // held, it counts faster
  FIELD(Ref<PoolBehaviour>, ItemRow);
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);
  FIELD(Ref<UIPlayable>, Banners);           // "Start" and "Finish"
  FIELD(Ref<Kas::TouchArea>, FasterButton);  // while it counts
  FIELD(Ref<Button>, NextButton);            // when all is counted

  SETTING(bool, Skip, false);  // without the player

  METHOD(OnButtonClickNext);

 protected:
  virtual bool IsHurrying(int mode) const;
  Task FadeOut();

 private:
  virtual void GoOn();
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void ShowItems();
  void Mark(Ref<SurvivalCollectRow> row);

  std::map<int, Ref<SurvivalCollectRow>> itemList_;  // by the things' ids
  Ref<SurvivalCollectRow> counting_;
};

/// The second title's page goes when the core goes on.
class Ka2SurvivalCollectView : public SurvivalCollectView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void TakeNews(const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  bool IsHurrying(int mode) const override;
  void GoOn() override {}
};

}  // namespace Kas
