#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size);

namespace Kas {

/// The inputs that the fuzzer found to reach every part of the codec.
TEST(CorpusTest, ReadsStoredInputs) {
  int count = 0;
  for (auto& entry : std::filesystem::directory_iterator("tests/fuzz/corpus/messages")) {
    SCOPED_TRACE(entry.path());
    std::ifstream file(entry.path(), std::ios::binary);
    std::string input(std::istreambuf_iterator<char>(file), {});
    EXPECT_EQ(LLVMFuzzerTestOneInput(input.data(), input.size()), 0);
    ++count;
  }
  EXPECT_GT(count, 0);
}

}  // namespace Kas
