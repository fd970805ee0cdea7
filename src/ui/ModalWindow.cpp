#include "ui/ModalWindow.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(ModalWindow);

void ModalWindow::OnModalOpen() { EventSystem::Select(GetObject()); }

void ModalWindow::Close() {
  if (ScreenLocker::IsTop(GetObject())) ScreenLocker::Unmodal(GetObject());
}

}  // namespace Kas
