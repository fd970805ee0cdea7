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
    while (changed_.wait(lock, stop, [this] { return !orders_.empty(); }) && !stop.stop_requested()) {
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

void Place(const Glyph& glyph, const Pixels& field) {
  auto spot = TexturePages::AddGlyph(field);
  glyph.Layer = int16_t(spot.Layer);
  glyph.Channel = uint8_t(spot.Channel);
  glyph.Uv = spot.Uv;
}

void TakeMade(bool isPatient) {
  for (auto& order : GetWorkshop().TakeMade(isPatient)) {
    ++version;
    if (!order.Field.Bytes.empty()) Place(*order.Wanted, order.Field);
  }
}

}  // namespace

bool GlyphMaker::Prepare(const Glyph& glyph) {
  if (glyph.Layer >= 0) return true;
  if (std::exchange(glyph.IsWanted, true)) return false;
  auto field = glyph.File->Baked.Find(glyph.Code);
  if (field.Bytes.empty()) GetWorkshop().Want(glyph);
  else Place(glyph, field);
  return glyph.Layer >= 0;
}

int GlyphMaker::GetVersion() {
  TakeMade(false);
  return version;
}

void GlyphMaker::Finish() { TakeMade(true); }

}  // namespace Kas
