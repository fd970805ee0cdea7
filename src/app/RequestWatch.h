#pragma once

#include <deque>

#include "app/Hands.h"
#include "protocol/AnyMessage.h"

namespace Kas {

/// Lets the hands wait for what the program asks of the core:
///
///   expect Game.SelectMenuRequest Mode=2 MenuNum=13
///   expect Game.UpdateFrameRequest CtrlList.22=true
///
/// It counts from the request that the line before it has met, or from the start.
class RequestWatch {
 public:
  RequestWatch();
  ~RequestWatch();

 private:
  bool Expect(const Hands::Line& line);

  std::deque<AnyMessage> written_;
};

}  // namespace Kas
