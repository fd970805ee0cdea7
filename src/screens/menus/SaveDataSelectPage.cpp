#include "screens/menus/SaveDataSelectPage.h"

#include "content/PackDownloadHelper.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/PromiseEx.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/ui/EventSystem.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "ui/Browser.h"
#include "ui/DownloadDialog.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(SaveDataSelectPage);
REGISTER(SaveDataListItem);

static void ShowNotice(const char* text) { Popup::OpenSingle(Marker::T(text), Marker::T("閉じる").Text()); }

// ---- the slots

void SaveDataSelectPage::OnStartPage(const Option& option) {
  isSave_ = option->GetStringParam("mode") == "save";
  Heading->Text = Marker::T(isSave_ ? "セーブ" : "ロード").Text();
  OtherLanguages->SetActive(SaveDataManager::Instance->HasSavesInOtherLanguages());
  SaveDataManager::Instance->CommitAutoSaveData();  // so that it can be chosen
  int count = SaveDataManager::Instance->GetSlotCount();
  for (int slot = 0; slot <= count; ++slot) AddItem(slot);
  ScrollList->SetItems(items_);

  int chosen = GameSetting::DebugAutoLoadNo;
  if (chosen <= 0 || chosen >= int(items_.size())) return;
  PromiseEx::Delay(0.5).Done([page = Ref(*this), chosen] {
    if (page && size_t(chosen) < page->items_.size()) page->LoadNow(page->items_[size_t(chosen)]);
  });
}

/// The focus starts at the first visible save or, when saving, at the first visible empty slot.
Task SaveDataSelectPage::AfterActivate(Option option) {
  Ref<Object> first, best;
  for (auto& row : Content->GetObject().GetChildren()) {
    auto button = row->Get<Button>();
    if (!button || !button->IsInteractable()) continue;
    if (!first) first = Ref(*row);
    if (!best && bool(items_[size_t(Util::GetId(*row))].SaveData) != isSave_) best = Ref(*row);
  }
  EventSystem::OfferFocus(best ? best : first);
  if (option->GetStringParam("mode") == "refused") ShowNotice("この場面は、もう物語にありません。");
  return {};
}

/// A record that can't be read doesn't affect the others: its slot is listed, but can only be overwritten.
void SaveDataSelectPage::AddItem(int slot) {
  Item item{.SlotNum = slot, .IsAutoSave = slot == 0, .Disabled = slot == 0 && isSave_};
  std::optional<Game::SaveData> record;
  try {
    record = SaveDataManager::Instance->Load(slot);
    if (!record && slot == 0) return;
    if (record) {
      item.Title = Game::GetDisplayTitle(*record);
      item.DateTime = Game::GetDisplayDateTime(*record);
      item.SaveData = std::make_shared<const Game::SaveData>(std::move(*record));
    } else {
      item.Title = Marker::T("未使用").Text();
    }
  } catch (const std::exception& error) {
    Log::Error("slot {}: {}", slot, error.what());
    item.Title = Marker::T("読み込めないデータ").Text();
  }
  items_.push_back(std::move(item));
}

/// Called only for visible rows: decoding all thumbnails at once would delay the page.
static Texture DecodeThumbnail(const SaveDataSelectPage::Item& item) {
  if (!item.SaveData || item.SaveData->ImagePng.empty()) return {};
  try {
    constexpr size_t maxPixels = 1 << 20;  // a save from elsewhere may claim any size
    return Texture("save " + std::to_string(item.SlotNum), Pixels::Decode(item.SaveData->ImagePng, maxPixels));
  } catch (const std::exception& error) {
    Log::Warning("the thumbnail of slot {}: {}", item.SlotNum, error.what());
    return {};
  }
}

Object& SaveDataSelectPage::CreateItem(const ScrollListBehaviour::ScrollItem& item) {
  auto& row = ItemPool->Create(Content->GetObject());
  row.Name = "SaveData:" + std::to_string(item.Index);
  auto slot = row.Get<SaveDataListItem>();
  auto& save = items_[size_t(item.Index)];
  if (!save.Thumbnail) save.Thumbnail = DecodeThumbnail(save);
  slot->Redraw(save);
  slot->NewMark->SetActive(isSave_);
  return row;
}

void SaveDataSelectPage::DeleteItem(const ScrollListBehaviour::ScrollItem& item) { ItemPool->Release(*item.Obj); }

// ---- the choice

void SaveDataSelectPage::OnSaveDataClick(Object& row) {
  if (std::exchange(isPopUpOpen_, true)) return;
  auto& item = items_[size_t(Util::GetId(row))];
  if (isSave_) return AskToSave(item);
  if (item.SaveData) {
    AppUtil::PlayDialogOkSe();
    Run(AskToLoad(item));
  } else {
    AppUtil::PlayNgSe();
    isPopUpOpen_ = false;
  }
}

void SaveDataSelectPage::AskToSave(const Item& item) {
  AppUtil::PlayDialogOkSe();
  auto question = Marker::T(item.SaveData ? "上書きしますか？" : "セーブデータを保存しますか？").Format({item.SlotNum});
  Popup::Open({.Message = question.Text(), .FirstFocusYesButton = !item.SaveData})
      .Done([page = Ref(*this), slot = item.SlotNum](bool isYes) {
        if (!page) return;
        page->isPopUpOpen_ = false;
        if (!isYes) return;
        page->result_ = {.Selected = true, .SlotNumber = slot};
        Browser::Back();
      });
}

/// Later chapters of title 2, and saves from elsewhere, need content that may not be there yet.
static bool NeedsMoreContent(const Game::SaveData& record) {
  if (GameSetting::IsKa1) return false;
  bool isAtBorder = record.Chapter == 1 && record.Scene == 301 && record.Subscene == 143;
  return record.Chapter > 1 || isAtBorder || !record.IsSmartphone;
}

Task SaveDataSelectPage::AskToLoad(Item item) {
  auto text = Marker::T("セーブデータを読み込みますか？").Format({item.SlotNum}).Text();
  auto question = Popup::Open({.Message = text, .FirstFocusYesButton = !AppUtil::CanLosePlace()});
  co_await AsWait(question);
  isPopUpOpen_ = false;
  if (!question.GetValue()) co_return;
  if (NeedsMoreContent(*item.SaveData)) {
    DownloadDialog::Option content;
    content.PackageType = PackDownloadHelper::AdditionalPackageTypeFromLang(GameSetting::Lang);
    auto installed = DownloadDialog::OpenIfNotDownloaded(content);
    co_await AsWait(installed);
    if (!installed.GetValue()) co_return;
  }
  try {
    LoadNow(item);
  } catch (const std::exception& error) {
    Log::Warning("slot {}: {}", item.SlotNum, error.what());
    ShowNotice("このデータは読み込めません。");
  }
}

void SaveDataSelectPage::LoadNow(const Item& item) {
  if (!item.SaveData) return;
  result_ = {.Selected = true, .Data = Game::GetDecompressedData(*item.SaveData), .SlotNumber = item.SlotNum};
  Browser::Back();
}

// ---- the way out

bool SaveDataSelectPage::OnBackKeyPushed(const Option&) {
  AppUtil::PlayMenuBackSe();
  WriteMessage(result_.value_or(Game::SaveDataSelectRequest{}));
  return true;
}

// ---- one slot

void SaveDataListItem::Redraw(const SaveDataSelectPage::Item& item) {
  bool hasRecord = bool(item.SaveData);
  Record->SetActive(hasRecord);
  Empty->SetActive(!hasRecord);
  EmptyText->Text = item.Title;
  TitleText->Text = item.Title + (hasRecord && !item.SaveData->IsSmartphone ? "(Steam)" : "");
  DateTimeText->Text = item.DateTime;
  Group->Alpha = item.Disabled ? 0.5f : 1;
  Group->BlocksPointers = Group->Interactable = !item.Disabled;

  AutoMark->SetActive(item.IsAutoSave);
  SlotMark->GetObject().SetActive(!item.IsAutoSave);
  SlotMark->Text = std::to_string(item.SlotNum);

  auto picture = item.Thumbnail.value_or(Texture());
  bool hasPicture = hasRecord && picture;
  ThumbnailImage->GetObject().SetActive(hasPicture);
  DefaultThumbnailImage->GetObject().SetActive(hasRecord && !hasPicture);
  DefaultThumbnailImage->Sprite = SaveDataManager::Instance->GetLogo();
  ThumbnailImage->Texture = picture;
  if (!hasPicture) return;
  // The thumbnail may have any aspect ratio. It is scaled to fill its frame, which cuts off the rest.
  auto& rect = ThumbnailImage->GetRect();
  auto size = GetInnerSize(ThumbnailSize, {float(picture.GetWidth()), float(picture.GetHeight())});
  auto frame = rect.GetParentRect()->GetFullSize();
  float scale = std::max(frame.X / size.X, frame.Y / size.Y);
  rect.Size = size;
  rect.Scale = {scale, scale};
}

Vector2 SaveDataListItem::GetInnerSize(Vector2 box, Vector2 picture) {
  Vector2 size{box.X, picture.Y * box.X / picture.X};
  if (size.Y > box.Y) size = {size.X * box.Y / size.Y, box.Y};
  return size;
}

}  // namespace Kas
