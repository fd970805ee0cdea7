#include "engine/graphics/Renderer.h"

#include <algorithm>

namespace Kas {

void Renderer::Enabled() { all.push_back(this); }
void Renderer::Disabled() { all.erase(std::remove(all.begin(), all.end(), this), all.end()); }

}  // namespace Kas
