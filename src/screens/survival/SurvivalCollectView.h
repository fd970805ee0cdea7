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
  FIELD(std::string, Atlas);       // the atlas with a picture for each kind of thing
  FIELD(std::string, Things, "");  // the atlas with pictures of the story's own things
  FIELD(Ref<Label>, Num);

  int Count = 0;
  void Show(const SurvivalCamp::Item& item);
  void ShowCount(int count);
};

/// The page that shows what people have brought back today, counted row by row. It fades out as soon as the player
/// continues.
class SurvivalCollectView : public SurvivalGameUiView {
 public:
  SurvivalCollectView() : SurvivalGameUiView(SurvivalPage::Results) {}

  FIELD(Ref<Kas::TouchArea>, TouchArea);  // holding it down makes the counting faster
  FIELD(Ref<PoolBehaviour>, ItemRow);
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<Kas::CanvasGroup>, CanvasGroup);
  FIELD(Ref<UIPlayable>, Banners);           // "Start" and "Finish"
  FIELD(Ref<Kas::TouchArea>, FasterButton);  // shown during the counting
  FIELD(Ref<Button>, NextButton);            // shown when everything is counted

  SETTING(bool, Skip, false);  // continues without waiting for the player

  METHOD(OnButtonClickNext);

 protected:
  virtual bool IsSpeedingUp(int mode) const;
  Task FadeOut();

 private:
  virtual void GoOn();
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void ShowItems();
  void HighlightRow(Ref<SurvivalCollectRow> row);

  std::map<int, Ref<SurvivalCollectRow>> itemList_;  // by the things' ids
  Ref<SurvivalCollectRow> countedRow_;
};

/// Title 2's page fades out only when the core continues.
class Ka2SurvivalCollectView : public SurvivalCollectView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void ReadUpdate(const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  bool IsSpeedingUp(int mode) const override;
  void GoOn() override {}
};

}  // namespace Kas
