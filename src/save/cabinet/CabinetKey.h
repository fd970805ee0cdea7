#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Kas::QuillonCabinet {

/// A 64-bit key, filled field by field from its top bit. Keys therefore sort by their first fields, and the first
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
  /// Reads a field into `number`, and returns the key with a lower Position, but with the same Value. Use it for keys
  /// that were made from a bare number: calls read their fields from the lowest bit upwards. Throws if Position is
  /// above `bits`, as after more than one Store.
  CabinetKey Unstore(int bits, uint64_t& number) const;

  bool IsPrefixOf(uint64_t key) const;
  /// Returns the first key after all keys with this prefix; 0 if the prefix reaches the top of the key space. Don't
  /// call it on an empty key.
  CabinetKey EndOfPrefix() const;

  /// Returns the key without its trailing zero bytes.
  std::vector<uint8_t> AsBytes() const;
  std::string AsString() const;
  int ByteLength() const { return GetByteLength(Value); }
  static int GetByteLength(uint64_t value);

  uint64_t Value = 0;
  int Position = 0;  // how many bits have been filled

 private:
  int GetBoundary() const { return -Position & 63; }  // the lowest bit in use
};

}  // namespace Kas::QuillonCabinet
