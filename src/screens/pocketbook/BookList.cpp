#include "screens/pocketbook/BookList.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/CanvasGroup.h"

namespace Kas {

REGISTER(BookRow);
REGISTER(BookList);

void BookRow::Show(int id, const std::string& name, int pictureId) {
  Id = id;
  PictureId = pictureId;
  Text->Text = Name = name;
  for (auto& number : Numbers) number->Text = fmt::format("{:03}", id);
  if (Picture && !Pictures.empty()) ShowPicture(*Picture, Pictures, pictureId);
}

void BookRow::ShowCount(bool isOwned, int count) {
  IsOwned = isOwned;
  OwnedCount = count;
  Count->GetObject().SetActive(count >= 0);
  Count->Text = std::to_string(count);
  GetObject().Get<Animator>()->SetBool("Missing", !isOwned);
}

void BookList::Clear() {
  BaseListItem->DestroyAll();
  rows_.clear();
  ShowCount();
}

void BookList::ShowCount() {
  for (auto& object : ShownWithEntries) object->SetActive(!rows_.empty());
  if (EmptyNotice) EmptyNotice->SetActive(rows_.empty());
  for (auto& object : DetailArrows) object->SetActive(rows_.size() > 1);
  if (!Place) return;
  auto shown = std::find(rows_.begin(), rows_.end(), Find(ShownId));
  Place->Text = shown == rows_.end() ? "" : fmt::format("{} / {}", shown - rows_.begin() + 1, rows_.size());
}

BookRow& BookList::Add(int id, const std::string& name, int pictureId) {
  auto row = BaseListItem->Create().Get<BookRow>();
  row->GetObject().Name = fmt::format("Button:{}", rows_.size());
  row->Show(id, name, pictureId);
  row->SelectBg->SetActive(false);
  rows_.push_back(row);
  bool isDetailShown = isDetailOpen_ || DetailWidget->GetObject().IsActive();
  if (isDetailShown ? id == ShownId : rows_.size() == 1) Choose(id);
  else ShowCount();
  return *row;
}

Ref<BookRow> BookList::Find(int id) const {
  auto found = std::find_if(rows_.begin(), rows_.end(), [id](auto& row) { return row->Id == id; });
  return found == rows_.end() ? None : *found;
}

bool BookList::Select(int id) {
  if (SelectId == id) return false;
  Choose(id);
  if (auto row = Find(id)) row->Playable->Play("SelectCursorBlink");
  return true;
}

void BookList::Choose(int id) {
  SelectId = id;
  for (auto& row : rows_) row->SelectBg->SetActive(row->Id == id);
  auto row = Find(id);
  ListView->EntryControl = row ? Ref<Object>(row->GetObject()) : None;
  ShowEntry(id);
}

void BookList::ShowEntry(int id) {
  auto row = Find(id);
  auto pictures = row && LargePictures.empty() ? row->Pictures : LargePictures;
  ShownId = id;
  ShowCount();
  for (auto& name : ChosenNames) name->Text = row ? row->Name : "";
  for (auto& picture : ChosenPictures) ShowPicture(*picture, pictures, row ? row->PictureId : id);
  for (auto& text : ChosenTexts) text->Text = texts_[id];
  if (TextView) TextView->SetFraction({0, 1});
}

void BookList::SetText(int id, const std::string& text, const std::string& name) {
  if (!Find(id)) id = ShownId;
  if (!Find(id)) return;
  texts_[id] = text;
  ShowEntry(id);
  if (name.empty()) return;
  for (auto& label : ChosenNames) label->Text = name;
}

int BookList::GetIdAt(int index) const {
  return index >= 0 && size_t(index) < rows_.size() ? rows_[size_t(index)]->Id : ShownId;
}

/// Waits for the length of the flash, not for its end: the core may replace the list meanwhile, and the row with it.
void BookList::Decide(std::function<void()> onDone) {
  constexpr const char* flash = "SelectCursorFlash";
  auto row = Find(SelectId);
  if (!row) return;
  isDetailOpen_ = true;
  row->SelectBg->SetActive(true);
  row->Playable->Play(flash);
  if (!onDone) onDone = [this] { ShowDetail(); };
  Schedule(row->Playable->States->Find(flash)->Clip->Length, std::move(onDone));
}

void BookList::ScrollNear(int index) {
  int count = int(rows_.size());
  if (count == 0) return;
  int margin = index > count / 2 ? 4 : -2;
  ListView->SetFraction({0, std::clamp(1 - float(index + margin) / float(count), 0.f, 1.f)});
}

void BookList::Dim(bool isDimmed) {
  if (std::exchange(isDimmed_, isDimmed) != isDimmed) EndFading();
}

void BookList::EndFading() {
  for (auto& widget : {ListWidget, DetailWidget}) {
    widget->Stop();
    widget->GetObject().Get<CanvasGroup>()->Alpha = isDimmed_ ? 0.3f : 1;
  }
}

/// The core may leave the page at any time without closing the detail page, so each visit begins at the list.
void BookList::Disabled() {
  isDimmed_ = false;
  ResetToList();
  EndFading();
  ScrollToTop();
}

/// On a page that isn't active yet, the clip can't play, so the widget appears at once.
void BookList::Fade(ClipAnimation& widget, double speed) {
  if (isDimmed_) return;
  bool isPlaying = widget.Replay(speed, "WidgetFadeIn");
  if (!isPlaying && speed > 0) widget.GetObject().Get<CanvasGroup>()->Alpha = 1;
}

void BookList::OpenList() {
  ListWidget->GetObject().SetActive(true);
  Fade(*ListWidget, 1);
}

void BookList::OpenListIn(double seconds) {
  isDetailOpen_ = false;
  DetailWidget->GetObject().SetActive(false);
  ListWidget->GetObject().Get<CanvasGroup>()->Alpha = 0;
  Schedule(seconds, [this] { OpenList(); });
}

/// Calls `step` later, even if the page is inactive by then. A task would have stopped.
void BookList::Schedule(double seconds, std::function<void()> step) {
  nextStep_.Stop();
  nextStep_ = CallLater(*this, seconds, std::move(step));
}

void BookList::Leave() {
  nextStep_.Stop();
  isDetailOpen_ = DetailWidget->GetObject().IsActive();  // a detail page that hasn't opened yet won't open any more
  for (auto& widget : {ListWidget, DetailWidget}) Fade(*widget, -1);
}

void BookList::ShowDetail() {
  isDetailOpen_ = true;
  Fade(*ListWidget, -1);
  Schedule(FadeSeconds, [this] {
    ListWidget->GetObject().SetActive(false);
    DetailWidget->GetObject().SetActive(true);
    Fade(*DetailWidget, 1);
  });
}

/// Selects the detail page's entry or, if it is no longer in the list, the first one.
void BookList::ResetToList() {
  bool wasDetailOpen = std::exchange(isDetailOpen_, false);
  nextStep_.Stop();
  DetailWidget->GetObject().SetActive(false);
  if (!rows_.empty() && !Find(ShownId)) Choose(rows_[0]->Id);
  else if (wasDetailOpen) Choose(ShownId);
  OpenList();
}

void BookList::ShowList(std::function<void()> onShown) {
  isDetailOpen_ = false;
  Fade(*DetailWidget, -1);
  Schedule(FadeSeconds, [this, onShown = std::move(onShown)] {
    ResetToList();
    Schedule(0, onShown);
  });
}

}  // namespace Kas
