#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// Holds a label's text in the other languages, for screens that are shown before the content with all texts is there.
class InlineTranslation : public Component {
 public:
  FIELD(std::string, En);
  FIELD(std::string, ZhTw);
  void Start() override;
};

}  // namespace Kas
