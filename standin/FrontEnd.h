#pragma once

#include <chrono>
#include <fstream>
#include <span>
#include <stdexcept>
#include <vector>

#include "protocol/AnyMessage.h"

namespace Kas::Standin {

/// The other end of the link. A batch that is sent comes back as what the front end has to say to it.
class FrontEnd {
 public:
  using Send = int32_t (*)(int32_t size);
  FrontEnd(std::span<char> buffer, Send send);

  /// Thrown wherever the story stands when the front end wants the core to end.
  struct Over {};

  template <class M>
  void Write(const M& message) {
    Write(M::GetMessageType(), &message);
  }
  void Write(const MessageType& type, const void* message);
  std::vector<AnyMessage> Exchange();
  /// Sends a batch of which only the arrival counts. What comes back is part of the next exchange.
  void Wake();

  /// Sends a question on its own and returns its reply. What else came with it is part of the next exchange.
  template <class Reply, class Question>
  Reply Ask(const Question& question) {
    Write(question);
    for (auto& answer : ReadAnswer()) {
      if (auto reply = answer.template As<Reply>()) return *reply;
      early_.push_back(std::move(answer));
    }
    throw std::runtime_error("the front end doesn't answer " + Question::GetMessageType().Name);
  }

 private:
  std::vector<AnyMessage> ReadAnswer();
  void Note(const AnyMessage& message);

  std::span<char> buffer_;
  Send send_;
  size_t size_ = 0;                     // of the batch that is being written
  std::vector<AnyMessage> early_;       // came with the answer to a question
  std::ofstream log_;                   // each request as a line of text, where KAS_REQUESTS names a file
  std::chrono::milliseconds delay_{0};  // of each frame, where KAS_DELAY names one
};

}  // namespace Kas::Standin
