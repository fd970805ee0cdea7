#pragma once

#include <vector>

#include "protocol/Codec.h"

namespace Kas::PbFile {

/// The records of a master data file, which is 'C' | length of a header: u8 | header | records; each record is its
/// length: u32, little-endian, and a message. A length of 0 or the file's end ends them. Throws when the file is wrong.
std::vector<std::string_view> SplitRecords(std::string_view file);

template <class Row>
void ReadPbList(std::string_view file, std::vector<Row>& rows) {
  for (auto record : SplitRecords(file)) MergeFrom(rows.emplace_back(), record);
}

}  // namespace Kas::PbFile
