#pragma once

#include <unordered_map>
#include <unordered_set>

#include "content/Resource.h"
#include "engine/graphics/RenderTarget.h"

namespace Kas {

/// The textures that the core knows by numbers: loaded ones, and pictures taken of the screen.
class TextureSlots {
 public:
  struct Slot {
    Kas::Texture Texture;
    bool IsDouble = false;                     // it has twice the pixels that the core knows of
    bool IsRaised = false;                     // it lies above others of the same order
    bool IsForKeys = false, IsForPad = false;  // a sign that is shown only to those who have them in hand
    RcObject<Kas::Texture> Loaded;
    std::shared_ptr<RenderTarget> Capture;
  };

  /// None when there is nothing under this number.
  const Slot* Find(int number) const;
  void Set(int number, const RcObject<Kas::Texture>& loaded);
  /// An empty picture, to be filled later. Until then nobody may show it.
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
