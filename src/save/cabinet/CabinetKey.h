#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Kas::QuillonCabinet {

/// A 64-bit key laid down field by field from its top bit, so that keys sort by their first fields and the first
/// fields alone serve as a prefix.
class CabinetKey {
 public:
  static constexpr int UInt64MaxLength = 8;

  CabinetKey() = default;
  CabinetKey(uint64_t value, int position = 0) : Value(value), Position(position) {}
  CabinetKey(std::string_view text);
  CabinetKey(const char* text) : CabinetKey(std::string_view(text)) {}
  explicit CabinetKey(std::span<const uint8_t> bytes);
  operator uint64_t() const { return Value; }

  CabinetKey Store(std::span<const uint8_t> bytes) const;
  CabinetKey Store(std::string_view text) const;
  CabinetKey Store(int bits, uint64_t number) const;
  /// Takes the last field off. On a key made from a bare number, the fields come from the lowest bit upwards.
  CabinetKey Unstore(int bits, uint64_t& number) const;

  bool IsPrefixOf(uint64_t key) const;
  /// The first key after all that have this prefix; 0 when the prefix reaches the top of the key space.
  CabinetKey EndOfPrefix() const;

  /// The key without its trailing zero bytes.
  std::vector<uint8_t> AsBytes() const;
  std::string AsString() const;
  int ByteLength() const { return GetByteLength(Value); }
  static int GetByteLength(uint64_t value);

  uint64_t Value = 0;
  int Position = 0;  // how many bits have been laid down

 private:
  int GetBoundary() const { return -Position & 63; }  // the lowest bit in use
};

}  // namespace Kas::QuillonCabinet
