#pragma once

#include <unordered_map>
#include <unordered_set>

#include "content/Resource.h"
#include "engine/graphics/RenderTarget.h"

namespace Kas {

/// The textures to which the core refers by number: loaded ones, and captures of the screen.
class TextureSlots {
 public:
  struct Slot {
    Kas::Texture Texture;
    bool IsDoubleResolution = false;           // it is twice as wide and high as the core assumes
    bool IsRaised = false;                     // it is drawn in front of others of the same order
    bool IsForKeys = false, IsForPad = false;  // a button hint, shown only if these were used last
    RcObject<Kas::Texture> Loaded;
    std::shared_ptr<RenderTarget> Capture;
  };

  /// Returns none if there is no texture with this number.
  const Slot* Find(int number) const;
  void Set(int number, const RcObject<Kas::Texture>& loaded);
  /// Assigns the number to an empty picture, which isn't drawn until it is filled.
  void SetCapture(int number, std::shared_ptr<RenderTarget> capture);
  void MarkFilled(int number) { pending_.erase(number); }
  bool IsPending(int number) const { return pending_.contains(number); }
  bool Remove(int number) { return slots_.erase(number); }

  static Slot MakeSlot(const Kas::Texture& texture);

 private:
  std::unordered_map<int, Slot> slots_;
  std::unordered_set<int> pending_;
};

}  // namespace Kas
