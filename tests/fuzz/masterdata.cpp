#include "content/PbFile.h"
#include "protocol/master/Master.h"

/// Reads any bytes as a table, of texts and of the one type that has a list.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    std::vector<Kas::Master::I18nMessage> texts;
    Kas::PbFile::ReadPbList({data, size}, texts);
    std::vector<Kas::Master::ShinmitsuGallery> galleries;
    Kas::PbFile::ReadPbList({data, size}, galleries);
  } catch (const std::exception&) {
  }
  return 0;
}
