#include "engine/graphics/Shader.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/assets/Files.h"
#include "engine/graphics/Program.h"
#include "engine/scene/Type.h"

namespace Kas {

namespace {

template <class Value>
Value FindWord(std::string_view word, std::initializer_list<std::pair<std::string_view, Value>> table) {
  for (auto& [name, value] : table)
    if (name == word) return value;
  throw std::runtime_error(fmt::format("a shader can't have '{}'", word));
}

}  // namespace

Shader Shader::Load(const std::string& name) {
  Shader shader;
  shader.name_ = name;
  shader.source_ = Files::Read(fmt::format("shaders/{}.glsl", name));
  shader.programs_ = std::make_shared<std::map<std::set<std::string>, std::unique_ptr<Program>>>();
  for (auto line : SplitList(shader.source_, '\n')) {
    auto words = SplitList(line.substr(0, line.find_first_of(";[")), ' ');
    if (words.size() >= 3 && words[0] == "uniform") shader.properties_.emplace(words.back());
    if (words.size() != 3 || words[0] != "//!") continue;
    if (words[1] == "blend")
      shader.Blend = FindWord<Blending>(words[2], {{"none", Blending::None},
                                                   {"alpha", Blending::Alpha},
                                                   {"add", Blending::Add},
                                                   {"subtract", Blending::Subtract}});
    else if (words[1] == "depth")
      shader.DepthUse = FindWord<Depth>(words[2], {{"on", Depth::On}, {"read", Depth::Read}, {"off", Depth::Off}});
  }
  return shader;
}

const Program& Shader::GetProgram(const std::set<std::string>& keywords) const {
  auto& program = (*programs_)[keywords];
  if (!program) program = std::make_unique<Program>(source_, fmt::format("{}", fmt::join(keywords, " ")));
  return *program;
}

}  // namespace Kas
