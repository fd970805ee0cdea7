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

  /// How the story stood at some point: each chapter keeps one. Empty where there is none.
  const std::string& GetSave(const std::string& name) const;
  void SetSave(const std::string& name, std::string save);
  const std::string& GetNewestSave() const { return GetSave("newest"); }  // empty: there is nothing to continue
  void SetNewestSave(std::string save) { SetSave("newest", std::move(save)); }

  void Write();  // if anything has changed

 private:
  std::string file_;
  std::map<std::string, int> values_;
  std::map<std::string, std::string> saves_;
  bool hasChanged_ = false;
};

}  // namespace Kas::Standin
