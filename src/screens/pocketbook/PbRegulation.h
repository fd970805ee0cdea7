#pragma once

#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The rules, which the core draws; this page turns them.
class PbRegulation : public BookPage {
 public:
  METHOD(OnClickLeftItemButton);
  METHOD(OnClickRightItemButton);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
};

}  // namespace Kas
