#pragma once

#include <string>

#include "engine/assets/ValueFile.h"

namespace Kas::Standin {

/// The player's data that is kept when a story or the program ends: lines that were read, scenes that were played,
/// beads, and where to continue. It is saved in a small file next to the archive. Each frame begins by writing what has
/// changed since the last frame, so that the player keeps what they have seen, however the program ends.
class Profile {
 public:
  explicit Profile(std::string file);  // without a name, nothing is kept

  int Get(const std::string& name) const { return values_.GetInt(name).value_or(0); }
  void Set(const std::string& name, int value) { values_.Set(name, value); }

  /// Returns a save by its name, such as that of a chapter's beginning; empty if there is none.
  const std::string& GetSave(const std::string& name) const;
  void SetSave(const std::string& name, std::string save) { values_.Set(name, std::move(save)); }
  const std::string& GetNewestSave() const { return GetSave("newest"); }  // empty if there is nothing to continue
  void SetNewestSave(std::string save) { SetSave("newest", std::move(save)); }

  void Write();

 private:
  void ReadOlderForm(const std::string& file);

  ValueFile values_;
};

}  // namespace Kas::Standin
