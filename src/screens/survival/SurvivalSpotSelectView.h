#pragma once

#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// A map of the places where people can be sent. The chosen one gets a button that leads there.
class SurvivalSpotSelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, GoButtons);  // their names contain the places' ids

  METHOD(OnSpotButtonClick, Object& spot);
  METHOD(OnGoButtonClick);

  void Created() override;

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SurvivalMode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Open();

  std::vector<Ref<Button>> goButtons_;
  int selectedId_ = 0;  // told once
};

}  // namespace Kas
