#pragma once

#include <string>

namespace Kas {

/// Who this installation is on the save server: an id, and the secret that proves it.
class CloudCabinetAccount {
 public:
  CloudCabinetAccount();  // drawn by chance
  /// From the text of an account file. Throws when it was changed.
  explicit CloudCabinetAccount(const std::string& text);

  /// What the file holds, or a new one in place of a damaged one. Throws when the file can't be read or written.
  static CloudCabinetAccount LoadOrCreate(const std::string& file);
  /// Draws a new one and writes it, for its owner's eyes only. An older file is kept beside it.
  static CloudCabinetAccount Create(const std::string& file);

  int GetId() const { return id_; }
  const std::string& GetSecret() const { return secret_; }
  std::string Serialize() const;

 private:
  std::string GetHash() const;
  int id_;
  std::string secret_;
};

}  // namespace Kas
