#include "debug/HistoryInfo.h"

#include <algorithm>
#include <chrono>
#include <nlohmann/json.hpp>

#include "core/PlayerSlot.h"
#include "core/PrefsFormatter.h"

namespace Kas {

using Json = nlohmann::ordered_json;

static std::string GetKey(const std::string& key) { return "DebugMenu." + key; }

std::vector<HistoryItem> HistoryInfo::Load(const std::string& key) {
  std::vector<HistoryItem> items;
  try {
    auto json = Json::parse(PrefsFormatter::GetString(GetKey(key)));
    for (auto& item : json.at("History")) items.push_back({item.at("Title"), item.at("LastUpdate")});
  } catch (const Json::exception&) {
    return {};  // there is none yet, or somebody has edited it
  }
  return items;
}

void HistoryInfo::Save(const std::string& key, const std::string& title) {
  using namespace std::chrono;
  auto now = duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
  auto items = Load(key);
  auto found = std::find_if(items.begin(), items.end(), [&](auto& item) { return item.Title == title; });
  if (found != items.end()) {
    found->LastUpdate = now;
  } else {
    std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.LastUpdate > b.LastUpdate; });
    items.resize(std::min(items.size(), HistoryNum - 1));
    items.insert(items.begin(), {title, now});
  }

  Json json;
  for (auto& item : items) json["History"].push_back({{"Title", item.Title}, {"LastUpdate", item.LastUpdate}});
  PrefsFormatter::SetString(GetKey(key), json.dump());
  PlayerSlot::Flush();
}

void HistoryInfo::Clear(const std::string& key) { PrefsFormatter::SetString(GetKey(key), ""); }

}  // namespace Kas
