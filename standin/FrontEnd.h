#pragma once

#include <chrono>
#include <fstream>
#include <span>
#include <stdexcept>
#include <vector>

#include "protocol/AnyMessage.h"

namespace Kas::Standin {

/// The link to the front end: sends batches of messages, and returns the answers.
class FrontEnd {
 public:
  using Send = int32_t (*)(int32_t size);
  FrontEnd(std::span<char> buffer, Send send);

  /// Thrown while messages are exchanged, once the front end wants the core to end.
  struct Shutdown {};

  template <class M>
  void Write(const M& message) {
    Write(M::GetMessageType(), &message);
  }
  void Write(const MessageType& type, const void* message);
  std::vector<AnyMessage> Exchange();
  /// Sends the batch. The next Exchange returns what the front end answers.
  void SendBatch();

  /// Sends a question at once, and returns its reply. The next Exchange returns the other messages that came with it.
  template <class Reply, class Question>
  Reply Ask(const Question& question) {
    Write(question);
    for (auto& answer : ReadAnswer()) {
      if (auto reply = answer.template As<Reply>()) return *reply;
      pendingAnswers_.push_back(std::move(answer));
    }
    throw std::runtime_error("the front end doesn't answer " + Question::GetMessageType().Name);
  }

 private:
  std::vector<AnyMessage> ReadAnswer();
  void LogRequest(const AnyMessage& message);

  std::span<char> buffer_;
  Send send_;
  size_t size_ = 0;                         // of the batch that is being written
  std::vector<AnyMessage> pendingAnswers_;  // answers to SendBatch and Ask that the next Exchange returns
  std::ofstream log_;                       // gets each request as a line of text, if KAS_REQUESTS names a file
  std::chrono::milliseconds delay_{0};      // added to each frame, if KAS_DELAY is set
};

}  // namespace Kas::Standin
