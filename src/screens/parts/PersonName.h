#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// Shows the name of the person with a given number: as a picture in the player's language or, if the content has none,
/// as text in the label on this object.
class PersonName : public LanguageMarker {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(std::string, Names);                 // an atlas, if the content has it
  FIELD(std::string, Prefix, "CommonName");  // of the pictures' names; the number follows in three digits
  FIELD(bool, Fits, false);                  // shrinks a long name to the width of its parent

  void Show(int person);
  void LateUpdate() override { GetObject().Get<Label>()->Color = Image->Color; }  // clips and the log only colour Image

 private:
  void Apply() override;
  int person_ = 0;
};

}  // namespace Kas
