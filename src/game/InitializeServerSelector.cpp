#include "game/InitializeServerSelector.h"

#include <algorithm>

#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/PlayerSlot.h"
#include "core/PrefsFormatter.h"
#include "core/PromiseEx.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/net/WebRequest.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(InitializeServerSelector);

static constexpr auto tagKey = "CfsTag.2";
static constexpr std::string_view prefix = "kas-";

void InitializeServerSelector::Init() {
  GetObject().SetActive(true);
  EventSystem::OpenWindow(GetObject());
  currentTag_ = PrefsFormatter::GetString(tagKey, GameSetting::CfsTag);
  ReplaceAll(currentTag_, prefix, "");
  Run(Fetch());
}

/// Without a list, the content that fits the program can still be chosen.
Task InitializeServerSelector::Fetch() {
  hostList_ = {{Marker::D("(デフォルト)").Text(), ""}};
  ScrollList->SetItems(hostList_);
  Note->Text = ServerUrl;
  try {
    if (!WebRequest::IsSafe(ServerUrl))
      throw std::runtime_error(ServerUrl + ": the list is only downloaded over https, or from this machine");
    auto response = PromiseEx::StartWWW(ServerUrl + "host_list_kas.txt");
    co_await AsWait(response);
    for (auto& item : ReadList(response.GetValue()->GetData())) hostList_.push_back(item);
    ScrollList->SetItems(hostList_);
  } catch (const std::exception& error) {
    Log::Exception(error);
    Note->Text = error.what();
  }
}

static bool IsTag(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](unsigned char character) {
    return std::isalnum(character) || character == '-' || character == '_' || character == '.';
  });
}

std::vector<InitializeServerSelector::Item> InitializeServerSelector::ReadList(std::string_view text) {
  std::vector<Item> items;
  for (auto line : Split(text, '\n')) {
    auto parts = Split(Trim(line), ',');
    if (parts.size() > 1 && IsTag(parts[1])) items.push_back({std::string(parts[0]), std::string(parts[1])});
  }
  return items;
}

Object& InitializeServerSelector::CreateItem(const ScrollListBehaviour::ScrollItem& item) {
  auto& row = ItemPool->Create(Content);
  row.Name = "Item:" + std::to_string(item.Index);
  Util::FindByName(row, "Text")->Get<Label>()->Text = hostList_[size_t(item.Index)].Name;
  ShowChosen(row);
  return row;
}

void InitializeServerSelector::ShowChosen(const Object& row) {
  Util::FindByName(row, "Chosen")->SetActive(hostList_[size_t(Util::GetId(row))].CfsTag == currentTag_);
}

void InitializeServerSelector::OnItemClick(Object& row) {
  currentTag_ = hostList_[size_t(Util::GetId(row))].CfsTag;
  for (auto& item : ScrollList->GetItems())
    if (item.Obj) ShowChosen(*item.Obj);
  PrefsFormatter::SetString(tagKey, currentTag_.empty() ? "" : std::string(prefix) + currentTag_);
  PlayerSlot::Flush();
}

void InitializeServerSelector::OnCloseButtonClick() { GetObject().SetActive(false); }

}  // namespace Kas
