#include "screens/survival/SurvivalCollectView.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalCollectRow);
REGISTER(SurvivalCollectView);
REGISTER(Ka2SurvivalCollectView);

using enum Game::KaCtrl;

enum { Starting = 5, Counting, Finishing, Result, Ended = 10 };

void SurvivalCollectRow::Show(const SurvivalCamp::Item& item) {
  Name->Text = item.Name;
  ShowItem(*Icon, Things, Atlas, item);
}

void SurvivalCollectRow::ShowCount(int count) {
  Count = count;
  Num->Text = std::to_string(count);
}

// ---- what the core wants

void SurvivalCollectView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  SurvivalGameUiView::EnterMode(mode, frame);
  if (mode == Opening) {
    Open();
    HideBackButton();
    CanvasGroup->Alpha = 1;
    Banners->Play("None");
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

void SurvivalCollectView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Counting) ShowItems();
  if (counting_) Scroll->Show(*counting_->GetObject().Get<Rect>());  // a new row gets its place after this frame
  if (mode == Result && Skip) CoreFrame::PushKeyControl(CtrlMenuEnter);
  if (IsHurrying(mode)) CoreFrame::PushKeyControl(CtrlRun);
}

bool SurvivalCollectView::IsHurrying(int mode) const {
  return TouchArea->Pushed || (mode == Counting && (Skip || FasterButton->Pushed));
}

// ---- rows

/// A core may tell only once what a thing is.
void SurvivalCollectView::ShowItems() {
  for (auto& item : camp_.CollectItems) {
    auto& row = itemList_[item.Id];
    if (row && row->Count == item.Count) continue;
    if (!row) {
      row = ItemRow->Create().Get<SurvivalCollectRow>();
      row->Show(item);
    }
    row->ShowCount(item.Count);
    Mark(row);
  }
}

/// The one that is being counted.
void SurvivalCollectView::Mark(Ref<SurvivalCollectRow> row) {
  if (counting_ == row) return;
  if (counting_) {
    Scroll->Show(*counting_->GetObject().Get<Rect>());
    SetRestingLook(*counting_->GetObject().Get<Button>(), "Normal");
  }
  counting_ = row;
  if (row) SetRestingLook(*row->GetObject().Get<Button>(), "Highlighted");
}

// ---- going on

void SurvivalCollectView::OnButtonClickNext() {
  CoreFrame::PushKeyControl(CtrlMenuEnter);
  GoOn();
}

void SurvivalCollectView::GoOn() { Run(FadeOut()); }

/// Takes nine frames, if the core doesn't begin anew before.
Task SurvivalCollectView::FadeOut() {
  constexpr float step = 0.12f;
  while (CanvasGroup->Alpha > 0 && mode_ >= Result) {
    CanvasGroup->Alpha -= step;
    co_await NextFrame();
  }
}

// ---- the second title

std::optional<int> Ka2SurvivalCollectView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalCollect.Mode);
}

void Ka2SurvivalCollectView::TakeNews(const Game::UpdateFrame& frame) {
  camp_.Take(frame.Ka2SurvivalCollect.CollectItems);
}

void Ka2SurvivalCollectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Result) Run(FadeOut());
}

bool Ka2SurvivalCollectView::IsHurrying(int mode) const {
  return mode == Counting && SurvivalCollectView::IsHurrying(mode);
}

}  // namespace Kas
