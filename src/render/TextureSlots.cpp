#include "render/TextureSlots.h"

namespace Kas {

TextureSlots::Slot TextureSlots::MakeSlot(const Kas::Texture& texture) {
  Slot slot;
  slot.Texture = texture;
  if (!texture) return slot;
  slot.IsDoubleResolution = texture.GetName().ends_with("@2x");
  slot.IsRaised = texture.GetName() == "sgiron_chara_pl_000";
  slot.IsForKeys = texture.GetName().ends_with("@keys");
  slot.IsForPad = texture.GetName().ends_with("@pad");
  return slot;
}

const TextureSlots::Slot* TextureSlots::Find(int number) const {
  auto found = slots_.find(number);
  return found == slots_.end() ? nullptr : &found->second;
}

void TextureSlots::Set(int number, const RcObject<Kas::Texture>& loaded) {
  auto slot = MakeSlot(loaded ? *loaded.GetValue() : Kas::Texture());
  slot.Loaded = loaded;
  slots_[number] = std::move(slot);
  pending_.erase(number);
}

void TextureSlots::SetCapture(int number, std::shared_ptr<RenderTarget> capture) {
  auto slot = MakeSlot(capture->GetTexture());
  slot.Capture = std::move(capture);
  slots_[number] = std::move(slot);
  pending_.insert(number);
}

}  // namespace Kas
