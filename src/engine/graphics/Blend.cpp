#include "engine/graphics/Blend.h"

#include <GLES3/gl3.h>

namespace Kas {

void SetBlend(Blend blend) {
  glEnable(GL_BLEND);
  glBlendEquationSeparate(blend == Blend::Subtract ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD, GL_FUNC_ADD);
  if (blend == Blend::Normal) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  else if (blend == Blend::Difference)
    glBlendFuncSeparate(GL_ONE_MINUS_DST_COLOR, GL_ONE_MINUS_SRC_COLOR, GL_ZERO, GL_ONE);
  else glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
}

}  // namespace Kas
