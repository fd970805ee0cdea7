#pragma once

#include <deque>

#include "app/InputScript.h"
#include "protocol/AnyMessage.h"

namespace Kas {

/// Lets a script wait until the program has sent the core a certain request:
///
///   expect Game.SelectMenuRequest Mode=2 MenuNum=13
///   expect Game.UpdateFrameRequest CtrlList.22=true
///
/// Each such line searches the requests after the request that the previous line found; the first line searches them
/// all.
class RequestWatch {
 public:
  RequestWatch();
  ~RequestWatch();

 private:
  bool Expect(const InputScript::Line& line);

  std::deque<AnyMessage> requests_;
};

}  // namespace Kas
