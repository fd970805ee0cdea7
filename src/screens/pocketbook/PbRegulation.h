#pragma once

#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// Title 1's page of rules. The core draws them; the buttons here lead to the previous and the next ones.
class PbRegulation : public BookPage {
 public:
  METHOD(OnClickLeftItemButton);
  METHOD(OnClickRightItemButton);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
};

}  // namespace Kas
