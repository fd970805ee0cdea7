#include "render/StandGlitchManager.h"

#include <charconv>

#include "engine/Text.h"
#include "engine/graphics/Material.h"
#include "protocol/Handlers.h"
#include "protocol/game_ka2/Queries.h"

namespace Kas {

REGISTER(StandGlitchManager);

/// Returns the number of the character that a model shows; for other models, a number beyond the list.
static size_t GetCharacter(std::string_view model) {
  size_t character = size_t(-1);
  if (model.find("stand_") == model.npos) return character;
  auto number = Split(model, '_')[1];
  std::from_chars(number.data(), number.data() + number.size(), character);
  return character;
}

bool StandGlitchManager::IsTarget(std::string_view model) const {
  auto character = GetCharacter(model);
  return character < targetStandList_.size() && targetStandList_[character];
}

void StandGlitchManager::EndTarget(std::string_view model) {
  auto character = GetCharacter(model);
  if (character < targetStandList_.size()) targetStandList_[character] = false;
}

StandGlitchManager::Pattern StandGlitchManager::MakePattern(RandomBase& random, int count) {
  Pattern pattern;
  pattern.X.fill(ByteCenter);
  pattern.Y.fill(ByteCenter);
  for (; count > 0; --count) {
    int fromX = random.RangeInt(0, TexWidth), fromY = random.RangeInt(0, TexHeight);
    int width = random.RangeInt(TexWidth / 10, TexWidth / 2 + 1),
        height = random.RangeInt(TexHeight / 10, TexHeight / 2 + 1);
    if (fromX + width >= TexWidth || fromY + height >= TexHeight) continue;
    auto shiftX = uint8_t(random.RangeInt(-127, 128)), shiftY = uint8_t(random.RangeInt(-127, 128));
    for (int y = fromY; y < fromY + height; ++y)
      for (int x = fromX; x < fromX + width; ++x) {
        pattern.X[size_t(y * TexWidth + x)] = shiftX;
        pattern.Y[size_t(y * TexWidth + x)] = shiftY;
      }
  }
  return pattern;
}

static Texture MakeTexture(const char* name, const std::array<uint8_t, 64 * 64>& shifts) {
  Pixels pixels(StandGlitchManager::TexWidth, StandGlitchManager::TexHeight);
  for (size_t i = 0; i < shifts.size(); ++i) {
    pixels.Bytes[i * 4] = shifts[i];
    pixels.Bytes[i * 4 + 3] = 255;
  }
  return {name, std::move(pixels), Sampling::Exact};
}

void StandGlitchManager::Update() {
  if (!IsActive || (timer_ -= Time::Step) > 0) return;
  timer_ += Timer;
  auto pattern = MakePattern(random_, BaseCount + random_.RangeInt(RandomMinCount, RandomMaxCount));
  Material::SetGlobal("_GlitchX", MakeTexture("glitch x", pattern.X));
  Material::SetGlobal("_GlitchY", MakeTexture("glitch y", pattern.Y));
}

static const bool onGlitch = Handlers::On<GameKa2::Ka2CharaModelInfo>([](auto& info) {
  for (size_t i = 0; i < info.BugFlag.size(); ++i)
    if (info.BugFlag[i]) StandGlitchManager::Instance->StartTarget(int(i));
});

}  // namespace Kas
