#pragma once

#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The player's options; an OptionPanel on the page does the rest.
class PbOption : public BookPage {
 public:
  METHOD(GoToSystem) { OnBackClick(); }

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
};

}  // namespace Kas
