#include "engine/graphics/Shader.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <map>

#include "engine/assets/Files.h"
#include "engine/graphics/Program.h"
#include "engine/scene/Type.h"

namespace Kas {

struct Shader::Variants : std::map<std::set<std::string>, Variant> {};

/// Reads a line like `uniform vec4 _Color;  //= 1 1 1 1`.
static Shader::Property ReadProperty(std::string_view line) {
  using enum Shader::Kind;
  auto words = SplitList(line.substr(0, line.find(';')), ' ');
  auto kind = words[1] == "float" ? Number : words[1] == "vec4" ? Vector : Texture;
  Shader::Property property{std::string(words.back()), kind, {}};
  if (auto equals = line.find("//="); equals != line.npos) {
    auto numbers = SplitList(line.substr(equals + 3), ' ');
    float* parts[] = {&property.Default.X, &property.Default.Y, &property.Default.Z, &property.Default.W};
    for (size_t i = 0; i < std::min<size_t>(numbers.size(), kind == Number ? 1 : 4); ++i)
      *parts[i] = ReadAs<float>(numbers[i]);
  }
  return property;
}

Shader Shader::Load(const std::string& name) {
  auto source = Files::Read(fmt::format("shaders/{}.glsl", name));
  constexpr std::string_view usePrefix = "//! use ";
  if (source.starts_with(usePrefix)) {
    auto words =
        SplitList(std::string_view(source).substr(usePrefix.size(), source.find('\n') - usePrefix.size()), ' ');
    auto shader = Load(std::string(words.at(0)));
    shader.name_ = name;
    shader.switches_.insert(words.begin() + 1, words.end());
    return shader;
  }
  Shader shader;
  shader.name_ = name;
  shader.source_ = std::move(source);
  shader.variants_ = std::make_shared<Variants>();
  for (auto line : SplitList(shader.source_, '\n'))
    if (line.starts_with("uniform ") && line.find(" _") != line.npos) shader.properties_.push_back(ReadProperty(line));
  return shader;
}

bool Shader::HasProperty(const std::string& name) const {
  return std::any_of(properties_.begin(), properties_.end(), [&](auto& property) { return property.Name == name; });
}

const Shader::Variant& Shader::GetVariant(std::set<std::string> switches) const {
  switches.insert(switches_.begin(), switches_.end());
  auto& variant = (*variants_)[switches];
  if (variant.Program) return variant;
  auto program = std::make_unique<Program>(source_, fmt::format("{}", fmt::join(switches, " ")));
  for (auto& property : properties_) variant.Locations.push_back(program->GetLocation(property.Name));
  variant.Program = std::move(program);
  return variant;
}

}  // namespace Kas
