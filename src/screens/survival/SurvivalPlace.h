#pragma once

#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// A place where people can be sent. Its number is part of its object's name. Only places that the story's texts name
/// are shown; if they name none, all are shown, with numbers for names.
class SurvivalPlace : public LanguageMarker {
 public:
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Image>, Picture);
  FIELD(std::string, Pictures);  // the atlas with pictures of the places

 private:
  void Apply() override;
};

}  // namespace Kas
