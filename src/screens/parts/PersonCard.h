#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// Shows who has this number: a picture and a name, as far as the content brings them.
class PersonCard : public LanguageMarker {
 public:
  FIELD(int, Person);
  FIELD(Ref<Image>, Picture);
  FIELD(std::string, Pictures);  // an atlas
  FIELD(Ref<Label>, Name, None);

 private:
  void Apply() override;
};

}  // namespace Kas
