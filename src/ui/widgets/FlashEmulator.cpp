#include "ui/widgets/FlashEmulator.h"

#include "engine/Log.h"

namespace Kas {

REGISTER(FlashEmulator);

static bool Contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

void FlashEmulator::Created() { Animator = GetObject().Get<Kas::Animator>(); }
void FlashEmulator::Enabled() {
  for (auto& request : std::exchange(waiting_, {})) Fire(request);
}

void FlashEmulator::UpdateState(const std::string& label) { Take({label, false}); }
void FlashEmulator::UpdateState(const Game::UpdateFrame& frame) { Take({GetLabel(frame), true}); }

void FlashEmulator::Take(Request request) {
  if (GetObject().IsActive()) {
    Enabled();
    Fire(request);
  } else if (waiting_.empty() || waiting_.back() != request) {
    waiting_.push_back(std::move(request));
  }
}

void FlashEmulator::Fire(const Request& request) {
  auto& label = request.Label;
  if (label.empty() || label == currentLabel_) return;
  if (request.IsFromFrame) {
    bool mayBegin = Contains(label, "fl_in") || Contains(label, "fl_stop");
    if ((currentLabel_.empty() && !mayBegin) || Contains(label, "fl_sele")) return;
    Log::Info("{} UpdateState:{}", GetObject().Name, label);
  }
  if (Animator) Animator->SetTrigger(label);
  currentLabel_ = label;
}

std::string FlashEmulator::GetLabelName(std::span<const int32_t> codes) {
  std::string name;
  for (int code : codes) {
    if (code == 0) continue;
    bool isNumber = code >= '0' && code <= '9' && name.ends_with('_');
    if (isNumber) name.pop_back();
    else name += char(code);
  }
  return name;
}

}  // namespace Kas
