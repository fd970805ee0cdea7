#include "debug/DebugMessage.h"

namespace Kas {

REGISTER(DebugMessage);

void DebugMessage::AddMessage(std::string text) { debugText = std::move(text); }
void DebugMessage::AddLog(const std::string& line) { debugLog = line + "\n" + debugLog; }

void DebugMessage::Update() {
  if (debugText.empty() && debugLog.empty()) return;
  Text->Text = debugText + "\n---------------------------------------\n" + debugLog;
}

}  // namespace Kas
