#include "benchmarks/Benchmark.h"
#include "engine/assets/Files.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Controls.h"
#include "engine/ui/UiTree.h"

namespace Kas {

/// A full screen: 40 panels in a layout, each with 18 pictures and 5 labels of 10 characters, and a button.
class Screen {
 public:
  Screen() {
    auto& root = Scene::GetRoot().AddChild("Screen");
    root.Add<Rect>().Size = {1900, 1000};
    auto& layout = root.Add<Layout>();
    layout.Type = LayoutType::Grid;
    layout.Columns = 8;
    layout.Cell = {230, 190};
    auto cloth = Asset<Sprite>::Get("blue/controls/Cloth"), ring = Asset<Sprite>::Get("blue/controls/Ring");
    for (int panel = 0; panel < 40; ++panel) {
      auto& object = Add(root, {});
      object.Add<Image>().Sprite = cloth;
      object.Add<Button>();
      for (int i = 0; i < 18; ++i) Add(object, {float(i) * 10 - 90, 60}).Add<Image>().Sprite = i % 2 ? cloth : ring;
      for (int i = 0; i < 5; ++i) labels_.push_back(&Add(object, {0, float(i) * -24}).Add<Label>());
    }
  }

  void Write(int number) {
    for (auto* label : labels_) label->Text = fmt::format("text {:05}", number++);
  }
  /// Moves everything, and writes every text again.
  void Change(int number) {
    Scene::GetRoot().Find("Screen")->Get<Rect>()->Position.X = float(number % 7);
    Write(number);
  }

 private:
  static Object& Add(Object& parent, Vector2 position) {
    auto& object = parent.AddChild("Item");
    auto& rect = object.Add<Rect>();
    rect.Position = position;
    rect.Size = {100, 24};
    return object;
  }
  std::vector<Label*> labels_;
};

static void MeasureScreen(Report& report) {
  Screen screen;
  for (int i = 0; i < 10; ++i) screen.Write(i * 11111), UiTree::Gather(), GlyphMaker::WaitForGlyphs();
  Scene::Step();
  int number = 0;
  double changed = Measure([&] { screen.Change(++number), UiTree::Gather(); }, 300);
  double steady = Measure([] { Scene::Step(), UiTree::Gather(); }, 300);
  auto& batch = UiTree::GetBatch();
  fmt::print("{} quads, {} draw calls\n", batch.GetQuadCount(), batch.GetDrawCalls());
  report.Add("a screen of 1,000 elements and 2,000 letters that changes as a whole", changed, 0.001);
  report.Add("a frame in which it stays as it is", steady, 0.0001);
  report.Add("its draw calls, in thousandths", batch.GetDrawCalls() / 1e3, 20 / 1e3);
}

}  // namespace Kas

int main() {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Scene::IsDrawn = false;
  Kas::Report report("ui");
  Kas::MeasureScreen(report);
}
