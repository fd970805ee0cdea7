#pragma once

#include <map>
#include <set>
#include <variant>

#include "engine/assets/Asset.h"
#include "engine/graphics/Blend.h"
#include "engine/graphics/DrawQueue.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace Kas {

enum class Culling { None, Back, Front };

/// A shader with the values of its properties, and how to draw with it. Values for properties that the shader doesn't
/// have are kept, in case the material gets another shader. A file assets/materials/NAME.xml looks like this:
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
  DrawQueue Queue = DrawQueue::SeeThrough;
  Kas::Culling Culling = Kas::Culling::None;
  Kas::Blend Blend = Kas::Blend::Normal;  // only used in transparent queues
  bool TestsDepth = true;                 // if false, it covers everything that was drawn before
  bool Repeats = false;                   // whether its textures repeat beyond their edges
  bool HasMipmaps = false;                // whether it uses mipmaps, for distant textures; HasSmaller in a file

  bool HasProperty(const std::string& name) const { return Shader->HasProperty(name); }
  void Set(const std::string& name, Value value) { values_[name] = std::move(value); }
  void Set(const std::string& name, const Color& color) { Set(name, Vector4{color.R, color.G, color.B, color.A}); }
  /// Returns the value of a property, or none if it was never set or is of another kind.
  template <class T>
  const T* Find(const std::string& name) const {
    auto found = values_.find(name);
    return found == values_.end() ? nullptr : std::get_if<T>(&found->second);
  }
  /// Enables or disables a part of the shader, such as "AIR".
  void SetSwitch(const std::string& name, bool isOn);

  // The two properties that nearly every shader has. If they aren't set, the material is white and has no texture.
  void SetColor(const Color& color) { Set("_Color", color); }
  void SetTexture(const Texture& texture) { Set("_MainTex", texture); }

  /// Sets a property of all materials that don't set it themselves.
  static void SetGlobal(const std::string& name, Value value) { globals[name] = std::move(value); }
  /// Whether the global property _ColorMap is 1. Each object is then drawn in its material's _OffColor, without
  /// transparency.
  static bool IsColorMap();

  /// Uses the material for the next draw call. Returns the program, to set what differs between objects.
  const Program& Use(bool hasBones = false) const;
  static void Unbind();  // call it after drawing: the material's samplers would also apply to others
  /// Returns the OpenGL name of the sampler with these settings.
  static unsigned GetSampler(bool repeats, bool hasMipmaps);

 private:
  void SetState() const;
  void SetValue(int location, const Shader::Property& property) const;
  void SetTexture(int location, const Texture& texture) const;

  std::map<std::string, Value> values_;
  std::set<std::string> switches_;
  mutable const Shader::Variant* variants_[2] = {};  // without and with bones; none until they are needed
  mutable Asset<Kas::Shader> variantShader_;         // the shader that they were made from
  static inline int textureCount = 0;
  static inline std::map<std::string, Value> globals;
};

/// Templates name the material's file. Copies of an object share the material until one of them calls GetOwnMaterial.
const Type& TypeOf(const std::shared_ptr<Material>*);

}  // namespace Kas
