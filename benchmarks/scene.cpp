#include "engine/scene/Scene.h"

#include <cstdlib>
#include <new>

#include "benchmarks/Benchmark.h"
#include "engine/async/Tween.h"

static size_t allocations = 0;

void* operator new(size_t size) {
  ++allocations;
  if (auto* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace Kas {

class Counter : public Component {
 public:
  FIELD(int, Count, 0);
  FIELD(Ref<Object>, Parent, None);
  void Update() override { ++Count; }
  Task Blink() {
    for (;;) {
      co_await NextFrame();
      ++Count;
    }
  }
};
REGISTER(Counter);

static void MeasureUpdates(Report& report) {
  for (int i = 0; i < 10000; ++i) Scene::GetRoot().AddChild("Counter").Add<Counter>();
  Scene::Step();
  double frame = Measure([] { Scene::Step(); }, 200);
  report.Add("a frame of 10,000 objects with an update hook", frame, 0.0003);
  Scene::Clear();
}

static void MeasureCopies(Report& report) {
  Object original("Plan");
  for (int row = 1; row < 500; row += 5) {
    auto& parent = original.AddChild("Row");
    for (int i = 0; i < 4; ++i) parent.AddChild("Item").Add<Counter>().Parent = parent;
  }
  double copy = Measure([&] { original.Copy(Scene::GetRoot()); }, 50);
  report.Add("copying a template of 500 objects", copy, 0.001);
  Scene::Clear();
}

/// Counts allocations in frames with objects that update, tasks that wait and a tween, none of which needs any.
static void CountAllocations() {
  for (int i = 0; i < 100; ++i) {
    auto& counter = Scene::GetRoot().AddChild("Counter").Add<Counter>();
    counter.Run(counter.Blink());
  }
  float value = 0;
  auto tween =
      Tween::Run(*Scene::GetRoot().GetInChildren<Counter>(), 0, 1, 1, [&](float now) { value = now; }).SetEndless();
  for (int i = 0; i < 10; ++i) Scene::Step();
  auto before = allocations;
  for (int i = 0; i < 1000; ++i) Scene::Step();
  fmt::print("allocations in 1,000 steady frames: {}\n", allocations - before);
  if (allocations != before) throw std::runtime_error("a steady frame must allocate nothing");
  Scene::Clear();
}

}  // namespace Kas

int main() {
  Kas::CountAllocations();
  Kas::Report report("scene");
  Kas::MeasureUpdates(report);
  Kas::MeasureCopies(report);
}
