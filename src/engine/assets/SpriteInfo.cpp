#include "engine/assets/SpriteInfo.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Text.h"
#include "engine/assets/Files.h"

namespace Kas {
namespace {

constexpr float SpriteInfo::*Numbers[] = {
    &SpriteInfo::X,      &SpriteInfo::Y,      &SpriteInfo::Width,        &SpriteInfo::Height,
    &SpriteInfo::Left,   &SpriteInfo::Bottom, &SpriteInfo::Right,        &SpriteInfo::Top,
    &SpriteInfo::PivotX, &SpriteInfo::PivotY, &SpriteInfo::PixelsPerUnit};

std::string_view TakeWord(std::string_view& line) {
  auto end = std::min(line.find(' '), line.size());
  auto word = line.substr(0, end);
  line.remove_prefix(std::min(end + 1, line.size()));
  return word;
}

SpriteInfo ParseLine(std::string_view line) {
  SpriteInfo sprite;
  auto rest = line;
  sprite.Name = TakeWord(rest);
  sprite.Picture = TakeWord(rest);
  for (auto number : Numbers) {
    auto value = ToNumber<float>(TakeWord(rest));
    if (!value)
      throw std::runtime_error(fmt::format("'{}' is not a name, a picture and {} numbers", line, std::size(Numbers)));
    sprite.*number = *value;
  }
  return sprite;
}

}  // namespace

std::vector<SpriteInfo> SpriteInfo::Parse(std::string_view text) {
  std::vector<SpriteInfo> sprites;
  for (auto line : SplitList(text, '\n')) sprites.push_back(ParseLine(line));
  return sprites;
}

std::string SpriteInfo::ToLine() const {
  auto line = Name + " " + Picture;
  for (auto number : Numbers) line += fmt::format(" {}", this->*number);
  return line + "\n";
}

std::vector<SpriteInfo> SpriteInfo::FindAll(std::string_view picture) {
  return Parse(Files::Read(fmt::format("pictures/{}.sprites", picture)));
}

/// Parses only the line of this sprite, since a screen needs hundreds of them out of long lists.
SpriteInfo SpriteInfo::Find(std::string_view name) {
  auto slash = name.rfind('/');
  auto last = name.substr(slash + 1);  // the whole name when there is no slash
  for (auto picture : {name, name.substr(0, slash == name.npos ? 0 : slash)}) {
    auto file = Files::Find(fmt::format("pictures/{}.sprites", picture));
    if (!file) continue;
    auto text = file->Read();
    for (auto line : SplitList(text, '\n'))
      if (auto rest = line; TakeWord(rest) == last) return ParseLine(line);
  }
  throw std::runtime_error(fmt::format("{}: there is no such sprite", name));
}

}  // namespace Kas
