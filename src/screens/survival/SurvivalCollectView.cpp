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

// ---- the core's requests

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
  if (mode == Finishing || mode == Result) HighlightRow(None);
  if (mode == Ended) CloseAtOnce();
  FasterButton->GetObject().SetActive(mode == Counting);
  NextButton->GetObject().SetActive(mode == Result);
  if (mode == Result) EventSystem::OfferFocus(NextButton->GetObject());
}

void SurvivalCollectView::Process(int mode, const Game::UpdateFrame&) {
  if (mode == Counting) ShowItems();
  if (countedRow_) Scroll->ScrollTo(*countedRow_->GetObject().Get<Rect>());  // a new row is only laid out after a frame
  if (mode == Result && Skip) CoreFrame::PushKeyControl(CtrlMenuEnter);
  if (IsSpeedingUp(mode)) CoreFrame::PushKeyControl(CtrlRun);
}

bool SurvivalCollectView::IsSpeedingUp(int mode) const {
  return TouchArea->Pushed || (mode == Counting && (Skip || FasterButton->Pushed));
}

// ---- rows

/// A row gets its name and picture when it is created: the core may send them only once.
void SurvivalCollectView::ShowItems() {
  for (auto& item : camp_.CollectItems) {
    auto& row = itemList_[item.Id];
    if (row && row->Count == item.Count) continue;
    if (!row) {
      row = ItemRow->Create().Get<SurvivalCollectRow>();
      row->Show(item);
    }
    row->ShowCount(item.Count);
    HighlightRow(row);
  }
}

/// Highlights the row that is being counted, or none.
void SurvivalCollectView::HighlightRow(Ref<SurvivalCollectRow> row) {
  if (countedRow_ == row) return;
  if (countedRow_) {
    Scroll->ScrollTo(*countedRow_->GetObject().Get<Rect>());
    SetRestingLook(*countedRow_->GetObject().Get<Button>(), "Normal");
  }
  countedRow_ = row;
  if (row) SetRestingLook(*row->GetObject().Get<Button>(), "Highlighted");
}

// ---- continuing

void SurvivalCollectView::OnButtonClickNext() {
  CoreFrame::PushKeyControl(CtrlMenuEnter);
  GoOn();
}

void SurvivalCollectView::GoOn() { Run(FadeOut()); }

/// Fades the page out within nine frames, unless the core opens it again before that.
Task SurvivalCollectView::FadeOut() {
  constexpr float step = 0.12f;
  while (CanvasGroup->Alpha > 0 && mode_ >= Result) {
    CanvasGroup->Alpha -= step;
    co_await NextFrame();
  }
}

// ---- title 2

std::optional<int> Ka2SurvivalCollectView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalCollect.Mode);
}

void Ka2SurvivalCollectView::ReadUpdate(const Game::UpdateFrame& frame) {
  camp_.Apply(frame.Ka2SurvivalCollect.CollectItems);
}

void Ka2SurvivalCollectView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Result) Run(FadeOut());
}

bool Ka2SurvivalCollectView::IsSpeedingUp(int mode) const {
  return mode == Counting && SurvivalCollectView::IsSpeedingUp(mode);
}

}  // namespace Kas
