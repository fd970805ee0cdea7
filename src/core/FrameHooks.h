#pragma once

#include <memory>
#include <string>

#include "engine/scene/Ref.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/Link.h"
#include "protocol/game/SpriteList.h"

namespace Kas {

class Object;

/// A function that its owner, in a later folder, puts in place before main; until then a call does nothing:
///   static const bool isSet = FrameHooks::DrawPoly.Set([](const Game::DrawFrame& frame) { ... });
template <class Signature>
class Hook;
template <class Result, class... Arguments>
class Hook<Result(Arguments...)> {
 public:
  bool Set(Result (*function)(Arguments...)) {
    function_ = function;
    return true;
  }
  Result operator()(Arguments... arguments) const { return function_ ? function_(arguments...) : Result(); }

 private:
  Result (*function_)(Arguments...) = nullptr;
};

/// What the frame loop asks of others.
struct FrameHooks {
  // Once for each rendered frame, in this order. Only now the shared records may be read.
  using SpriteLists = std::shared_ptr<const Game::SpriteList>[2];  // by kind; none where the core sent none
  static inline constinit Hook<void(const SpriteLists&)> SetSprite;
  static inline constinit Hook<void(const Game::DrawFrame&)> DrawModel, DrawBillboard, DrawPoly, DrawFont, DrawCameras;
  static inline constinit Hook<void()> UpdatePostEffect;

  // Once for each core frame: fills in controls and sticks.
  static inline constinit Hook<void(Game::UpdateFrameRequest&)> UpdateInput;
  static inline constinit Hook<void(int control)> PushKeyControl;
  static inline constinit Hook<bool(int button)> IsPadButtonHeld;
  static inline constinit Hook<void()> HoldLowerPadButton;  // for this frame
  static inline constinit Hook<void()> ClearPadButtons;     // a press that was used counts for nothing else

  // The page frame.
  static inline constinit Hook<Ref<Object>()> GetViewHolder;
  static inline constinit Hook<bool()> IsCurtainShown;
  static inline constinit Hook<void(bool)> ShowCurtain, ShowSurvivalCurtain, ShowLapetteCurtain;

  // The handshake.
  static inline constinit Hook<void(Master::LangType)> SetFontLanguage;
  static inline constinit Hook<std::vector<Game::LoadConfigResponse::FontGlyphInfo>()> MakeGlyphInfo;

  static inline constinit Hook<bool()> IsVideoPlaying;
  static inline constinit Hook<void(int bank, int number)> PlaySound;  // one of the screens' own
};

}  // namespace Kas
