#include "screens/UnbuiltView.h"

#include <deque>

#include "engine/scene/Component.h"
#include "engine/ui/Rect.h"
#include "ui/IGameView.h"

namespace Kas {

class UnbuiltView : public Component, public IGameView {
 public:
  GameViewState& GetState() override { return state_; }
  void UpdateView(const Game::UpdateFrame&) override {}

 private:
  GameViewState state_;
};

static const Class& GetClassNamed(const std::string& name) {
  if (auto* known = ClassEntry::Find(name)) return *known;
  static std::deque<std::string> names;
  static std::deque<ClassEntry> classes;
  return classes
      .emplace_back(names.emplace_back(name),
                    [](Class& description) { DescribeAll<UnbuiltView>(description, MemberList<>()); })
      .Get();
}

std::unique_ptr<Object> MakeUnbuiltView(const std::string& name) {
  auto object = std::make_unique<Object>(name);
  object->Add<Rect>();
  object->Add(GetClassNamed(name));
  return object;
}

}  // namespace Kas
