#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// Shows the person with a given number: a picture and a name, as far as the content has them.
class PersonCard : public LanguageMarker {
 public:
  FIELD(int, Person);
  FIELD(Ref<Image>, Picture);
  FIELD(std::string, Pictures);  // an atlas, with a sprite for each person
  FIELD(Ref<Label>, Name, None);

 private:
  void Apply() override;
};

}  // namespace Kas
