#include "screens/UnbuiltView.h"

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

REGISTER(UnbuiltView);

std::unique_ptr<Object> MakeUnbuiltView(const std::string& name) {
  auto object = std::make_unique<Object>(name);
  object->Add<Rect>();
  object->Add<UnbuiltView>();
  return object;
}

}  // namespace Kas
