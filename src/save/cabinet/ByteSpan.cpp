#include "save/cabinet/ByteSpan.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace Kas::QuillonCabinet {

ByteSpan::ByteSpan(std::string_view text)
    : ByteSpan(std::make_shared<Bytes>(text.begin(), text.end()), 0, text.size(), true) {}

ByteSpan::ByteSpan(ByteArray array, bool isFrozen) : data_(std::move(array)), isFrozen_(isFrozen) {
  length_ = data_ ? data_->size() : 0;
  Validate();
}

ByteSpan::ByteSpan(ByteArray array, size_t start, size_t length, bool isFrozen)
    : data_(std::move(array)), start_(start), length_(length), isFrozen_(isFrozen) {
  Validate();
}

void ByteSpan::Validate() {
  if (length_ == 0) {
    *this = {};
    return;
  }
  if (!data_) throw std::runtime_error("Data must not be null");
  auto size = data_->size();
  if (start_ >= size)
    throw std::runtime_error(fmt::format("Invalid start position {}, but data length {}", start_, size));
  if (length_ > size - start_)
    throw std::runtime_error(fmt::format("Invalid end position {}, but data length {}", start_ + length_, size));
}

bool ByteSpan::IsShared() const { return length_ != 0 && (!isFrozen_ || start_ != 0 || length_ != data_->size()); }

std::span<const uint8_t> ByteSpan::View() const {
  if (!data_) return {};
  return {data_->data() + start_, length_};
}

ByteSpan ByteSpan::Copy() const { return {std::make_shared<Bytes>(View().begin(), View().end()), true}; }

ByteSpan ByteSpan::Freeze() const { return isFrozen_ ? *this : Copy(); }

ByteSpan ByteSpan::Unshare() const { return IsShared() ? Copy() : *this; }

ByteArray ByteSpan::ToBytes() const {
  if (!IsEmpty() && !IsShared()) return data_;
  return std::make_shared<Bytes>(View().begin(), View().end());
}

bool ByteSpan::operator==(const ByteSpan& other) const { return length_ == other.length_ && HasPrefix(other); }

bool ByteSpan::HasPrefix(const ByteSpan& prefix) const {
  if (length_ < prefix.length_) return false;
  if (data_ == prefix.data_ && start_ == prefix.start_) return true;
  return std::ranges::equal(View().first(prefix.length_), prefix.View());
}

int ByteSpan::CompareTo(const ByteSpan& other) const {
  if (IsEmpty() || other.IsEmpty()) return int(IsEmpty()) - int(other.IsEmpty());
  if (data_ == other.data_ && start_ == other.start_) return 0;
  auto bytes = View(), otherBytes = other.View();
  for (size_t i = 0; i < std::min(bytes.size(), otherBytes.size()); i++)
    if (bytes[i] != otherBytes[i]) return otherBytes[i] - bytes[i];
  return 0;
}

int32_t ByteSpan::GetHashCode() const {
  if (hash_ != 0) return hash_;
  uint32_t hash = 0;
  for (auto byte : View()) hash = hash * 457 + byte * 389u;
  return hash_ = int32_t(hash);
}

std::string ByteSpan::ToString() const {
  if (IsEmpty()) return "<ByteSpan len=0>";
  return fmt::format("<ByteSpan len={} data=[{:02X}]>", length_, fmt::join(View(), ","));
}

void ByteSpan::ValidateUnchanged() const {
  auto previousHash = std::exchange(hash_, 0);
  if (GetHashCode() != previousHash) throw std::runtime_error("Span changed! data=" + ToString());
}

}  // namespace Kas::QuillonCabinet
