#include "core/Preferences.h"

#include <nlohmann/json.hpp>

#include "core/PlayerFile.h"
#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/platform/Platform.h"

namespace Kas {

namespace {

using Json = nlohmann::json;

Json Read(const std::filesystem::path& file) {
  auto text = ReadPlayerFile(file);
  if (text.empty()) return Json::object();
  try {
    auto values = Json::parse(text);
    if (values.is_object()) return values;
    Log::Error("{}: isn't a list of names and values", file.string());
  } catch (const Json::exception& error) {
    Log::Error("{}: {}", file.string(), error.what());
  }
  return Json::object();
}

/// What the data folder holds, read when it is first asked for.
struct Table {
  std::filesystem::path File;
  Json Values;
  bool IsWritten = true;

  static Table& Get() {
    static Table table;
    auto file = Platform::Now().GetDataFolder() / "preferences.json";
    if (table.File != file) table = {file, Read(file)};
    return table;
  }
  /// What the disk refuses serves for this run, and is written with the next change.
  void Write() {
    try {
      ReplaceFile(File, Values.dump(2, ' ', false, Json::error_handler_t::replace) + "\n");
      IsWritten = true;
    } catch (const std::exception& error) {
      Log::Exception(error);
      IsWritten = false;
    }
  }

  template <class T>
  void Set(const std::string& key, const T& value) {
    if (auto found = Values.find(key); IsWritten && found != Values.end() && *found == value) return;
    Values[key] = value;
    Write();
  }
};

}  // namespace

std::string Preferences::GetText(const std::string& key, const std::string& fallback) {
  auto& values = Table::Get().Values;
  auto found = values.find(key);
  return found != values.end() && found->is_string() ? found->get<std::string>() : fallback;
}

int Preferences::GetInt(const std::string& key, int fallback) {
  auto& values = Table::Get().Values;
  auto found = values.find(key);
  return found != values.end() && found->is_number_integer() ? found->get<int>() : fallback;
}

bool Preferences::Has(const std::string& key) { return Table::Get().Values.contains(key); }
void Preferences::SetText(const std::string& key, const std::string& value) { Table::Get().Set(key, value); }
void Preferences::SetInt(const std::string& key, int value) { Table::Get().Set(key, value); }

void Preferences::Delete(const std::string& key) {
  if (auto& table = Table::Get(); table.Values.erase(key) || !table.IsWritten) table.Write();
}

}  // namespace Kas
