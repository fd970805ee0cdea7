#include <fmt/format.h>
#include <gtest/gtest.h>

#include "protocol/Codec.h"
#include "protocol/game/FrameRequest.h"
#include "tests/protocol/RandomMessage.h"

namespace Kas {

/// Returns the bytes that a string lists. "08 01" stands for two bytes, and "81*(08 00)" repeats its two 81 times.
static std::string ParseHex(std::string_view text) {
  std::string bytes;
  for (size_t at = 0; at < text.size(); at += 3) {
    if (auto star = text.find("*(", at); star == at + 2 || star == at + 1) {
      auto end = text.find(')', at);
      auto part = ParseHex(text.substr(star + 2, end - star - 2));
      for (int i = std::stoi(std::string(text.substr(at, star - at))); i > 0; --i) bytes += part;
      at = end - 1;
    } else bytes += char(std::stoi(std::string(text.substr(at, 2)), nullptr, 16));
  }
  return bytes;
}

static std::string DecodeAndEncode(const char* name, std::string_view input) {
  auto* type = MessageType::Find(name);
  auto message = type->Create();
  MergeFrom(*type, message.get(), input);
  return std::string(Encode(*type, message.get()));
}

TEST(CodecTest, KnowsEveryMessage) {
  EXPECT_EQ(MessageType::All().size(), 356 + 12);
  RandomMessage random(1);
  for (auto* type : MessageType::All()) {
    SCOPED_TRACE(type->Name);
    EXPECT_EQ(MessageType::Find(type->Name), type);
    auto message = type->Create(), copy = type->Create();
    random.Fill(*type, message.get());
    std::string bytes(Encode(*type, message.get()));
    MergeFrom(*type, copy.get(), bytes);
    EXPECT_EQ(Encode(*type, copy.get()), bytes);
  }
  EXPECT_EQ(MessageType::Find("Game.Unheard"), nullptr);
}

TEST(CodecTest, ReadsAndWritesTheCoresBytes) {
  const std::string minusOne = "FF FF FF FF FF FF FF FF FF 01";
  const struct {
    const char* Message;
    std::string Input, Output;
  } cases[] = {
      {"Game.WaitForAckRequest", "", ""},
      {"Game.UpdateFrameRequest", "", "12 00"},
      {"Game.UpdateFrameRequest", "81*(08 00) 12 00 68 " + minusOne + " 70 " + minusOne, "="},
      {"GameKa2.Ka2SystemData", "", "0A 00 12 00"},
      {"GameKa2.Ka2UpdateHanronRequest", "18 " + minusOne, "="},
      {"Game.PbRequest", "10 10", "="},
      {"Game.KotodamaViewRequest", "38 01", "="},
      {"Game.MedalRequest", "08 E7 07", "="},
      {"Game.FileLoadEnd", "08 05 30 07", "30 07"},
      // Written in the order of declaration, which isn't that of the numbers
      {"Game.SaveData", "20 01 22 01 41 0A 01 42 88 01 01", "0A 01 42 88 01 01 22 01 41"},
      {"GameKa2.Ka2UpdateClimaxInferRequest", "08 01 10 01 18 01 20 01 28 07 30 01",
       "08 01 10 01 18 01 20 01 30 01 28 07"},
      // Lists: packed, unpacked, both, none
      {"Master.ShinmitsuGallery", "1A 03 03 05 08 18 00 1A 00 1A 01 0D", "18 03 18 05 18 08 18 00 18 0D"},
      {"Game.UpdateFrameRequest", "0A 02 02 00 08 01", "08 01 08 00 08 01 12 00"},
      {"Game.DrawFrame.BillboardInfo", "0A 08 00 00 00 80 00 00 80 3F",
       "0D 00 00 00 80 0D 00 00 80 3F 12 00 1A 00 22 00 2A 00 82 01 00"},
      // Numbers: the last value counts, bits beyond the type's are dropped, true is written as 1, unknown enum values
      // are kept
      {"Game.MedalRequest", "08 01 08 02", "08 02"},
      {"Game.MedalRequest", "08 81 80 80 80 10", "08 01"},
      {"Game.MedalRequest", "08 80 80 80 80 80 80 80 80 80 00", ""},
      {"Game.KotodamaViewRequest", "38 02", "38 01"},
      {"Game.PbRequest", "10 E8 07", "="},
      {"Game.KasVector2", "0D 00 00 00 80 15 00 00 C0 7F", "15 00 00 C0 7F"},  // -0 and NaN
      // Messages that occur twice are merged
      {"Game.UpdateFrameRequest", "12 05 0D 00 00 80 3F 12 05 15 00 00 80 3F", "12 0A 0D 00 00 80 3F 15 00 00 80 3F"},
      // Fields of other numbers or types are skipped: each wire type, and groups within groups
      {"Game.MedalRequest", "78 05 79 01 02 03 04 05 06 07 08 7A 02 08 07 7D 01 02 03 04 08 03", "08 03"},
      {"Game.MedalRequest", "0A 01 05 0D 01 02 03 04 09 01 02 03 04 05 06 07 08", ""},
      {"Game.MedalRequest", "7B 08 07 73 10 01 74 7C 08 03", "08 03"},
      {"Game.MedalRequest", "63*(7B) 08 07 63*(7C) 08 03", "08 03"},
      // An end tag ends a message that stands alone, whatever follows
      {"Game.MedalRequest", "08 03 0C 08 04 FF", "08 03"},
      {"Master.DebugMenuInfo", "0A 01 41 1A 01 42 22 01 43", "0A 01 41 22 01 43"},
      {"Master.I18nMessage", "0A 01 20 28 00", "0A 01 20"},
      {"Master.I18nMessage", "0A 02 C3 28", "="},  // no valid text
  };
  for (auto& [message, input, output] : cases) {
    SCOPED_TRACE(fmt::format("{}: {}", message, input));
    EXPECT_EQ(DecodeAndEncode(message, ParseHex(input)), ParseHex(output == "=" ? input : output));
  }
}

TEST(CodecTest, RefusesDamagedBytes) {
  const struct {
    const char *Message, *Bytes, *Error;
  } cases[] = {
      {"Game.MedalRequest", "08", "the message is cut off"},
      {"Game.MedalRequest", "08 80", "the message is cut off"},
      {"Game.MedalRequest", "88", "the message is cut off"},
      {"Game.KasVector2", "0D 00 00 80", "the message is cut off"},
      {"Game.SaveData", "0A 02 41", "the message is cut off"},
      {"Game.SaveData", "0A FF FF FF FF 07", "the message is cut off"},
      {"Game.SaveData", "0A FF FF FF FF 0F", "a length in the message is negative"},
      {"Game.MedalRequest", "08 10*(80) 00", "a number in the message is too long"},
      {"Game.MedalRequest", "00", "the message has an invalid tag"},
      {"Game.MedalRequest", "7E", "the message has an invalid wire type"},
      {"Game.MedalRequest", "7F", "the message has an invalid wire type"},
      {"Game.MedalRequest", "7B 08 01", "the message is cut off"},
      {"Game.MedalRequest", "7B 00", "the message has an invalid tag"},
      {"Game.MedalRequest", "7B 74", "the message has an invalid end tag"},
      {"Game.MedalRequest", "65*(7B) 65*(7C)", "the message is nested too deeply"},
      {"Game.UpdateFrameRequest", "12 01 0C", "the message has an invalid end tag"},
      {"Game.UpdateFrameRequest", "12 03 0D 00 00 80 3F", "the message is cut off"},  // beyond its own end
      {"Game.UpdateFrameRequest", "0A 01 80 08 01", "the message is cut off"},
      {"Game.DrawFrame.BillboardInfo", "0A 05 00 00 00 00 00", "the message is cut off"},
  };
  for (auto& [message, bytes, error] : cases) {
    SCOPED_TRACE(fmt::format("{}: {}", message, bytes));
    try {
      DecodeAndEncode(message, ParseHex(bytes));
      ADD_FAILURE();
    } catch (const MessageError& thrown) {
      EXPECT_STREQ(thrown.what(), error);
    }
  }
}

TEST(CodecTest, KeepsWhatItReadBeforeAnError) {
  Game::KasVector2 point{.Y = 5};
  EXPECT_THROW(MergeFrom(point, ParseHex("0D 00 00 80 3F 15 00")), MessageError);
  EXPECT_EQ(point.X, 1);
  EXPECT_EQ(point.Y, 5);
}

TEST(CodecTest, WritesIntoARegion) {
  Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(size_t(Game::KaCtrl::CtrlCount)),
                                   .TrialInferenceDifficulty = -1,
                                   .TrialActionDifficulty = -1};
  std::string region(187, '?');
  EXPECT_EQ(WriteTo(request, region), 186);
  EXPECT_EQ(SerializedSize(request), 186);
  EXPECT_EQ(region, Dump(request) + '?');
  EXPECT_THROW(WriteTo(request, std::span(region).first(185)), MessageError);
}

}  // namespace Kas
