#pragma once

#include <functional>

#include "protocol/AnyMessage.h"

namespace Kas {

/// The functions that handle messages from the core. Each subsystem registers its own; the dispatcher finds them,
/// catches and logs what they throw, and sends their replies:
///
///   static const auto onFade = Handlers::On<Game::FadeInfo>([](const Game::FadeInfo& fade) { ... });
///   static const auto onLoad = Handlers::Answer<Game::LoadModel>(&Load, Game::LoadModelResult{.Error = true});
///
/// A function that keeps the message takes it as std::shared_ptr<M>.
class Handlers {
 public:
  struct Handler {
    std::function<AnyMessage(const AnyMessage&)> Process;  // returns the reply, or none
    AnyMessage FailureReply;                               // sent when Process throws
  };

  template <class M, class Function>
  static bool On(Function function) {
    return Add(M::GetMessageType(), {[function = std::move(function)](const AnyMessage& message) {
                                       Call<M>(function, message);
                                       return AnyMessage();
                                     },
                                     {}});
  }

  template <class M, class Reply, class Function>
  static bool Answer(Function function, const Reply& failureReply) {
    return Add(M::GetMessageType(), {[function = std::move(function)](const AnyMessage& message) {
                                       return AnyMessage::Copy<Reply>(Call<M>(function, message));
                                     },
                                     AnyMessage::Copy(failureReply)});
  }

  /// Returns none if the message has no handler.
  static const Handler* Find(const MessageType& type);

 private:
  static bool Add(const MessageType& type, Handler handler);  // replaces an earlier one

  template <class M, class Function>
  static decltype(auto) Call(const Function& function, const AnyMessage& message) {
    if constexpr (std::is_invocable_v<const Function&, M&>) return function(*static_cast<M*>(message.Get()));
    else return function(message.As<M>());
  }
};

}  // namespace Kas
