#include "engine/graphics/Material.h"

#include <GLES3/gl3.h>

#include "engine/graphics/Program.h"

namespace Kas {

namespace {

void SetState(const Shader& shader) {
  using Blending = Shader::Blending;
  if (shader.Blend == Blending::None) glDisable(GL_BLEND);
  else glEnable(GL_BLEND);
  glBlendEquationSeparate(shader.Blend == Blending::Subtract ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD, GL_FUNC_ADD);
  if (shader.Blend == Blending::Alpha) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  else glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
  if (shader.DepthUse == Shader::Depth::Off) glDisable(GL_DEPTH_TEST);
  else glEnable(GL_DEPTH_TEST);
  glDepthMask(shader.DepthUse == Shader::Depth::On);
  glDepthFunc(GL_LEQUAL);
}

void SetValues(const Program& program, const std::map<std::string, Material::Value>& values, int& unit) {
  for (auto& [name, value] : values) {
    int place = program.GetPlace(name);
    if (place < 0) continue;
    if (auto* number = std::get_if<float>(&value)) glUniform1f(place, *number);
    else if (auto* vector = std::get_if<Vector4>(&value)) glUniform4fv(place, 1, &vector->X);
    else {
      auto& texture = std::get<Texture>(value);
      glActiveTexture(GLenum(GL_TEXTURE0 + unit));
      glBindTexture(GL_TEXTURE_2D, (texture ? texture : Texture::GetWhite()).GetGpuName());
      glUniform1i(place, unit++);
    }
  }
}

}  // namespace

void Material::SetKeyword(const std::string& name, bool isOn) {
  if (isOn) keywords_.insert(name);
  else keywords_.erase(name);
}

const Program& Material::Use() const {
  auto& program = Shader->GetProgram(keywords_);
  program.Use();
  SetState(*Shader.operator->());
  int unit = 0;
  SetValues(program, globals, unit);
  SetValues(program, values_, unit);
  glActiveTexture(GL_TEXTURE0);
  return program;
}

}  // namespace Kas
