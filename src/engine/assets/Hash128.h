#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct evp_md_ctx_st;  // of OpenSSL

namespace Kas {

/// The MD5 hash of a file's contents. Packs and the content store identify files by it.
class Hash128 {
 public:
  Hash128() = default;
  Hash128(uint64_t high, uint64_t low) : High(high), Low(low) {}
  /// Reads a hash from 16 raw bytes or 32 hexadecimal digits.
  static Hash128 FromBytes(std::string_view bytes);
  /// Reads 32 hexadecimal digits. ToString returns them in the same letter case.
  explicit Hash128(std::string text);

  std::string ToString() const;
  bool operator==(const Hash128& other) const { return High == other.High && Low == other.Low; }

  uint64_t High = 0, Low = 0;

 private:
  std::string text_;
};

Hash128 Md5(std::string_view bytes);

/// Computes the hash of data that arrives in pieces.
class Md5Sum {
 public:
  Md5Sum();
  void Add(std::string_view bytes);
  Hash128 Finish();  // can be called only once

 private:
  std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> state_;
};

}  // namespace Kas

template <>
struct std::hash<Kas::Hash128> {
  size_t operator()(const Kas::Hash128& hash) const { return size_t(hash.High ^ hash.Low); }
};
