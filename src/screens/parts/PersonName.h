#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The name of a person, whom the core gives by number: a picture in the player's language. Where the content has none,
/// the label on this object tells it.
class PersonName : public LanguageMarker {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(std::string, Names);                 // an atlas, if the content brings it
  FIELD(std::string, Prefix, "CommonName");  // of the pictures' names; the number follows in three digits
  FIELD(bool, Fits, false);                  // a long name gets smaller, instead of leaving its parent

  void Show(int person);
  void LateUpdate() override { GetObject().Get<Label>()->Color = Image->Color; }  // which clips and the log change

 private:
  void Apply() override;
  int person_ = 0;
};

}  // namespace Kas
