#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Kas {

/// A program for the GPU, from one source with a vertex and a fragment part, told apart by VERTEX and FRAGMENT.
class Program {
 public:
  /// Each of the switches, separated by spaces, is a macro in the source. Throws with the compiler's words.
  explicit Program(std::string_view source, std::string_view switches = "");
  Program(const Program&) = delete;
  ~Program();

  void Use() const;
  /// The place of a value that the source declares; -1 when it doesn't.
  int GetPlace(const std::string& name) const;

 private:
  unsigned program_ = 0;
  mutable std::map<std::string, int> places_;
};

}  // namespace Kas
