#include "core/Logger.h"
#include "core/Marker.h"
#include "tests/SceneTest.h"

namespace Kas {

class MarkerTest : public SceneTest {};

TEST_F(MarkerTest, FormatsValues) {
  struct Case {
    const char* Text;
    std::vector<FormatValue> Values;
    const char* Expected;
  };
  for (auto& [text, values, expected] : std::vector<Case>{
           {"({0}MB)", {12}, "(12MB)"},
           {"{1} {0}", {"a", true}, "True a"},
           {"{0:000}/{0:D2}/{0:0}", {7}, "007/07/7"},
           {"{0:000}", {-7}, "-007"},
           {"{0:0.000} {0:0}", {1.5}, "1.500 2"},
           {"{0} {1}", {0.1f, 2.0}, "0.1 2"},
           {"[{0,4}] [{0, -4}]", {7}, "[   7] [7   ]"},
           {"{{{0}}}", {1}, "{1}"},
       })
    EXPECT_EQ(FormatText(text, values), expected);
  for (auto* text : {"{0} {1}", "{x}", "{", "a } b", "{0:X}", "{-1}"})
    EXPECT_THROW(FormatText(text, {1}), FormatError) << text;
}

TEST_F(MarkerTest, LooksUpTheTextEachTimeAndSurvivesABadOne) {
  Set(TextMarker::Resolve,
      {[](const std::string& id, const std::string& variant) { return id == "SIZE" ? "{0} of {1}" + variant : id; }});
  auto marker = Marker::T("SIZE", "!");
  EXPECT_EQ(marker.Text(), "{0} of {1}!");
  EXPECT_EQ(marker.Format({1}).Format({2}).Text(), "1 of 2!");
  EXPECT_EQ(Marker::RawText("a {b}").Text(), "a {b}");
  EXPECT_EQ(marker.Format({1}).Text(), "{0} of {1}!");
  EXPECT_EQ(std::exchange(Log::Lines, {}), std::vector<std::string>{"error: '{0} of {1}!': there is no value 1"});
}

struct Asserting {
  void Check() { Game::Logger::Assert(false); }
};

TEST_F(MarkerTest, LoggerSkipsMessagesBelowItsLevel) {
  using Game::Logger;
  Logger::Trace("unheard");
  Logger::Info("a {b}");
  Logger::Write(Logger::LogLevel::Fatal, "{0:00}", {3});
  Set(Logger::Level, Logger::LogLevel::Error);
  Logger::Warn("unheard");
  Logger::Error("{");
  EXPECT_EQ(std::exchange(Log::Lines, {}), (std::vector<std::string>{"info: a {b}", "info: 03", "error: {"}));
  EXPECT_EQ(Logger::ArrayToString(std::vector{1, 2, 3}), "[1,2,3]");
  try {
    Asserting().Check();
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_STREQ(error.what(), "Assert Failed in Asserting.Check");
  }
}

}  // namespace Kas
