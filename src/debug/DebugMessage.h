#pragma once

#include "engine/ui/Label.h"

namespace Kas {

/// A text over everything, for debugging: DebugMessage::AddLog("here").
class DebugMessage : public Component {
 public:
  FIELD(Ref<Label>, Text);

  static void AddMessage(std::string text);     // replaces the text above the log
  static void AddLog(const std::string& line);  // the newest on top

  void Update() override;

 private:
  static inline std::string debugText, debugLog;
};

}  // namespace Kas
