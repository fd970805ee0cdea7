#pragma once

#include <string>

namespace Kas {

/// This installation's account on the save server: an id, and the secret that proves that it is the owner.
class CloudCabinetAccount {
 public:
  CloudCabinetAccount();  // with a random id and secret
  /// Reads the contents of an account file. Throws if it is damaged.
  explicit CloudCabinetAccount(const std::string& text);

  /// Returns the account in the file, or a new one if the file is missing or damaged. Throws if it can't be read or
  /// written.
  static CloudCabinetAccount LoadOrCreate(const std::string& file);
  /// Makes a random account, and writes it to a file that only its owner can read. An older file is kept next to it.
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
