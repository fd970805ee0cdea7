#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/graphics/MeshRenderer.h"
#include "protocol/game/Models.h"
#include "render/HitColors.h"

namespace Kas {

/// The clips that the core starts by their numbers.
class AnimationClipHolder : public Component {
 public:
  FIELD(std::vector<Asset<Clip>>, Clips);
};

/// A model in the world, under a number of the core. Its object stands above the copy of what was loaded.
class GmoInfo : public Component {
 public:
  /// What the core can change about all of its parts.
  struct Look {
    Kas::Layer Layer{};
    Color Col, OffColor;
    bool HasShadow = false;
    std::optional<int> Order;
    Asset<Shader> Background;  // in place of its own, if there is one
    bool operator==(const Look&) const = default;
  };

  /// Copies a model into place. The second clip is one that its file brings along.
  void Fill(const Object& model, const Asset<Clip>& extraClip);
  void SetLook(const Look& look, const Asset<Shader>& keptShader);  // materials with that shader keep their colour

  std::string Model;                         // its name, which also tells whose it is
  std::vector<Ref<MeshRenderer>> AllModels;  // its parts, without those that its file hides
  Vector3 OffCol;                            // by this colour it is found when it is touched; channels from 0 to 255
  bool Updated = false;                      // listed in the core's last picture
  std::optional<Game::GmoAnimeStartDelay> ClipToStart;

  int GetHitColorNo() const { return HitColors::Find(HitColors::OfModels, OffCol); }

 private:
  void Localize();
  std::vector<Ref<MeshRenderer>> parts_;  // all of them: a clip may show what was hidden
  std::optional<Look> look_;
};

}  // namespace Kas
