#include "game/InitializeServerSelector.h"

#include <algorithm>

#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/PlayerSlot.h"
#include "core/PrefsFormatter.h"
#include "core/PromiseEx.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Kas {

REGISTER(InitializeServerSelector);

static constexpr auto tagKey = "CfsTag.2";
static constexpr std::string_view prefix = "kas-";

void InitializeServerSelector::Created() {
  GetObject().Get<Rect>()->Position = {};
  GetObject().SetActive(false);
}

void InitializeServerSelector::Init() {
  GetObject().SetActive(true);
  currentTag_ = PrefsFormatter::GetString(tagKey, GameSetting::CfsTag);
  for (size_t at; (at = currentTag_.find(prefix)) != std::string::npos;) currentTag_.erase(at, prefix.size());
  Run(Fetch());
}

/// Without a list, the content that fits the program can still be chosen.
Task InitializeServerSelector::Fetch() {
  hostList_ = {{Marker::D("(デフォルト)").Text(), ""}};
  ScrollList->SetItems(hostList_);
  if (!ServerUrl.starts_with("https://")) {
    Log::Error("{}: only secure servers are asked", ServerUrl);
    co_return;
  }
  auto answer = PromiseEx::StartWWW(ServerUrl + "host_list_kas.txt");
  co_await AsWait(answer);
  for (auto& item : ReadList(answer.GetValue()->GetData())) hostList_.push_back(item);
  ScrollList->SetItems(hostList_);
}

static bool IsTag(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](unsigned char sign) {
    return std::isalnum(sign) || sign == '-' || sign == '_' || sign == '.';
  });
}

std::vector<InitializeServerSelector::Item> InitializeServerSelector::ReadList(std::string_view text) {
  std::vector<Item> items;
  while (!text.empty()) {
    auto line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    auto comma = line.find(',');
    if (comma == line.npos) continue;
    auto tag = line.substr(comma + 1);
    tag = tag.substr(0, tag.find(','));
    if (IsTag(tag)) items.push_back({std::string(line.substr(0, comma)), std::string(tag)});
  }
  return items;
}

Object& InitializeServerSelector::CreateItem(const ScrollListBehaviour::ScrollItem& item) {
  auto& host = hostList_[size_t(item.Index)];
  auto& row = ItemPool->Create(Content);
  row.Name = "Item:" + std::to_string(item.Index);
  Util::FindByName(row, "Text")->Get<Label>()->Text = host.Name;
  Util::FindByName(row, "Cloth")->Get<Image>()->Color = host.CfsTag == currentTag_ ? ChosenColor : PlainColor;
  return row;
}

void InitializeServerSelector::OnItemClick(Object& row) {
  currentTag_ = hostList_[size_t(Util::GetId(row))].CfsTag;
  ScrollList->RedrawAll();
  PrefsFormatter::SetString(tagKey, currentTag_.empty() ? "" : std::string(prefix) + currentTag_);
  PlayerSlot::Flush();
}

void InitializeServerSelector::OnCloseButtonClick() { GetObject().SetActive(false); }

}  // namespace Kas
