#include "input/HidMappingData.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/PlayerFile.h"
#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Enum.h"

namespace Kas {

using Json = nlohmann::ordered_json;

int HidMappingData::Function::GetNumber(char kind, int first, int last) const {
  if (Name.size() != 3 || Name[0] != kind || !isdigit(Name[1]) || !isdigit(Name[2])) return -1;
  int number = (Name[1] - '0') * 10 + Name[2] - '0';
  return number >= first && number <= last ? number : -1;
}

std::filesystem::path HidMappingData::GetPath() { return Platform::Get().GetDataFolder() / "HidMapping.json"; }

/// Calls the function with each key of the file and its field, in the file's order.
template <class Data, class Call>
static void ForEachField(Data& data, Call call) {
  call("Version", data.Version);
  call("AxisCenterValue", data.AxisCenterValue);
  call("AxisMaxValue", data.AxisMaxValue);
  call("AxisMinValue", data.AxisMinValue);
  call("BoostLeftAxisUpDown", data.BoostLeftAxisUpDown);
  call("BoostLeftAxisLeftRight", data.BoostLeftAxisLeftRight);
  call("BoostRightAxisUpDown", data.BoostRightAxisUpDown);
  call("BoostRightAxisLeftRight", data.BoostRightAxisLeftRight);
  for (size_t i = 1; i < data.Functions.size(); ++i)
    call(FastEnum<PadNameEnum>::ToString(PadNameEnum(i)) + "Value", data.Functions[i].Value);
  for (size_t i = 1; i < data.Functions.size(); ++i)
    call(FastEnum<PadNameEnum>::ToString(PadNameEnum(i)), data.Functions[i].Name);
}

static void ReadField(const Json& json, std::array<float, HidMappingData::AxisValueMax>& field) {
  for (size_t i = 0; i < std::min(json.size(), field.size()); ++i) field[i] = json.at(i).get<float>();
}
template <class Field>
static void ReadField(const Json& json, Field& field) {
  field = json.get<Field>();
}

static HidMappingData Parse(std::string_view text) {
  HidMappingData data;
  auto json = Json::parse(text);
  ForEachField(data, [&](const std::string& name, auto& field) {
    if (json.contains(name) && !json[name].is_null()) ReadField(json[name], field);
  });
  return data;
}

HidMappingData HidMappingData::Read() {
  auto text = ReadPlayerFile(GetPath());
  if (text.empty()) return {};
  try {
    return Parse(text);
  } catch (const std::exception& error) {
    Log::Error("{}: {}", GetPath().string(), error.what());
    return {};
  }
}

HidMappingData HidMappingData::ReadDefault() {
  constexpr auto file = "config/HidMapping.json";
  return Files::Find(file) ? Parse(Files::Read(file)) : HidMappingData();
}

void HidMappingData::Write() const {
  Json json;
  ForEachField(*this, [&](const std::string& name, auto& field) { json[name] = field; });
  WritePlayerFile(GetPath(), json.dump(-1, ' ', true));
}

}  // namespace Kas
