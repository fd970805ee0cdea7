#include "screens/pocketbook/BookList.h"

#include <algorithm>

namespace Kas {

REGISTER(BookRow);
REGISTER(BookList);

void ShowPicture(Image& image, const std::string& atlas, int id) {
  auto pictures = atlas.empty() ? Asset<Atlas>() : Asset<Atlas>::Get(atlas);
  auto* sprite = pictures ? pictures->Find(std::to_string(id)) : nullptr;
  image.GetObject().SetActive(sprite);
  if (sprite) image.Sprite = std::make_shared<const Sprite>(*sprite);
}

void BookRow::Show(int id, const std::string& name) {
  Id = id;
  Text->Text = Name = name;
  if (Picture && !Pictures.empty()) ShowPicture(*Picture, Pictures, id);
}

void BookRow::ShowCount(int count) {
  Held = count;
  Count->GetObject().SetActive(count > 0);
  Count->Text = std::to_string(count);
  GetObject().Get<Animator>()->SetBool("Missing", count <= 0);
}

void BookList::Clear() {
  BaseListItem->DestroyAll();
  rows_.clear();
}

BookRow& BookList::Add(int id, const std::string& name) {
  auto row = BaseListItem->Create().Get<BookRow>();
  row->Show(id, name);
  row->SelectBg->SetActive(rows_.empty());
  rows_.push_back(row);
  if (rows_.size() == 1) {
    SelectId = id;
    ShowEntry(id);
  }
  return *row;
}

Ref<BookRow> BookList::Find(int id) const {
  auto found = std::find_if(rows_.begin(), rows_.end(), [id](auto& row) { return row->Id == id; });
  return found == rows_.end() ? None : *found;
}

bool BookList::Select(int id) {
  if (SelectId == id) return false;
  SelectId = id;
  for (auto& row : rows_) row->SelectBg->SetActive(row->Id == id);
  ShowEntry(id);
  if (auto row = Find(id)) row->Playable->Play("SelectCursorBlink");
  return true;
}

void BookList::ShowEntry(int id) {
  auto row = Find(id);
  auto pictures = row && LargePictures.empty() ? row->Pictures : LargePictures;
  for (auto& name : ChosenNames) name->Text = row ? row->Name : "";
  for (auto& picture : ChosenPictures) ShowPicture(*picture, pictures, id);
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

void BookList::ResetToList() {
  DetailWidget->GetObject().SetActive(false);
  OpenList();
}

Task BookList::ShowList() {
  co_await NextFrame();
  DetailWidget->Replay(-1, "WidgetFadeIn");
  co_await Seconds(FadeSeconds);
  ResetToList();
  co_await NextFrame();
}

}  // namespace Kas
