#include "core/Unicom.h"

#include <algorithm>

#include "core/Requests.h"
#include "core/UnicomSerializer.h"
#include "engine/Log.h"
#include "protocol/Handlers.h"
#include "protocol/game/Link.h"

namespace Kas {

using namespace std::chrono_literals;
using Turn = CoreThread::Turn;

Unicom::Unicom(std::function<CoreEntry> core) : core_(std::move(core)), silenceCheckedAt_(Clock::now()) {
  Log::Info("KasDll started");
  Requests::Open();
}

bool Unicom::Start(std::chrono::milliseconds timeout) {
  if (!isStarted_ && WaitForBatch(Clock::now() + timeout)) {
    isStarted_ = true;
    silence_ = {};
  }
  return isStarted_ || isFinished_;
}

bool Unicom::OnUpdate(std::chrono::milliseconds timeout) {
  for (auto deadline = Clock::now() + timeout; !isFinished_;) {
    if (core_.GetTurn() == Turn::Main) Answer();
    if (!WaitForBatch(deadline)) return isFinished_;
    if (Dispatch()) return true;
    if (Clock::now() >= deadline) return isFinished_;
  }
  return true;
}

/// Counts the core's silence in steps of at most a second, so that a program that was paused or stopped for long
/// doesn't give up its core.
bool Unicom::WaitForBatch(Clock::time_point deadline) {
  constexpr Clock::duration step = 1s;
  while (!isFinished_) {
    auto timeout = std::min(
        {deadline - Clock::now(), std::chrono::milliseconds(CoreThread::TimeoutMilliseconds) - silence_, step});
    auto turn = core_.Wait(std::max(0, int(std::chrono::ceil<std::chrono::milliseconds>(timeout).count())));
    auto now = Clock::now();
    silence_ += std::min(now - std::exchange(silenceCheckedAt_, now), step);
    if (turn == Turn::Main) break;
    if (turn == Turn::Over) Fail(core_.GetEndReason());
    else if (silence_ >= std::chrono::milliseconds(CoreThread::TimeoutMilliseconds)) Fail("the core doesn't answer");
    else if (now >= deadline) return false;
  }
  if (isFinished_) return false;
  ++statistics_.Count;
  statistics_.Size += int64_t(core_.GetBatch().size());
  return true;
}

void Unicom::Answer() {
  auto buffer = core_.GetBuffer();
  auto size = UnicomSerializer::SerializeMessageList({reinterpret_cast<char*>(buffer.data()), buffer.size()},
                                                     Requests::TakeAll());
  silenceCheckedAt_ = Clock::now();
  core_.Answer(int32_t(size));
}

/// Handles the messages of a batch. Returns whether it marks the start of a core frame.
bool Unicom::Dispatch() {
  auto batch = core_.GetBatch();
  BatchReader reader({reinterpret_cast<const char*>(batch.data()), batch.size()});
  bool isFrameStart = false;
  while (!isFinished_) {  // a handler may close the link
    auto message = reader.Read();
    if (!message) break;
    Process(message);
    if (message.As<Game::LoadConfig>()) silence_ = {};  // the core now has to read its archive, which may take long
    if (auto info = message.As<Game::FrameInfo>()) isFrameStart |= info->Type == Game::FrameInfo::Type::FrameStart;
  }
  if (isFrameStart) silence_ = {};  // questions alone aren't enough: the player sees nothing of them
  return isFrameStart;
}

void Unicom::Process(const AnyMessage& message) {
  if (auto error = message.As<Game::RuntimeError>()) {
    Dispose();
    failure_ = "RuntimeError reson=" + error->Reason;
    throw std::runtime_error(failure_);
  }
  auto* handler = Handlers::Find(message.GetType());
  if (!handler) {
    Log::Error("{} is not IMessageProcessor/IResponseMessageProcessor", message.GetType().Name);
    return;
  }
  AnyMessage reply;
  try {
    reply = handler->Process(message);
  } catch (const std::exception& error) {
    Log::Write(LogLevel::Exception, message.GetType().Name + ": " + error.what());
    reply = handler->FailureReply;
  }
  if (reply) Requests::Write(std::move(reply));
}

void Unicom::Dispose() {
  if (std::exchange(isFinished_, true)) return;
  isTerminateSent_ = core_.GetTurn() == Turn::Main;
  if (isTerminateSent_) {
    WriteMessage(Game::TerminateRequest{.Reason = "ApplicationQuit"});
    Answer();
  }
  core_.Close();
  Requests::Close();
}

void Unicom::Fail(std::string reason) {
  Log::Error("[Unicom] {}", reason);
  failure_ = std::move(reason);
  Dispose();
}

}  // namespace Kas
