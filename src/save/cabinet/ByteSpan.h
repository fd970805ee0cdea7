#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Kas::QuillonCabinet {

using Bytes = std::vector<uint8_t>;
using ByteArray = std::shared_ptr<Bytes>;  // shared by spans, records and buffers

/// A view of a slice of a shared byte array. The bytes of a frozen span never change, so it needn't be copied.
class ByteSpan {
 public:
  ByteSpan() = default;
  ByteSpan(std::string_view text);
  ByteSpan(const std::string& text) : ByteSpan(std::string_view(text)) {}
  ByteSpan(const char* text) : ByteSpan(std::string_view(text)) {}
  ByteSpan(ByteArray array, bool isFrozen = false);
  ByteSpan(ByteArray array, size_t start, size_t length, bool isFrozen);

  const ByteArray& RawData() const { return data_; }
  size_t Start() const { return start_; }
  size_t Length() const { return length_; }
  bool IsEmpty() const { return length_ == 0; }
  bool IsFrozen() const { return isFrozen_; }
  bool IsShared() const;  // anything but a frozen view of its whole array
  std::span<const uint8_t> View() const;
  std::string_view Text() const { return {reinterpret_cast<const char*>(View().data()), length_}; }

  ByteSpan Freeze() const;   // copies only what isn't frozen
  ByteSpan Unshare() const;  // copies only what is shared
  ByteArray ToBytes() const;

  bool operator==(const ByteSpan& other) const;
  bool HasPrefix(const ByteSpan& prefix) const;
  /// Compares for sorting: larger bytes come first. A span counts as equal to each prefix of it, but an empty span
  /// comes last.
  int CompareTo(const ByteSpan& other) const;
  int32_t GetHashCode() const;
  std::string ToString() const;
  /// Throws if the bytes have changed since their hash was taken.
  void ValidateUnchanged() const;

 private:
  void Validate();
  ByteSpan Copy() const;

  ByteArray data_;
  size_t start_ = 0;
  size_t length_ = 0;
  mutable int32_t hash_ = 0;  // 0 until it is computed
  bool isFrozen_ = true;
};

}  // namespace Kas::QuillonCabinet
