#include "standin/FrontEnd.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <thread>
#include <utility>

#include "protocol/Codec.h"
#include "protocol/game/Link.h"
#include "standin/Fields.h"

namespace Kas::Standin {

FrontEnd::FrontEnd(std::span<char> buffer, Send send) : buffer_(buffer), send_(send) {
  if (auto* file = std::getenv("KAS_REQUESTS")) log_.open(file);
  if (auto* delay = std::getenv("KAS_DELAY")) delay_ = std::chrono::milliseconds(std::atoi(delay));
}

static void WriteInt(char* at, size_t value) {
  auto number = int32_t(value);
  std::memcpy(at, &number, sizeof number);
}

void FrontEnd::Write(const MessageType& type, const void* message) {
  size_t headerSize = 8 + type.Name.size();
  auto bytes = Encode(type, message);
  if (size_ + headerSize + bytes.size() > buffer_.size()) {
    size_ = 0;  // makes room for the error message
    throw std::runtime_error("a batch has no room for " + type.Name);
  }
  auto record = buffer_.subspan(size_);
  std::copy(bytes.begin(), bytes.end(), &record[headerSize]);
  WriteInt(&record[0], type.Name.size());
  std::memcpy(&record[4], type.Name.data(), type.Name.size());
  WriteInt(&record[4 + type.Name.size()], bytes.size());
  size_ += headerSize + bytes.size();
}

std::vector<AnyMessage> FrontEnd::Exchange() {
  std::this_thread::sleep_for(delay_);
  auto answers = ReadAnswer();
  answers.insert(answers.begin(), pendingAnswers_.begin(), pendingAnswers_.end());
  pendingAnswers_.clear();
  return answers;
}

void FrontEnd::SendBatch() {
  for (auto& answer : ReadAnswer()) pendingAnswers_.push_back(std::move(answer));
}

std::vector<AnyMessage> FrontEnd::ReadAnswer() {
  int32_t size = send_(int32_t(std::exchange(size_, 0)));
  if (size < 0) throw Shutdown();
  if (size == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));  // or nothing might limit the frame rate

  std::vector<AnyMessage> answers;
  auto rest = std::string_view(buffer_.data(), size_t(size));
  auto read = [&rest] {
    int32_t length = 0;
    if (rest.size() < 4) return std::string_view();
    std::memcpy(&length, rest.data(), 4);
    auto text = rest.substr(4, size_t(std::max(length, 0)));
    rest.remove_prefix(4 + text.size());
    return text;
  };
  while (!rest.empty()) {
    rest.remove_prefix(std::min<size_t>(rest.size(), 4));  // the record's length
    auto name = read(), body = read();
    auto* type = MessageType::Find(name);
    if (!type) continue;
    AnyMessage answer(*type);
    MergeFrom(*type, answer.Get(), body);
    LogRequest(answer);
    if (answer.As<Game::TerminateRequest>()) throw Shutdown();
    answers.push_back(std::move(answer));
  }
  return answers;
}

void FrontEnd::LogRequest(const AnyMessage& message) {
  if (log_.is_open()) log_ << Describe(message) << std::endl;
}

}  // namespace Kas::Standin
