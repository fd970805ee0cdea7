#include "engine/scene/Palette.h"

#include <fmt/format.h>

#include <map>
#include <optional>

#include "engine/Text.h"
#include "engine/assets/Files.h"
#include "engine/scene/Template.h"

namespace Kas {

namespace {

using Names = std::map<std::string, Color, std::less<>>;

std::optional<Color> ReadHex(std::string_view text) {
  auto bits = ToColorBits(text);
  if (!bits) return {};
  auto channel = [&](int shift) { return float(*bits >> shift & 255) / 255; };
  return Color{channel(24), channel(16), channel(8), channel(0)};
}

Names ReadNames(const std::string& path) {
  Names names;
  auto text = Files::Read(path);
  for (auto line : SplitList(text, '\n')) {
    auto space = line.find(' ');
    auto color = space == line.npos ? std::nullopt : ReadHex(Trim(line.substr(space)));
    if (!color) throw std::runtime_error(fmt::format("{}: '{}' is not a line like 'Vat #141F45'", path, line));
    names.emplace(line.substr(0, space), *color);
  }
  return names;
}

std::optional<Color> FindIn(const std::string& look, std::string_view name) {
  static std::map<std::string, Names> looks;
  auto path = "colours/" + look + ".txt";
  if (!looks.contains(look)) {
    if (!Files::Find(path)) return {};
    looks[look] = ReadNames(path);
  }
  auto found = looks[look].find(name);
  return found == looks[look].end() ? std::nullopt : std::optional(found->second);
}

/// Reads the "60" of "Madder/60".
std::optional<float> ReadOpacity(std::string_view text) {
  auto percent = ToNumber<int>(text).value_or(-1);
  return percent < 0 || percent > 100 ? std::nullopt : std::optional(float(percent) / 100);
}

std::optional<Color> ReadNamed(std::string_view text) {
  auto slash = text.find('/');
  auto opacity = slash == text.npos ? 1 : ReadOpacity(text.substr(slash + 1));
  if (!opacity) return {};
  for (auto& look : {Templates::Look, std::string("blue"), std::string("car")})
    if (auto color = FindIn(look, text.substr(0, slash)))
      return Color{color->R, color->G, color->B, color->A * *opacity};
  return {};
}

}  // namespace

Color Palette::Read(std::string_view text) {
  auto color = ReadHex(text);
  if (!color) color = ReadNamed(text);
  if (!color)
    throw std::invalid_argument(fmt::format("'{}' is not a colour like 'Madder', 'Madder/60' or '#141F45'", text));
  return *color;
}

}  // namespace Kas
