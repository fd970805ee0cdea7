#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// A place where people can be sent, by the number in its object's name. A story names those that it has. Where
/// it names none, all are there, and counted.
class SurvivalPlace : public LanguageMarker {
 public:
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Image>, Picture);
  FIELD(std::string, Pictures);  // an atlas

 private:
  void Apply() override;
};

}  // namespace Kas
