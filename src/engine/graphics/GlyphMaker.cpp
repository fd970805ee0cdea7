#include "engine/graphics/GlyphMaker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/graphics/FontFile.h"
#include "engine/graphics/TexturePages.h"

namespace Kas {

namespace {

struct Order {
  const Glyph* Wanted;
  Pixels Field;
};

class Workshop {
 public:
  void Want(const Glyph& glyph) {
    std::lock_guard lock(mutex_);
    orders_.push_back({&glyph, {}});
    ++open_;
    if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { Work(stop); });
    changed_.notify_all();
  }

  std::vector<Order> TakeMade(bool isPatient) {
    std::unique_lock lock(mutex_);
    if (isPatient) changed_.wait(lock, [this] { return made_.size() == open_; });
    open_ -= made_.size();
    return std::exchange(made_, {});
  }

 private:
  void Work(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    while (changed_.wait(lock, stop, [this] { return !orders_.empty(); })) {
      auto order = std::move(orders_.front());
      orders_.pop_front();
      lock.unlock();
      order.Field = order.Wanted->File->MakeField(order.Wanted->Code);
      lock.lock();
      made_.push_back(std::move(order));
      changed_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<Order> orders_;
  std::vector<Order> made_;
  size_t open_ = 0;  // ordered and not yet taken
  std::jthread thread_;
};

Workshop& GetWorkshop() {
  static Workshop workshop;
  return workshop;
}

int version = 0;

void TakeMade(bool isPatient) {
  for (auto& order : GetWorkshop().TakeMade(isPatient)) {
    ++version;
    if (order.Field.Bytes.empty()) continue;
    auto spot = TexturePages::AddGlyph(order.Field);
    order.Wanted->Layer = int16_t(spot.Layer);
    order.Wanted->Channel = uint8_t(spot.Channel);
    order.Wanted->Uv = spot.Uv;
  }
}

}  // namespace

bool GlyphMaker::Prepare(const Glyph& glyph) {
  if (glyph.Layer >= 0) return true;
  if (!std::exchange(glyph.IsWanted, true)) GetWorkshop().Want(glyph);
  return false;
}

int GlyphMaker::GetVersion() {
  TakeMade(false);
  return version;
}

void GlyphMaker::Finish() { TakeMade(true); }

}  // namespace Kas
