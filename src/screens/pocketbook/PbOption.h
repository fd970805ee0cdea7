#pragma once

#include "engine/ui/Button.h"
#include "screens/pocketbook/BookPage.h"

namespace Kas {

/// The player's options; an OptionPanel on the page does the rest.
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
