#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

namespace Kas {

/// Returns how many seconds the fastest of several runs took.
template <class Call>
double Measure(Call call, int runs = 10) {
  double best = 1e9;
  for (int i = 0; i < runs; i++) {
    auto start = std::chrono::steady_clock::now();
    call();
    best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  return best;
}

/// Prints each figure with its ratio, which is above 1 if the figure is good. At the end, prints the worst ratio, which
/// is the last line that benchmarks/run promises.
class Report {
 public:
  explicit Report(std::string name) : name_(std::move(name)) {}
  ~Report() { fmt::print("{} ratio {:.2f}\n", name_, worst_); }

  void Add(std::string_view label, double measured, double reference) {
    double ratio = reference / measured;
    fmt::print("{}: {:.3f} ms, to compare with {:.3f} ms: {:.2f}\n", label, measured * 1000, reference * 1000, ratio);
    worst_ = std::min(worst_, ratio);
  }
  void AddMemory(std::string_view label, double megabytes, double limit) {
    fmt::print("{}: {:.0f} MB, of {:.0f} MB at most: {:.2f}\n", label, megabytes, limit, limit / megabytes);
    worst_ = std::min(worst_, limit / megabytes);
  }

 private:
  const std::string name_;
  double worst_ = 1e9;
};

}  // namespace Kas
