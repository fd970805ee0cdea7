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
                            const google::protobuf::FieldDescriptor* number) {
  auto& values = *peer.GetReflection();
  switch (field.Kind) {
    case FieldKind::Int32:
      EXPECT_EQ(std::memcmp(value, std::array{values.GetInt32(peer, number)}.data(), 4), 0);
      break;
    case FieldKind::Int64:
      EXPECT_EQ(*static_cast<const int64_t*>(value), values.GetInt64(peer, number));
      break;
    case FieldKind::Float:
      EXPECT_EQ(std::bit_cast<int>(*static_cast<const float*>(value)),
                std::bit_cast<int>(values.GetFloat(peer, number)));
      break;
    case FieldKind::Bool:
      EXPECT_EQ(*static_cast<const bool*>(value), values.GetBool(peer, number));
      break;
    case FieldKind::Text:
      EXPECT_EQ(*static_cast<const std::string*>(value), values.GetString(peer, number));
      break;
    case FieldKind::Message:
      ExpectSame(*field.Type, value, values.GetMessage(peer, number));
      break;
  }
}

static void ExpectSameList(const MessageField& field, const void* list, const Peer& peer,
                           const google::protobuf::FieldDescriptor* number) {
  auto& values = *peer.GetReflection();
  auto compare = [&](size_t count, auto&& isSame) {
    ASSERT_EQ(count, size_t(values.FieldSize(peer, number)));
    for (size_t i = 0; i < count; i++) EXPECT_TRUE(isSame(i, int(i))) << i;
  };
  if (field.Kind == FieldKind::Int32) {
    auto& numbers = *static_cast<const std::vector<int32_t>*>(list);
    compare(numbers.size(), [&](size_t i, int at) { return numbers[i] == values.GetRepeatedInt32(peer, number, at); });
  } else if (field.Kind == FieldKind::Bool) {
    auto& flags = *static_cast<const std::vector<bool>*>(list);
    compare(flags.size(), [&](size_t i, int at) { return flags[i] == values.GetRepeatedBool(peer, number, at); });
  } else if (field.Kind == FieldKind::Float) {
    auto& floats = *static_cast<const std::vector<float>*>(list);
    compare(floats.size(), [&](size_t i, int at) {
      return std::bit_cast<int>(floats[i]) == std::bit_cast<int>(values.GetRepeatedFloat(peer, number, at));
    });
  } else {
    compare(field.List->Count(list), [&](size_t i, int at) {
      ExpectSame(*field.Type, field.List->Data(list) + i * field.Type->Size,
                 values.GetRepeatedMessage(peer, number, at));
      return true;
    });
  }
}

static void ExpectSame(const MessageType& type, const void* message, const Peer& peer) {
  for (auto& field : type.Fields) {
    SCOPED_TRACE(field.Name);
    auto* number = peer.GetDescriptor()->FindFieldByNumber(field.Number);
    if (field.IsList) ExpectSameList(field, field.In(message), peer, number);
    else ExpectSameValue(field, field.In(message), peer, number);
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
