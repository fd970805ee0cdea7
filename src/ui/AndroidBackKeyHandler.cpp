#include "ui/AndroidBackKeyHandler.h"

#include "engine/platform/Input.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(AndroidBackKeyHandler);

void AndroidBackKeyHandler::Init() {
  BackButtonAction = AppBrowser::DefaultBackAction();
  SetEnabled(false);
}

void AndroidBackKeyHandler::Update() {
  if (EmulationBackKey && Input::Now().IsPressed(Key::Escape) && BackButtonAction) BackButtonAction();
}

}  // namespace Kas
