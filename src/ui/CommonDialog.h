#pragma once

#include "engine/Log.h"
#include "engine/async/Promise.h"

namespace Kas {

/// Only logs its message, and is used nowhere.
struct CommonDialog {
  static Promise<int> Open(const std::string& message) {
    Log::Error("{}", message);
    return Resolved(0);
  }
};

}  // namespace Kas
