#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Kas {

class Program;

/// A source from assets/shaders/ with the properties that a material gives it. Its first lines may say how it draws:
///   //! blend add         (or none, alpha, subtract; alpha without a line)
///   //! depth off         (neither tested nor written; "read": only tested)
class Shader {
 public:
  enum class Blending { None, Alpha, Add, Subtract };
  enum class Depth { On, Read, Off };

  static Shader Load(const std::string& name);  // "Kas/Unlit"

  const std::string& GetName() const { return name_; }
  bool HasProperty(const std::string& name) const { return properties_.contains(name); }
  /// The program in which these words are switched on. It is made when it is first asked for.
  const Program& GetProgram(const std::set<std::string>& keywords) const;

  Blending Blend = Blending::Alpha;
  Depth DepthUse = Depth::On;

 private:
  std::string name_, source_;
  std::set<std::string> properties_;
  std::shared_ptr<std::map<std::set<std::string>, std::unique_ptr<Program>>> programs_;
};

}  // namespace Kas
