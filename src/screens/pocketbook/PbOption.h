#pragma once

#include "engine/ui/Button.h"
#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The page of options in title 1's handbook. The OptionPanel on it handles the options themselves.
class PbOption : public BookPage {
 public:
  FIELD(Ref<Button>, SaveButton);
  FIELD(Ref<Button>, LoadButton);

  METHOD(OnTileClick, Object& tile);

  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override;
};

}  // namespace Kas
