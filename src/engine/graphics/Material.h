#pragma once

#include <map>
#include <set>
#include <variant>

#include "engine/assets/Asset.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace Kas {

/// A shader with the values of its properties. Values that the shader doesn't have are kept for the next one.
class Material {
 public:
  using Value = std::variant<float, Vector4, Texture>;

  /// White, and without a texture.
  Material(std::string name, Asset<Kas::Shader> shader) : Name(std::move(name)), Shader(std::move(shader)) {
    SetColor(White);
    SetTexture({});
  }

  std::string Name;
  Asset<Kas::Shader> Shader;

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

  // The two properties that nearly every shader has.
  void SetColor(const Color& color) { Set("_Color", color); }
  void SetTexture(const Texture& texture) { Set("_MainTex", texture); }

  /// For all materials that don't set it themselves.
  static void SetGlobal(const std::string& name, Value value) { globals[name] = std::move(value); }

  /// Makes the next drawing use it; returns the program for what changes with each object.
  const Program& Use() const;

 private:
  std::map<std::string, Value> values_;
  std::set<std::string> keywords_;
  static inline std::map<std::string, Value> globals;
};

}  // namespace Kas
