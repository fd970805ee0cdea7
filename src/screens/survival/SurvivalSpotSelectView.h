#pragma once

#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// A map of the places where people can be sent. The chosen one gets a button that leads there. The core hears from
/// this screen in every frame, even when it is closed.
class SurvivalSpotSelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, GoButtons);  // their names contain the places' ids

  METHOD(OnSpotButtonClick, Object& spot);
  METHOD(OnGoButtonClick);

  void Created() override;

 private:
  virtual void Tell(int id);
  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SurvivalMode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Open();

  std::vector<Ref<Button>> goButtons_;
  int selectedId_ = 0;  // told once
};

/// The second title's core hears from it only while it is open.
class Ka2SurvivalSpotSelectView : public SurvivalSpotSelectView {
  void Tell(int id) override;
};

}  // namespace Kas
