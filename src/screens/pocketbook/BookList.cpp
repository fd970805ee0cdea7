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
  Held = count;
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
  for (auto& object : AboutChosen) object->SetActive(!rows_.empty());
  if (Nothing) Nothing->SetActive(rows_.empty());
  for (auto& object : Turners) object->SetActive(rows_.size() > 1);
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
  bool isLeafThere = isLeafOpen_ || DetailWidget->GetObject().IsActive();
  if (isLeafThere ? id == ShownId : rows_.size() == 1) Choose(id);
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
  ListView->Entrance = row ? Ref<Object>(row->GetObject()) : None;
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
  if (TextView) TextView->SetPart({0, 1});
}

void BookList::Tell(int id, const std::string& text, const std::string& name) {
  if (!Find(id)) id = ShownId;
  if (!Find(id)) return;
  texts_[id] = text;
  ShowEntry(id);
  if (name.empty()) return;
  for (auto& label : ChosenNames) label->Text = name;
}

int BookList::GetIdAt(int place) const {
  return place >= 0 && size_t(place) < rows_.size() ? rows_[size_t(place)]->Id : ShownId;
}

/// The core may send the list anew meanwhile, without this row.
void BookList::Decide(std::function<void()> decided) {
  constexpr const char* flash = "SelectCursorFlash";
  auto row = Find(SelectId);
  if (!row) return;
  isLeafOpen_ = true;
  row->SelectBg->SetActive(true);
  row->Playable->Play(flash);
  if (!decided) decided = [this] { ShowDetail(); };
  Next(row->Playable->States->Find(flash)->Clip->Length, std::move(decided));
}

void BookList::ScrollNear(int number) {
  int count = int(rows_.size());
  if (count == 0) return;
  int ahead = number > count / 2 ? 4 : -2;
  ListView->SetPart({0, std::clamp(1 - float(number + ahead) / float(count), 0.f, 1.f)});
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

/// A core may leave the page at any time, and says nothing more of it when the page is back: that begins at the list.
void BookList::Disabled() {
  isDimmed_ = false;
  ResetToList();
  EndFading();
  ScrollToTop();
}

/// What comes with its page, which isn't there yet, needs no fading.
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
  isLeafOpen_ = false;
  DetailWidget->GetObject().SetActive(false);
  ListWidget->GetObject().Get<CanvasGroup>()->Alpha = 0;
  Next(seconds, [this] { OpenList(); });
}

/// Even while the page is off: a task would need it to be there.
void BookList::Next(double seconds, std::function<void()> step) {
  next_.Stop();
  next_ = CallLater(*this, seconds, std::move(step));
}

void BookList::Leave() {
  next_.Stop();
  isLeafOpen_ = DetailWidget->GetObject().IsActive();  // one that was only wanted won't come any more
  for (auto& widget : {ListWidget, DetailWidget}) Fade(*widget, -1);
}

void BookList::ShowDetail() {
  isLeafOpen_ = true;
  Fade(*ListWidget, -1);
  Next(FadeSeconds, [this] {
    ListWidget->GetObject().SetActive(false);
    DetailWidget->GetObject().SetActive(true);
    Fade(*DetailWidget, 1);
  });
}

/// What the leaf was about is chosen now, or the first one if that is in the list no more.
void BookList::ResetToList() {
  bool wasLeafOpen = std::exchange(isLeafOpen_, false);
  next_.Stop();
  DetailWidget->GetObject().SetActive(false);
  if (!rows_.empty() && !Find(ShownId)) Choose(rows_[0]->Id);
  else if (wasLeafOpen) Choose(ShownId);
  OpenList();
}

void BookList::ShowList(std::function<void()> shown) {
  isLeafOpen_ = false;
  Fade(*DetailWidget, -1);
  Next(FadeSeconds, [this, shown = std::move(shown)] {
    ResetToList();
    Next(0, shown);
  });
}

}  // namespace Kas
