#include <cstdlib>

#include "protocol/Codec.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/System.h"
#include "protocol/master/Master.h"

using namespace Kas;

/// Reads any bytes as a message. The first byte chooses its class; together, these classes have all kinds of fields.
/// The message is then written, and has to be the same when it is read again.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  static const MessageType* const types[] = {&Game::SaveData::GetMessageType(), &Game::DrawFrame::GetMessageType(),
                                             &Game::UpdateFrameRequest::GetMessageType(),
                                             &Master::ShinmitsuGallery::GetMessageType()};
  if (size == 0) return 0;
  auto& type = *types[data[0] & 3];
  auto message = type.Create(), copy = type.Create();
  try {
    MergeFrom(type, message.get(), {data + 1, size - 1});
  } catch (const MessageError&) {
  }
  std::string bytes(Encode(type, message.get()));
  MergeFrom(type, copy.get(), bytes);
  if (Encode(type, copy.get()) != bytes) std::abort();
  return 0;
}
