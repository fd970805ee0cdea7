#pragma once

#include <cstddef>
#include <string_view>

/// A pack file (.tp) contains other files. All integers are little-endian. Positions count from the start of the pack.
///
///   "TP" | version: u8 | unused: i32 | count: i32 | count entries | contents, in any order, gaps allowed
///   entry: length of the name: u8 | name, UTF-8 | position: i32 | size: i32 | MD5 of the content: 16 bytes
namespace Kas::PackFormat {

inline constexpr std::string_view Magic = "TP";
inline constexpr int Version = 1;
inline constexpr size_t HeaderSize = 11;
inline constexpr size_t EntrySize = 25;  // without its name
inline constexpr size_t MaxNameLength = 255;

}  // namespace Kas::PackFormat
