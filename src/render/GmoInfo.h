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

/// A model in the world, which the core identifies by a number. Its object is the parent of the copied model.
class GmoInfo : public Component {
 public:
  /// The properties that the core can change for all parts of the model at once.
  struct Look {
    Kas::Layer Layer{};
    Color Col, OffColor;
    bool HasShadow = false;
    std::optional<int> Order;
    Asset<Shader> Background;  // if set, the shader of all parts that have a single material
    bool operator==(const Look&) const = default;
  };

  /// Copies a model below this object. If the model's file has an extra clip, the core can start it as number 1.
  void Fill(const Object& model, const Asset<Clip>& extraClip);
  void SetLook(const Look& look, const Asset<Shader>& keptShader);  // materials with keptShader keep their colour

  std::string Model;                         // the model's name, which also says which character it shows
  std::vector<Ref<MeshRenderer>> AllModels;  // its parts, without those that its file hides
  Vector3 OffCol;                            // the hit colour that identifies it; channels from 0 to 255
  bool Updated = false;                      // listed in the core's last picture
  std::optional<Game::GmoAnimeStartDelay> ClipToStart;

  int GetHitColorNo() const { return HitColors::Find(HitColors::ModelColors, OffCol); }

 private:
  void Localize();
  std::vector<Ref<MeshRenderer>> parts_;  // all parts, since a clip may show hidden ones
  std::optional<Look> look_;
};

}  // namespace Kas
