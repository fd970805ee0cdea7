#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Controls.h"

namespace Kas {

/// Every control of both titles, to be tried with mouse, touch, keys and pad.
class Gallery : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, Pages);
  FIELD(Ref<CanvasGroup>, Contents);
  FIELD(Ref<UIPlayable>, Popup);
  FIELD(Ref<Object>, SafeAnswer);
  FIELD(Ref<Label>, Said);

  METHOD(ShowPage, Object& tab);  // "Tab:2"
  METHOD(Say, Object& control);
  METHOD(OpenPopup);
  METHOD(ClosePopup, Object& answer);
  METHOD(ChangeLook);

  void Enabled() override;
};

}  // namespace Kas
