#pragma once

#include <map>
#include <set>
#include <variant>

#include "engine/assets/Asset.h"
#include "engine/graphics/Blend.h"
#include "engine/graphics/Queue.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace Kas {

enum class Culling { None, Back, Front };

/// A shader with the values of its properties, and how to draw with it. Values that the shader doesn't have are kept
/// for the next one. A file assets/materials/NAME.xml looks like this:
///
///   <material Shader="Model" Queue="Under" Culling="Back" Texture="water" Repeats="true" Switches="AIR">
///     <value of="_AirColor" is="0.2 0.3 0.4 1"/>
///   </material>
class Material {
 public:
  using Value = std::variant<float, Vector4, Texture>;

  Material() = default;
  Material(std::string name, Asset<Kas::Shader> shader) : Name(std::move(name)), Shader(std::move(shader)) {}
  static Material Load(const std::string& name);

  std::string Name;
  Asset<Kas::Shader> Shader;
  Kas::Queue Queue = Kas::Queue::SeeThrough;
  Kas::Culling Culling = Kas::Culling::None;
  Kas::Blend Blend = Kas::Blend::Normal;  // of what is see-through
  bool TestsDepth = true;                 // else nothing stands before it
  bool Repeats = false;                   // its textures, beyond their edges
  bool HasSmaller = false;                // versions of its textures, for far away

  bool HasProperty(const std::string& name) const { return Shader->HasProperty(name); }
  void Set(const std::string& name, Value value) { values_[name] = std::move(value); }
  void Set(const std::string& name, const Color& color) { Set(name, Vector4{color.R, color.G, color.B, color.A}); }
  /// None when it was never set, or is of another kind.
  template <class T>
  const T* Find(const std::string& name) const {
    auto found = values_.find(name);
    return found == values_.end() ? nullptr : std::get_if<T>(&found->second);
  }
  void SetKeyword(const std::string& name, bool isOn);

  // The two properties that nearly every shader has. Without them it is white, and has no texture.
  void SetColor(const Color& color) { Set("_Color", color); }
  void SetTexture(const Texture& texture) { Set("_MainTex", texture); }

  /// For all materials that don't set it themselves.
  static void SetGlobal(const std::string& name, Value value) { globals[name] = std::move(value); }
  /// While the global _ColorMap is 1, everything is drawn in its _OffColor, solid.
  static bool IsColorMap();

  /// Makes the next drawing use it; returns the program for what changes with each object.
  const Program& Use(bool hasBones = false) const;
  static void Leave();  // and what others draw looks its textures up as usual
  /// The GPU's name of another way to look textures up.
  static unsigned GetSampler(bool repeats, bool hasSmaller);

 private:
  void SetState() const;
  void SetValue(int place, const Shader::Property& property) const;
  void SetTexture(int place, const Texture& texture) const;

  std::map<std::string, Value> values_;
  std::set<std::string> keywords_;
  mutable const Shader::Variant* variants_[2] = {};  // without and with bones, once they were asked for
  mutable Asset<Kas::Shader> variantsOf_;
  static inline int textureCount = 0;
  static inline std::map<std::string, Value> globals;
};

/// Templates name the file. Copies share it until GetOwnMaterial.
const Type& TypeOf(const std::shared_ptr<Material>*);

}  // namespace Kas
