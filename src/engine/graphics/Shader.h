#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas {

class Program;

/// A source from assets/shaders/. Uniforms whose names begin with "_" are properties that a material can set:
///   uniform vec4 _Color;  //= 1 1 1 1    its default, for materials that don't set it; 0 without such a comment
/// A file that contains only `//! use Model NIGHT` means the source Model with the switch NIGHT enabled.
class Shader {
 public:
  enum class Kind { Number, Vector, Texture };
  struct Property {
    std::string Name;
    Shader::Kind Kind;
    Vector4 Default;
  };
  /// The source, compiled with some switches enabled.
  struct Variant {
    std::unique_ptr<Kas::Program> Program;
    std::vector<int> Locations;  // where the properties are; -1 if the variant doesn't use one
  };

  static Shader Load(const std::string& name);  // "Kas/Glitch"

  const std::string& GetName() const { return name_; }
  const std::vector<Property>& GetProperties() const { return properties_; }
  bool HasProperty(const std::string& name) const;
  /// Compiles the variant on its first use.
  const Variant& GetVariant(std::set<std::string> switches) const;

 private:
  struct Variants;
  std::string name_, source_;
  std::vector<Property> properties_;
  std::set<std::string> switches_;
  std::shared_ptr<Variants> variants_;
};

}  // namespace Kas
