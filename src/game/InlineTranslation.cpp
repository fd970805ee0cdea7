#include "game/InlineTranslation.h"

#include "core/GameSetting.h"

namespace Kas {

REGISTER(InlineTranslation);

void InlineTranslation::Start() {
  auto& text = GetObject().Get<Label>()->Text;
  if (GameSetting::Lang == Master::LangType::En) text = En;
  if (GameSetting::Lang == Master::LangType::ZhTw) text = ZhTw;
}

}  // namespace Kas
