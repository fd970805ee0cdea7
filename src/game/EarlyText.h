#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// Beside a label: its words in the other languages, for screens that are there before the content with all texts.
class EarlyText : public Component {
 public:
  FIELD(std::string, En);
  FIELD(std::string, ZhTw);
  void Start() override;
};

}  // namespace Kas
