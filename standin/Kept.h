#pragma once

#include <string>

#include "engine/assets/ValueFile.h"

namespace Kas::Standin {

/// What outlasts a story, and each run: lines that were read, scenes that were played, beads, and where to continue. It
/// lies in a small file beside the archive. Nobody has to think of writing it: each frame first keeps all that was
/// changed since the one before, so that no end of the program can undo what the player has seen.
class Kept {
 public:
  explicit Kept(std::string file);  // without a name, nothing is kept

  int Get(const std::string& name) const { return values_.GetInt(name).value_or(0); }
  void Set(const std::string& name, int value) { values_.Set(name, value); }

  /// How the story stood at some point: each chapter keeps one. Empty where there is none.
  const std::string& GetSave(const std::string& name) const;
  void SetSave(const std::string& name, std::string save) { values_.Set(name, std::move(save)); }
  const std::string& GetNewestSave() const { return GetSave("newest"); }  // empty: there is nothing to continue
  void SetNewestSave(std::string save) { SetSave("newest", std::move(save)); }

  void Write();

 private:
  void ReadOlderForm(const std::string& file);

  ValueFile values_;
};

}  // namespace Kas::Standin
