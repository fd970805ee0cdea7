#include <gtest/gtest.h>

#include "protocol/Codec.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

TEST(CodecTest, KnowsEveryMessage) {
  EXPECT_EQ(MessageType::All().size(), 356 + 12);
  for (auto* type : MessageType::All()) {
    SCOPED_TRACE(type->Name);
    auto message = type->Create();
    std::string bytes(Encode(*type, message.get()));
    MergeFrom(*type, message.get(), bytes);
    EXPECT_EQ(Encode(*type, message.get()), bytes);
    EXPECT_EQ(MessageType::Find(type->Name), type);
  }
}

TEST(CodecTest, WritesTheIdleRequest) {
  Game::UpdateFrameRequest request;
  EXPECT_EQ(Dump(request), std::string("\x12\0", 2));
}

}  // namespace Kas
