#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The name of a person, whom the core gives by number: a picture in the player's language.
class PersonName : public UiAtlasMarker {
 public:
  FIELD(std::string, Prefix, "CommonName");  // of the pictures' names; the number follows in three digits
  FIELD(bool, Fits, false);                  // a long name gets smaller, instead of leaving its parent

  void Show(int person);
};

}  // namespace Kas
