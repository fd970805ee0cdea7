#include "screens/pocketbook/BookList.h"

#include <algorithm>

#include "engine/async/Tween.h"

namespace Kas {

REGISTER(BookRow);
REGISTER(BookList);

void BookRow::Show(int id, const std::string& name) {
  Id = id;
  Text->Text = Name = name;
  if (!Picture || Pictures.empty()) return;
  auto atlas = Asset<Atlas>::Get(Pictures);
  auto* sprite = atlas->Find(std::to_string(id));
  Picture->GetObject().SetActive(sprite);
  if (sprite) Picture->Sprite = std::make_shared<const Sprite>(*sprite);
}

void BookList::Clear() {
  BaseListItem->DestroyAll();
  rows_.clear();
}

BookRow& BookList::Add(int id, const std::string& name) {
  auto row = BaseListItem->Create().Get<BookRow>();
  row->Show(id, name);
  row->SelectBg->SetActive(rows_.empty());
  if (rows_.empty()) {
    SelectId = id;
    ShowChosen(*row);
  }
  rows_.push_back(row);
  return *row;
}

Ref<BookRow> BookList::Find(int id) const {
  auto found = std::find_if(rows_.begin(), rows_.end(), [id](auto& row) { return row->Id == id; });
  return found == rows_.end() ? None : *found;
}

bool BookList::Select(const BookRow& row) {
  if (SelectId == row.Id) return false;
  SelectId = row.Id;
  for (auto& each : rows_) each->SelectBg->SetActive(&*each == &row);
  ShowChosen(row);
  row.Playable->Play("SelectCursorBlink");
  return true;
}

void BookList::ShowChosen(const BookRow& row) {
  for (auto& name : ChosenNames) name->Text = row.Name;
  for (auto& picture : ChosenPictures) {
    picture->GetObject().SetActive(row.Picture && row.Picture->GetObject().IsActive());
    if (row.Picture) picture->Sprite = row.Picture->Sprite;
  }
}

void BookList::Decide() {
  auto row = Find(SelectId);
  if (!row) return;
  row->SelectBg->SetActive(true);
  row->Playable->Play("SelectCursorFlash");
}

void BookList::OpenList() {
  ListWidget->GetObject().SetActive(true);
  ListWidget->Replay(1, "WidgetFadeIn");
}

void BookList::ShowDetail() {
  ListWidget->Replay(-1, "WidgetFadeIn");
  CallLater(*this, FadeSeconds, [this] {
    ListWidget->GetObject().SetActive(false);
    DetailWidget->GetObject().SetActive(true);
    DetailWidget->Replay(1, "WidgetFadeIn");
  });
}

Task BookList::ShowList() {
  co_await NextFrame();
  DetailWidget->Replay(-1, "WidgetFadeIn");
  co_await Seconds(FadeSeconds);
  DetailWidget->GetObject().SetActive(false);
  OpenList();
  co_await NextFrame();
}

}  // namespace Kas
