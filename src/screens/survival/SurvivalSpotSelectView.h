#pragma once

#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// A map of the places where people can be sent. When a place is selected, a button appears that leads there. The core
/// is sent a request in every frame, even while this screen is closed.
class SurvivalSpotSelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, GoButtons);  // their names contain the places' ids

  METHOD(OnSpotButtonClick, Object& spot);
  METHOD(OnGoButtonClick);

  void Created() override;

 private:
  virtual void SendRequest(int id);
  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SurvivalMode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Open();

  std::vector<Ref<Button>> goButtons_;
  int selectedId_ = 0;  // the place that was tapped; 0 once it was sent
};

/// In title 2, the core is sent requests only while this screen is open.
class Ka2SurvivalSpotSelectView : public SurvivalSpotSelectView {
  void SendRequest(int id) override;
};

}  // namespace Kas
