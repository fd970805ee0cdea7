#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Vector.h"

namespace Kas {

class Program;

/// A source from assets/shaders/ with the properties that a material gives it:
///   uniform vec4 _Color;  //= 1 1 1 1    what it is unless a material sets it; 0 without such a comment
/// A file with nothing but "//! use Model NIGHT" is another source with some of its switches on.
class Shader {
 public:
  enum class Kind { Number, Vector, Texture };
  struct Property {
    std::string Name;
    Shader::Kind Kind;
    Vector4 Default;
  };
  /// The source with some switches on.
  struct Variant {
    std::unique_ptr<Kas::Program> Program;
    std::vector<int> Places;  // of the properties; -1 when the variant has no use for one
  };

  static Shader Load(const std::string& name);  // "Kas/Glitch"

  const std::string& GetName() const { return name_; }
  const std::vector<Property>& GetProperties() const { return properties_; }
  bool HasProperty(const std::string& name) const;
  /// Made when it is first asked for.
  const Variant& GetVariant(std::set<std::string> switches) const;

 private:
  struct Variants;
  std::string name_, source_;
  std::vector<Property> properties_;
  std::set<std::string> switches_;
  std::shared_ptr<Variants> variants_;
};

}  // namespace Kas
