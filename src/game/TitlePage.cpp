#include "game/TitlePage.h"

#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "core/PromiseEx.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/net/WebRequest.h"
#include "game/GameManager.h"
#include "protocol/game/Adventure.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "screens/menus/TitleView.h"
#include "ui/Browser.h"
#include "ui/GameViews.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(TitlePage);

Task TitlePage::OnFinishGoTo(Option option) {
  while (!GameManager::HasInstance() || !GameManager::Instance->IsCoreRunning()) co_await NextFrame();
  isWaiting_ = false;
  auto place = ReadPlace(option->GetStringParam("scene"));
  if (auto url = option->GetStringParam("import"); !url.empty()) PromiseEx::AsPromise(ImportSaveData(url)).Done();
  constexpr int autoSave = 0;
  bool mustAsk = option->Param.type() == typeid(FromLink) && SaveDataManager::Instance->Has(autoSave);
  if (place && !mustAsk) {
    GotoScene(place->Chapter, place->Scene, place->Subscene);
    co_return;
  }
  if (place) PromiseEx::AsPromise(AskToJump(*place)).Done();
  constexpr int titleMenu = 13;
  WriteMessage(Game::SelectMenuRequest{.Mode = Game::SelectMenuRequest::Mode::MenuNum, .MenuNum = titleMenu});
  Close();
}

/// "2:3" or "2:3:1". None for anything else.
std::optional<TitlePage::Place> TitlePage::ReadPlace(const std::string& text) {
  std::vector<int> numbers;
  for (auto part : Split(text, ':')) numbers.push_back(ToNumber<int>(part).value_or(-1));
  if (numbers.size() < 2 || numbers.size() > 3 || std::ranges::min(numbers) < 0) return {};
  return Place{numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : 0};
}

/// Asks first, since the story saves by itself and would overwrite the player's autosave.
Task TitlePage::AskToJump(Place place) {
  while (!Browser::IsInGame()) co_await NextFrame();
  auto text = Marker::T("物語の別の場面からはじめますか？\nオートセーブは上書きされます。").Text();
  auto question = Popup::Open({.Message = text, .FirstFocusYesButton = false});
  co_await AsWait(question);
  if (question.GetValue()) GotoScene(place.Chapter, place.Scene, place.Subscene);
}

void TitlePage::GotoScene(int chapter, int scene, int subscene) {
  if (GameSetting::IsKa1) {
    if (auto title = GameViews::Find<TitleView>()) title->CloseForce();
    WriteMessage(Game::SelectMenuRequest{
        .Mode = Game::SelectMenuRequest::Mode::Scene, .Chapter = chapter, .Scene = scene, .Subscene = subscene});
  } else {
    GameManager::Instance->RestartAt(chapter, scene, subscene);
  }
  Close();
}

void TitlePage::Close() { Browser::GoTo("EmptyPage", {.ClearHistory = true, .Fade = true}); }

bool TitlePage::IsRecord(const Bytes& record) try {
  return !Game::GetDecompressedData(ParseFrom<Game::SaveData>(record)).empty();
} catch (const std::exception&) {
  return false;
}

void TitlePage::StoreImported(int slot, const Bytes& record) {
  if (!IsRecord(record)) throw std::runtime_error(Marker::T("セーブデータではありません。").Text());
  SaveDataManager::Instance->SaveBinary(slot, record);
}

/// A link may come from anywhere: nothing is downloaded or replaced before the player agrees.
Task TitlePage::ImportSaveData(std::string url) {
  constexpr int slot = 1;
  auto host = WebRequest::GetHost(url);
  if (!url.starts_with("https://") || host.empty()) {
    Log::Error("Import failed #{}: saves are only downloaded from an https server", url);
    Popup::QueueNotice(Marker::T("このアドレスからは読み込めません。"));
    co_return;
  }
  while (!Browser::IsInGame()) co_await NextFrame();
  bool isUsed = SaveDataManager::Instance->Has(slot);
  auto text = Marker::T(isUsed ? "{0}のセーブデータで\nスロット{1}を置き換えますか？"
                               : "{0}のセーブデータを\nスロット{1}に読み込みますか？");
  auto question = Popup::Open({.Message = text.Format({host, slot}).Text(), .FirstFocusYesButton = false});
  co_await AsWait(question);
  if (!question.GetValue()) co_return;

  auto response = PromiseEx::StartWWW(url);
  std::string failure;
  try {
    co_await AsWait(response);
    StoreImported(slot, response.GetValue()->GetData());
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) Log::Error("Import failed #{}", failure);
  auto message = failure.empty() ? Marker::T("Import savedata into 'Slot 1'!")
                                 : Marker::RawText(Marker::T("Import failed!").Text() + "\n" + failure);
  Popup::QueueNotice(message);
}

// ---- The launch scheme

std::string& UrlSchemeReceiver::Get() {
  static std::string scheme = [] {
    auto stored = Preferences::GetText("BootScheme");
    Preferences::Delete("BootScheme");
    return stored;
  }();
  return scheme;
}

}  // namespace Kas
