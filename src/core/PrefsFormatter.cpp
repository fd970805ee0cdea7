#include "core/PrefsFormatter.h"

#include <fmt/format.h>

#include <optional>
#include <vector>

#include "engine/Log.h"
#include "engine/Text.h"

namespace Kas {

static std::string Escape(std::string text) {
  ReplaceAll(text, ":", "\\:");
  ReplaceAll(text, ";", "\\;");
  return text;
}

static std::string Unescape(std::string text) {
  ReplaceAll(text, "\\:", ":");
  ReplaceAll(text, "\\;", ";");
  return text;
}

static std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size())) {
    parts.emplace_back(text.substr(0, end));
  }
  parts.emplace_back(text);
  return parts;
}

std::string PrefsFormatter::ToText(const Value& value) {
  if (auto* isTrue = std::get_if<bool>(&value)) return *isTrue ? "True" : "False";
  return std::visit([](auto& plain) { return fmt::format("{}", plain); }, value);
}

std::string PrefsFormatter::Serialize() {
  std::string text;
  for (auto& [key, value] : values) {
    text += fmt::format("{}{} : {} : {}", text.empty() ? "" : " ; ", Escape(key), Escape(ToText(value)),
                        "SIBF"[value.index()]);
  }
  return text;
}

void PrefsFormatter::Deserialize(std::string_view text) {
  auto parse = [](const std::string& value, const std::string& type) -> std::optional<Value> {
    if (type == "S") return value;
    if (type == "I") return ToNumber<int32_t>(value);
    if (type == "B" && IsSameWord(value, "true")) return true;
    if (type == "B" && IsSameWord(value, "false")) return false;
    auto number = value;
    ReplaceAll(number, ",", ".");  // older files use the decimal separator of the device's language
    if (type == "F") return ToNumber<float>(number);
    return std::nullopt;
  };
  for (auto& entry : Split(text, " ; ")) {
    if (entry.empty()) continue;
    auto parts = Split(entry, " : ");
    auto value = parts.size() < 3 ? std::nullopt : parse(Unescape(parts[1]), parts[2]);
    if (value) values[Unescape(parts[0])] = *value;
    else Log::Warning("PlayerPrefs.txt: '{}' is not an entry like 'key : 3 : I'", entry);
  }
}

void PrefsFormatter::InitializedOk() {
  isChanged = false;
  initialized = true;
}

void PrefsFormatter::EndOk() {
  values.clear();
  initialized = false;
}

std::string PrefsFormatter::GetString(const std::string& key) {
  auto found = values.find(key);
  return found == values.end() ? "" : ToText(found->second);
}

void PrefsFormatter::Set(const std::string& key, Value value) {
  values[key] = std::move(value);
  isChanged = true;
}

void PrefsFormatter::DeleteKey(const std::string& key) {
  values.erase(key);
  isChanged = true;
}

void PrefsFormatter::DeleteAll() {
  values.clear();
  isChanged = true;
}

}  // namespace Kas
