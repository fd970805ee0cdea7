#pragma once

#include "core/Marker.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "ui/ScreenLocker.h"

namespace Kas {

/// Asks for a line of text. Only its button closes it.
class InputDialog : public Component, public ScreenLocker::IModalEventHandler {
 public:
  struct Option {
    TextMarker Message{}, ButtonText{};
  };

  FIELD(Ref<Label>, MessageText);
  FIELD(Ref<Label>, ButtonText);
  FIELD(Ref<Kas::InputField>, InputField);
  METHOD(OnButtonClick, Object& target);

  static Promise<std::string> Open(const Option& option);

  void OnModalOpen() override { InputField->StartTyping(); }
  void OnModalClose() override {}
  void OnModalBackKeyPushed() override {}

 private:
  std::string result_;
};

}  // namespace Kas
