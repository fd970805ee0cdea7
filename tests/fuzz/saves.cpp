#include "save/cabinet/Crc32.h"
#include "save/cabinet/MemoryStorage.h"
#include "save/cabinet/Reader.h"

using namespace Kas::QuillonCabinet;

static void Open(const Bytes& log) {
  try {
    Cabinet::SplitChunks(std::make_shared<Bytes>(log));
  } catch (const std::exception&) {
  }
  Cabinet cabinet(std::make_shared<Bytes>(log));  // opening never fails
  cabinet.Put("new", "record");
  cabinet.Commit();
}

/// Opens any bytes as a store: first as they are, then as a chunk whose checksum is right.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Bytes log{'Q', 'C', 1};
  log.insert(log.end(), data, data + size);
  Open(log);

  if (size > 16000) return 0;
  auto length = size + 4;
  auto crc = Crc32::Calc(log, 3, size);
  log = {'Q', 'C', 1, uint8_t(length | 0x80), uint8_t(length >> 7 | 0x80), uint8_t(length >> 14)};
  for (int shift = 0; shift < 32; shift += 8) log.push_back(uint8_t(crc >> shift));
  log.insert(log.end(), data, data + size);
  Open(log);
  return 0;
}
