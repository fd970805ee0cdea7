#include "engine/graphics/Renderer.h"

namespace Kas {

void Renderer::Enabled() { all.push_back(this); }
void Renderer::Disabled() { std::erase(all, this); }

}  // namespace Kas
