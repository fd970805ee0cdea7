#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <bit>

#include "protocol/Codec.h"
#include "tests/protocol/RandomMessage.h"

namespace Kas {

using Peer = google::protobuf::Message;

static std::unique_ptr<Peer> MakePeer(const MessageType& type) {
  auto name = "Peer." + type.Name;
  std::replace(name.begin() + 5, name.end(), '.', '_');
  auto* descriptor = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(name);
  return std::unique_ptr<Peer>(google::protobuf::MessageFactory::generated_factory()->GetPrototype(descriptor)->New());
}

static void ExpectSame(const MessageType& type, const void* message, const Peer& peer);

static void ExpectSameValue(const MessageField& field, const void* value, const Peer& peer,
                            const google::protobuf::FieldDescriptor* peerField) {
  auto& reflection = *peer.GetReflection();
  switch (field.Kind) {
    case FieldKind::Int32:
      EXPECT_EQ(std::memcmp(value, std::array{reflection.GetInt32(peer, peerField)}.data(), 4), 0);
      break;
    case FieldKind::Int64:
      EXPECT_EQ(*static_cast<const int64_t*>(value), reflection.GetInt64(peer, peerField));
      break;
    case FieldKind::Float:
      EXPECT_EQ(std::bit_cast<int>(*static_cast<const float*>(value)),
                std::bit_cast<int>(reflection.GetFloat(peer, peerField)));
      break;
    case FieldKind::Bool:
      EXPECT_EQ(*static_cast<const bool*>(value), reflection.GetBool(peer, peerField));
      break;
    case FieldKind::Text:
      EXPECT_EQ(*static_cast<const std::string*>(value), reflection.GetString(peer, peerField));
      break;
    case FieldKind::Message:
      ExpectSame(*field.Type, value, reflection.GetMessage(peer, peerField));
      break;
  }
}

static void ExpectSameList(const MessageField& field, const void* list, const Peer& peer,
                           const google::protobuf::FieldDescriptor* peerField) {
  auto& reflection = *peer.GetReflection();
  auto compare = [&](size_t count, auto&& isSame) {
    ASSERT_EQ(count, size_t(reflection.FieldSize(peer, peerField)));
    for (size_t i = 0; i < count; i++) EXPECT_TRUE(isSame(i, int(i))) << i;
  };
  if (field.Kind == FieldKind::Int32) {
    auto& numbers = *static_cast<const std::vector<int32_t>*>(list);
    compare(numbers.size(),
            [&](size_t i, int at) { return numbers[i] == reflection.GetRepeatedInt32(peer, peerField, at); });
  } else if (field.Kind == FieldKind::Bool) {
    auto& flags = *static_cast<const std::vector<bool>*>(list);
    compare(flags.size(),
            [&](size_t i, int at) { return flags[i] == reflection.GetRepeatedBool(peer, peerField, at); });
  } else if (field.Kind == FieldKind::Float) {
    auto& floats = *static_cast<const std::vector<float>*>(list);
    compare(floats.size(), [&](size_t i, int at) {
      return std::bit_cast<int>(floats[i]) == std::bit_cast<int>(reflection.GetRepeatedFloat(peer, peerField, at));
    });
  } else {
    compare(field.List->Count(list), [&](size_t i, int at) {
      ExpectSame(*field.Type, field.List->Data(list) + i * field.Type->Size,
                 reflection.GetRepeatedMessage(peer, peerField, at));
      return true;
    });
  }
}

static void ExpectSame(const MessageType& type, const void* message, const Peer& peer) {
  for (auto& field : type.Fields) {
    SCOPED_TRACE(field.Name);
    auto* peerField = peer.GetDescriptor()->FindFieldByNumber(field.Number);
    if (field.IsList) ExpectSameList(field, field.GetPointer(message), peer, peerField);
    else ExpectSameValue(field, field.GetPointer(message), peer, peerField);
  }
}

TEST(PeerTest, RandomMessagesReadTheSameBothWays) {
  RandomMessage random(7);
  for (auto* type : MessageType::All())
    for (int i = 0; i < 5; i++) {
      SCOPED_TRACE(type->Name);
      auto message = type->Create(), copy = type->Create();
      random.Fill(*type, message.get());
      auto peer = MakePeer(*type);
      ASSERT_TRUE(peer->ParseFromString(std::string(Encode(*type, message.get()))));
      ExpectSame(*type, message.get(), *peer);
      MergeFrom(*type, copy.get(), peer->SerializeAsString());
      ExpectSame(*type, copy.get(), *peer);
      if (testing::Test::HasFailure()) return;
    }
}

}  // namespace Kas
