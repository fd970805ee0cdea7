#pragma once

#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The player's options; an OptionPanel on the page does the rest.
class PbOption : public BookPage {
 public:
  METHOD(OnTileClick, Object& tile);

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
};

}  // namespace Kas
