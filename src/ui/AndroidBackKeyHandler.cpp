#include "ui/AndroidBackKeyHandler.h"

#include "ui/AppBrowser.h"
#include "ui/ScreenLocker.h"

namespace Kas {

REGISTER(AndroidBackKeyHandler);

void AndroidBackKeyHandler::Init() {
  BackButtonAction = AppBrowser::DefaultBackAction();
  SetEnabled(false);
}

void AndroidBackKeyHandler::Update() {
  if (EmulationBackKey && ScreenLocker::IsBackPressed() && BackButtonAction) BackButtonAction();
}

}  // namespace Kas
