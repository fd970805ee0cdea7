#pragma once

#include <array>
#include <cstdint>

/// A commit log is a header, then one chunk a commit, up to the file's end or a chunk size of 0. The first chunk can
/// have any commit id, since it may contain earlier commits too. Each further id is one higher.
///
///   chunk:  size (varint, of all that follows), CRC-32 (of all that follows), commit id (varint), records
///   record: key length + 1 (varint), the key's leading bytes, then 0 for a deletion or length + 1 (varint) and value
///
/// Fixed numbers are little-endian. Varints hold 7 bits a byte, lowest first, in at most 4 bytes.
namespace Kas::QuillonCabinet::LogFormat {

inline constexpr std::array<uint8_t, 3> Header{'Q', 'C', 1};
inline constexpr size_t CrcSize = 4;

/// From each of these values on, a varint takes one byte more. They are one lower than in the usual encoding.
inline constexpr std::array<uint32_t, 3> VarintSteps{127, 16383, 2097151};
inline constexpr uint32_t MaxVarint = 268435454;

}  // namespace Kas::QuillonCabinet::LogFormat
