#pragma once

#include "ui/Page.h"
#include "ui/widgets/ChoiceButton.h"

namespace Kas {

/// The program's own page with all options and languages, for cores that draw their menus themselves.
class SettingsPage : public Page {
 public:
  FIELD(std::vector<Ref<SelectButton>>, Texts);   // English, Japanese, traditional Chinese
  FIELD(std::vector<Ref<SelectButton>>, Voices);  // Japanese, English
  FIELD(Ref<Object>, First);                      // the focus starts here

  METHOD(OnTextsClick, Object& button);
  METHOD(OnVoicesClick, Object& button);

  void OnStartPage(const Option& option) override;
  Task AfterActivate(Option option) override;
  bool OnBackKeyPushed(const Option& option) override;

 private:
  void Mark();

  size_t initialLanguage_ = 0;  // the language when the page opened
};

}  // namespace Kas
