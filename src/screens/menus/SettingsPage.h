#pragma once

#include "ui/Page.h"
#include "ui/widgets/ChoiceButton.h"

namespace Kas {

/// All options and languages on a page of the program's own, for a core that draws its menus itself.
class SettingsPage : public Page {
 public:
  FIELD(std::vector<Ref<SelectButton>>, Texts);   // English, Japanese, traditional Chinese
  FIELD(std::vector<Ref<SelectButton>>, Voices);  // Japanese, English
  FIELD(Ref<Object>, First);                      // where keys and pad begin

  METHOD(OnTextsClick, Object& button);
  METHOD(OnVoicesClick, Object& button);

  void OnStartPage(const Option& option) override;
  Task AfterActivate(Option option) override;
  bool OnBackKeyPushed(const Option& option) override;

 private:
  void Mark();

  size_t texts_ = 0;  // as they were
};

}  // namespace Kas
