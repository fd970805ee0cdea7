#pragma once

#include <string>

namespace Kas {

/// Shows the player how far a start-up step is. InitializeProgress implements it.
class ProgressGauge {
 public:
  virtual ~ProgressGauge() = default;
  virtual void RedrawGauge(const std::string& description, int value, int total) = 0;
};

}  // namespace Kas
