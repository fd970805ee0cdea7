#include "debug/Gallery.h"

#include "core/Util.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(Gallery);

void Gallery::Enabled() { EventSystem::OpenPage(GetObject()); }

void Gallery::ShowPage(Object& tab) {
  if (tab.Get<Toggle>()->IsOn)
    for (int i = 0; i < int(Pages.size()); ++i) Pages[size_t(i)]->SetActive(i == Util::GetId(tab));
}

void Gallery::Say(Object& control) { Said->Text = control.Name; }

void Gallery::OpenPopup() {
  Contents->Interactable = false;
  Popup->GetObject().SetActive(true);
  EventSystem::Highlight(SafeAnswer);
}

void Gallery::ClosePopup(Object& answer) {
  Say(answer);
  Contents->Interactable = true;
  Popup->Play("SystemDialogOut", [popup = Popup] { popup->GetObject().SetActive(false); });
}

void Gallery::ChangeLook() {
  Templates::Look = Templates::Look == "blue" ? "car" : "blue";
  Templates::Get("debug/Gallery").Copy(*GetObject().GetParent());
  GetObject().Destroy();
}

}  // namespace Kas
