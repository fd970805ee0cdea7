#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The name of a person, whom the core gives by number: a picture in the player's language, which lies on this object.
class PersonName : public LanguageMarker {
 public:
  FIELD(std::string, Names);                 // an atlas, if the content brings it
  FIELD(std::string, Prefix, "CommonName");  // of the pictures' names; the number follows in three digits
  FIELD(bool, Fits, false);                  // a long name gets smaller, instead of leaving its parent

  void Show(int person);
  Kas::Image& GetImage() const { return *GetObject().Get<Kas::Image>(); }

 private:
  void Apply() override;
  int person_ = 0;
};

}  // namespace Kas
