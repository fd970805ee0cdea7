#include "save/cloud/CloudCabinetAccount.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <span>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/assets/NativeFileSystem.h"

namespace Kas {

static constexpr const char* salt = "q7Rk2mZv9TbX4cWn";  // only for detecting accidental changes; must stay as it is

template <size_t Size>
static std::array<uint8_t, Size> MakeRandomBytes() {
  std::array<uint8_t, Size> bytes;
  if (RAND_bytes(bytes.data(), Size) != 1) throw std::runtime_error("the system gives no random numbers");
  return bytes;
}

static std::string ToBase64(std::span<const uint8_t> bytes) {
  std::string text(4 * ((bytes.size() + 2) / 3), '\0');
  EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()));
  return text;
}

CloudCabinetAccount::CloudCabinetAccount() {
  auto [a, b, c, d] = MakeRandomBytes<4>();
  id_ = a | b << 8 | c << 16 | (d & 0x7F) << 24;
  secret_ = ToBase64(MakeRandomBytes<16>());
}

/// The string consists of version, id, secret and hash, separated by colons.
CloudCabinetAccount::CloudCabinetAccount(const std::string& text) {
  auto fields = Split(text, ':');
  if (fields.size() != 4) throw std::runtime_error("Invalid cloud cabinet format");
  id_ = ToNumber<decltype(id_)>(fields[1]).value_or(-1);
  if (id_ < 0) throw std::runtime_error("Invalid cloud cabinet id");
  secret_ = fields[2];
  if (GetHash() != fields[3]) throw std::runtime_error("Hash incorrect!");
}

std::string CloudCabinetAccount::Serialize() const { return fmt::format("1:{}:{}:{}", id_, secret_, GetHash()); }

std::string CloudCabinetAccount::GetHash() const {
  auto text = salt + std::to_string(id_) + secret_;
  std::array<uint8_t, 16> digest;
  EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_md5(), nullptr);
  return ToBase64(digest);
}

CloudCabinetAccount CloudCabinetAccount::LoadOrCreate(const std::string& file) {
  if (!NativeFileSystem::Get().Exists(file)) return Create(file);
  auto bytes = NativeFileSystem::Get().ReadAll(file);
  try {
    return CloudCabinetAccount(std::string(bytes.begin(), bytes.end()));
  } catch (const std::exception& error) {
    Log::Warning("[CloudCabinetAccount] {}: Discard and create new accout", error.what());
  }
  return Create(file);
}

CloudCabinetAccount CloudCabinetAccount::Create(const std::string& file) {
  auto& files = NativeFileSystem::Get();
  if (files.Exists(file)) files.Move(file, files.GetFreeName(file + ".bad"));
  CloudCabinetAccount account;
  auto text = account.Serialize();
  files.WriteAtomically(file, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
  return account;
}

}  // namespace Kas
