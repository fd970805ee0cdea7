#pragma once

#include "engine/animation/UIPlayable.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// The page of options in title 1's menus. It only opens and closes; the OptionPanel on it does the rest.
class SqOptionMenu : public SequencePanel {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its clip "Close" calls OnAnimationEndOfClose at the end

  METHOD(OnClickOkButton) { OnBackClick(); }
  METHOD(OnAnimationEndOfClose);

  void Enabled() override;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
};

}  // namespace Kas
