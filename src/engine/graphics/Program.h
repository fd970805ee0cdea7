#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Kas {

/// A program for the GPU. Its vertex and fragment shaders are compiled from the same source, with VERTEX or FRAGMENT
/// defined.
class Program {
 public:
  /// Compiles a source. Each of the switches, separated by spaces, is defined as a macro in it. Errors contain the
  /// compiler's message.
  explicit Program(std::string_view source, std::string_view switches = "");
  Program(const Program&) = delete;
  ~Program();

  void Use() const;
  /// The location of a uniform; -1 if the source has none of that name.
  int GetLocation(const std::string& name) const;

 private:
  unsigned program_ = 0;
  mutable std::map<std::string, int> locations_;
};

}  // namespace Kas
