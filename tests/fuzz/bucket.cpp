#include "content/Bucket.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    Kas::Bucket first = Kas::Bucket::Parse({data, size}), second;
    second.Merge(first);
    if (second.GetFiles().size() != first.GetFiles().size()) __builtin_trap();
  } catch (const std::exception&) {
  }
  return 0;
}
