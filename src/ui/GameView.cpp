#include "ui/GameView.h"

#include <fmt/format.h>

#include "core/Util.h"
#include "engine/Log.h"
#include "engine/ui/Rect.h"

namespace Kas {

void GameView::OnCreate() {
  viewName_ = GetObject().Name.substr(0, GetObject().Name.find("(Clone)"));
  contents_ = Util::FindByName<Rect>(GetObject(), "Contents")->GetObject();
  contents_->SetActive(false);
}

void GameView::UpdateView(const Game::UpdateFrame& frame) {
  UpdateMode(frame);
  if (prevMode_ != mode_) SetMode(mode_, 0);
  prevMode_ = mode_;
  UpdateFrame(frame);
}

void GameView::SetMode(int mode, int state) {
  if (LogEnabled) Log(fmt::format("change mode {} {} -> {}, state:{}", viewName_, prevMode_, mode, state));
  ExitMode(prevMode_);
  mode_ = mode;
  state_ = state;
  EnterMode(mode);
}

void GameView::Log(const std::string& line) {
  if (LogEnabled) Kas::Log::Info("{}", line);
}

}  // namespace Kas
