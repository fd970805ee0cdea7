#include "engine/assets/Hash128.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <stdexcept>

namespace Kas {
namespace {

uint64_t ReadBigEndian(std::string_view bytes) {
  uint64_t value = 0;
  for (unsigned char byte : bytes) value = value << 8 | byte;
  return value;
}

uint64_t ReadDigits(std::string_view digits) {
  uint64_t value = 0;
  for (char digit : digits) {
    int number = digit >= '0' && digit <= '9'   ? digit - '0'
                 : digit >= 'a' && digit <= 'f' ? digit - 'a' + 10
                 : digit >= 'A' && digit <= 'F' ? digit - 'A' + 10
                                                : -1;
    if (number < 0) throw std::invalid_argument(fmt::format("Invalid character '{}'", digit));
    value = value << 4 | uint64_t(number);
  }
  return value;
}

}  // namespace

Hash128 Hash128::FromBytes(std::string_view bytes) {
  if (bytes.size() == 16) return {ReadBigEndian(bytes.substr(0, 8)), ReadBigEndian(bytes.substr(8))};
  if (bytes.size() == 32) return {ReadDigits(bytes.substr(0, 16)), ReadDigits(bytes.substr(16))};
  throw std::invalid_argument("Invalid hash length");
}

Hash128::Hash128(std::string text) : text_(std::move(text)) {
  if (text_.size() != 32) throw std::invalid_argument("Invalid hash length");
  High = ReadDigits(std::string_view(text_).substr(0, 16));
  Low = ReadDigits(std::string_view(text_).substr(16));
}

std::string Hash128::ToString() const { return text_.empty() ? fmt::format("{:016x}{:016x}", High, Low) : text_; }

Md5Sum::Md5Sum() : state_(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
  if (!state_ || !EVP_DigestInit_ex(state_.get(), EVP_md5(), nullptr)) throw std::runtime_error("MD5 failed");
}

void Md5Sum::Add(std::string_view bytes) { EVP_DigestUpdate(state_.get(), bytes.data(), bytes.size()); }

Hash128 Md5Sum::Finish() {
  char hash[16];
  EVP_DigestFinal_ex(state_.get(), reinterpret_cast<unsigned char*>(hash), nullptr);
  return Hash128::FromBytes({hash, sizeof hash});
}

Hash128 Md5(std::string_view bytes) {
  Md5Sum sum;
  sum.Add(bytes);
  return sum.Finish();
}

}  // namespace Kas
