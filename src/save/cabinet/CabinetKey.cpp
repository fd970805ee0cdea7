#include "save/cabinet/CabinetKey.h"

#include <bit>
#include <stdexcept>

namespace Kas::QuillonCabinet {

static uint64_t GetLowBits(uint64_t number, int bits) { return number & (~uint64_t{0} >> (64 - bits)); }

static void CheckBits(int bits) {
  if (bits < 1 || bits > 64) throw std::invalid_argument("Bits must 1~64");
}

CabinetKey::CabinetKey(std::string_view text) { *this = CabinetKey().Store(text); }

CabinetKey::CabinetKey(std::span<const uint8_t> bytes) { *this = CabinetKey().Store(bytes); }

CabinetKey CabinetKey::Store(std::span<const uint8_t> bytes) const {
  if (bytes.size() > UInt64MaxLength || Position + 8 * int(bytes.size()) > 64)
    throw std::invalid_argument("Too long to store");
  auto key = *this;
  for (auto byte : bytes) key = key.Store(8, byte);
  return key;
}

CabinetKey CabinetKey::Store(std::string_view text) const {
  return Store(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

CabinetKey CabinetKey::Store(int bits, uint64_t number) const {
  CheckBits(bits);
  if (Position + bits > 64) throw std::invalid_argument("Too long to store");
  CabinetKey key(Value, Position + bits);
  key.Value |= GetLowBits(number, bits) << key.GetBoundary();
  return key;
}

CabinetKey CabinetKey::Unstore(int bits, uint64_t& number) const {
  CheckBits(bits);
  if (Position > bits) throw std::invalid_argument("Too long to unstore");
  number = GetLowBits(Value >> GetBoundary(), bits);
  return {Value, Position - bits};
}

bool CabinetKey::IsPrefixOf(uint64_t key) const {
  return Position == 0 || key >> GetBoundary() == Value >> GetBoundary();
}

CabinetKey CabinetKey::EndOfPrefix() const { return Value + (uint64_t{1} << GetBoundary()); }

std::vector<uint8_t> CabinetKey::AsBytes() const {
  std::vector<uint8_t> bytes(ByteLength());
  for (size_t i = 0; i < bytes.size(); i++) bytes[i] = uint8_t(Value >> (56 - 8 * i));
  return bytes;
}

std::string CabinetKey::AsString() const {
  auto bytes = AsBytes();
  return {bytes.begin(), bytes.end()};
}

int CabinetKey::GetByteLength(uint64_t value) { return UInt64MaxLength - std::countr_zero(value) / 8; }

}  // namespace Kas::QuillonCabinet
