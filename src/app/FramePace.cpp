#include "app/FramePace.h"

#include <algorithm>
#include <thread>
#include <utility>

namespace Kas {

double FramePace::Wait() {
  constexpr auto frame = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(Frame));
  std::this_thread::sleep_until(due_);
  auto now = Clock::now();
  due_ = std::max(due_ + frame, now);  // a late frame isn't made up for by faster ones
  return std::chrono::duration<double>(now - std::exchange(last_, now)).count();
}

}  // namespace Kas
