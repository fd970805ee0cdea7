#include "engine/graphics/PictureEffect.h"

#include <GLES3/gl3.h>

#include "engine/graphics/Blend.h"
#include "engine/graphics/Program.h"

namespace Kas {

static constexpr const char* source = R"(
#ifdef VERTEX
out vec2 vUv;
void main() {  // one triangle that is larger than the viewport
  vUv = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
  gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
#else
uniform vec4 uColor;
uniform sampler2D uTexture;
in vec2 vUv;
out vec4 result;
void main() {
  result = uColor * texture(uTexture, vUv);
}
#endif
)";

static void Fill(const Texture& texture, const Color& color, float alpha = 0) {
  static const Program program(source);
  static unsigned array = 0;
  if (!array) glGenVertexArrays(1, &array);
  program.Use();
  glUniform4f(program.GetLocation("uColor"), color.R, color.G, color.B, alpha);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture.GetGpuName());
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glBindVertexArray(array);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  glBindVertexArray(0);
}

void PictureEffect::Tint(const Color& factor, const Color& addition) {
  glBlendEquation(GL_FUNC_ADD);
  glBlendColor(factor.R, factor.G, factor.B, 1);
  glBlendFuncSeparate(GL_ONE, GL_CONSTANT_COLOR, GL_ZERO, GL_ONE);
  Fill(Texture::GetWhite(), addition);
}

void PictureEffect::Add(const Texture& texture, const Color& amount) {
  glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
  for (float sign : {1.f, -1.f}) {
    Color part{std::max(amount.R * sign, 0.f), std::max(amount.G * sign, 0.f), std::max(amount.B * sign, 0.f)};
    if (part.R + part.G + part.B == 0) continue;
    glBlendEquationSeparate(sign > 0 ? GL_FUNC_ADD : GL_FUNC_REVERSE_SUBTRACT, GL_FUNC_ADD);
    Fill(texture, part);
  }
}

void PictureEffect::Cover(const Texture& texture) {
  SetBlend(Blend::Normal);
  Fill(texture, White, 1);
}

}  // namespace Kas
