#include <gtest/gtest.h>

#include "engine/Log.h"

namespace Kas {

/// A server's response is quoted; it must not change the terminal's title or colours, or hide a line.
TEST(Log, ControlCharactersAreReplaced) {
  constexpr const char* rows[][2] = {
      {"河 é\n\tsecond line", "河 é\n\tsecond line"},
      {"502 \x1B]0;title\x07", "502 \uFFFD]0;title\uFFFD"},
      {"\u009B31mred\x7F", "\uFFFD31mred\uFFFD"},
      {"all is well\r", "all is well\uFFFD"},
  };
  for (auto& [text, line] : rows) {
    Log::Info("{}", text);
    EXPECT_EQ(Log::Lines.back(), std::string("info: ") + line);
  }
  Log::Lines.clear();
}

}  // namespace Kas
