#pragma once

#include <vector>

#include "protocol/Codec.h"

namespace Kas::PbFile {

/// Returns the records of a master data file, each of which is a message. Throws if the file is invalid.
///
///   file:   'C' | length of the header: u8 | header | records, up to a length of 0 or the end of the file
///   record: length of the message: u32, little-endian | message
std::vector<std::string_view> SplitRecords(std::string_view file);

template <class Row>
void ReadPbList(std::string_view file, std::vector<Row>& rows) {
  for (auto record : SplitRecords(file)) MergeFrom(rows.emplace_back(), record);
}

}  // namespace Kas::PbFile
