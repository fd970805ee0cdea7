#pragma once

#include "engine/animation/UIPlayable.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// The player's options in the first title's menus; an OptionPanel in it does the rest.
class SqOptionMenu : public SequencePanel {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its "Close" ends with OnAnimationEndOfClose

  METHOD(OnClickOkButton) { OnBackClick(); }
  METHOD(OnAnimationEndOfClose);

  void Enabled() override;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;
};

}  // namespace Kas
