#pragma once

#include <map>
#include <string>

namespace Kas::Standin {

/// What outlasts a story, and each run: lines that were read, scenes that were played, beads, and where to continue. It
/// lies in a small file beside the archive.
class Kept {
 public:
  explicit Kept(std::string file);  // without a name, nothing is kept
  ~Kept() { Write(); }
  Kept(const Kept&) = delete;

  int Get(const std::string& name) const;
  void Set(const std::string& name, int value);

  const std::string& GetNewestSave() const { return newestSave_; }  // empty: there is nothing to continue
  void SetNewestSave(std::string save);

  void Write();  // if anything has changed

 private:
  std::string file_, newestSave_;
  std::map<std::string, int> values_;
  bool hasChanged_ = false;
};

}  // namespace Kas::Standin
