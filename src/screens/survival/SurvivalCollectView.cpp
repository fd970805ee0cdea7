#include "screens/survival/SurvivalCollectView.h"

#include "core/GameSetting.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalCollectRow);
REGISTER(SurvivalCollectView);

/// The second title's screen is the same one; its settings are found by its own name as well.
class Ka2SurvivalCollectView : public SurvivalCollectView {};
REGISTER(Ka2SurvivalCollectView);

using enum Game::KaCtrl;

enum { Starting = 5, Counting, Finishing, Result, Ended = 10 };

void SurvivalCollectRow::Show(const SurvivalCamp::Item& item) {
  Count = item.Count;
  Name->Text = item.Name;
  Num->Text = std::to_string(item.Count);
  ShowItem(*Icon, *Atlas, item);
}

// ---- what the core wants

void SurvivalCollectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  SurvivalGameUiView::EnterMode(mode, frame);
  if (mode == Opening) {
    Open();
    HideBackButton();
    CanvasGroup->Alpha = 1;
    ItemRow->DestroyAll();
    itemList_.clear();
  }
  if (mode == Starting) Banners->Play("Start");
  if (mode == Finishing) Banners->Play("Finish");
  if (mode == Finishing || mode == Result) Mark(None);
  if (mode == Ended) Vanish();
  FasterButton->GetObject().SetActive(mode == Counting);
  NextButton->GetObject().SetActive(mode == Result);
  if (mode == Result) EventSystem::BeginAt(NextButton->GetObject());
}

void SurvivalCollectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Result && !GameSetting::IsKa1) Run(FadeOut());
}

void SurvivalCollectView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Counting) ShowItems();
  if (mode == Result && Skip) CoreFrame::PushKeyControl(CtrlMenuEnter);
  bool isHurrying = Skip || FasterButton->Pushed || TouchArea->Pushed;
  if ((mode == Counting && isHurrying) || (GameSetting::IsKa1 && TouchArea->Pushed)) CoreFrame::PushKeyControl(CtrlRun);
}

// ---- rows

void SurvivalCollectView::ShowItems() {
  for (auto& item : camp_.CollectItems) {
    auto& row = itemList_[item.Id];
    if (row && row->Count == item.Count) continue;
    if (!row) row = ItemRow->Create().Get<SurvivalCollectRow>();
    row->Show(item);
    Mark(row);
  }
}

/// The one that is being counted.
void SurvivalCollectView::Mark(Ref<SurvivalCollectRow> row) {
  if (counting_ == row) return;
  if (counting_) SetRestingLook(*counting_->GetObject().Get<Button>(), "Normal");
  counting_ = row;
  if (!row) return;
  SetRestingLook(*row->GetObject().Get<Button>(), "Highlighted");
  Scroll->Show(*row->GetObject().Get<Rect>());
}

// ---- going on

void SurvivalCollectView::OnButtonClickNext() {
  CoreFrame::PushKeyControl(CtrlMenuEnter);
  if (GameSetting::IsKa1) Run(FadeOut());
}

/// Takes nine frames.
Task SurvivalCollectView::FadeOut() {
  constexpr float step = 0.12f;
  while (CanvasGroup->Alpha > 0) {
    CanvasGroup->Alpha -= step;
    co_await NextFrame();
  }
}

}  // namespace Kas
