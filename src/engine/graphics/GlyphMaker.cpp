#include "engine/graphics/GlyphMaker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/graphics/FontFile.h"
#include "engine/graphics/TexturePages.h"

namespace Kas {

namespace {

struct Job {
  const Kas::Glyph* Glyph;
  Pixels Field;
};

class GlyphThread {
 public:
  void Enqueue(const Glyph& glyph) {
    std::lock_guard lock(mutex_);
    jobs_.push_back({&glyph, {}});
    ++pendingCount_;
    if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { Run(stop); });
    changed_.notify_all();
  }

  std::vector<Job> TakeFinished(bool waitsForAll) {
    std::unique_lock lock(mutex_);
    if (waitsForAll) changed_.wait(lock, [this] { return finished_.size() == pendingCount_; });
    pendingCount_ -= finished_.size();
    return std::exchange(finished_, {});
  }

 private:
  void Run(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    while (changed_.wait(lock, stop, [this] { return !jobs_.empty(); }) && !stop.stop_requested()) {
      auto job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      job.Field = job.Glyph->File->MakeField(job.Glyph->Code);
      lock.lock();
      finished_.push_back(std::move(job));
      changed_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<Job> jobs_;
  std::vector<Job> finished_;
  size_t pendingCount_ = 0;  // glyphs that were enqueued and not yet taken
  std::jthread thread_;
};

GlyphThread& GetGlyphThread() {
  static GlyphThread glyphThread;
  return glyphThread;
}

int version = 0;

void AddToPages(const Glyph& glyph, const Pixels& field) {
  auto spot = TexturePages::AddGlyph(field);
  glyph.Layer = int16_t(spot.Layer);
  glyph.Channel = uint8_t(spot.Channel);
  glyph.Uv = spot.Uv;
}

void TakeFinished(bool waitsForAll) {
  for (auto& job : GetGlyphThread().TakeFinished(waitsForAll)) {
    ++version;
    if (!job.Field.Bytes.empty()) AddToPages(*job.Glyph, job.Field);
  }
}

}  // namespace

bool GlyphMaker::Prepare(const Glyph& glyph) {
  if (glyph.Layer >= 0) return true;
  if (std::exchange(glyph.IsRequested, true)) return false;
  auto field = glyph.File->Baked.Find(glyph.Code);
  if (field.Bytes.empty()) GetGlyphThread().Enqueue(glyph);
  else AddToPages(glyph, field);
  return glyph.Layer >= 0;
}

int GlyphMaker::GetVersion() {
  TakeFinished(false);
  return version;
}

void GlyphMaker::WaitForGlyphs() { TakeFinished(true); }

}  // namespace Kas
