#include "ui/WindowTemplate.h"

#include "content/PreloadResource.h"
#include "engine/scene/Template.h"

namespace Kas {

void WindowTemplate::RegisterAll() {
  for (std::string name : {"Popup", "PopupNormal", "PopupLarge", "InputDialog", "DownloadDialog", "EmptyPage", "TitlePage",
                           "SaveDataSelectPage"})
    PreloadResource::Register(name, Templates::Load("system/" + name));
  PreloadResource::Register("system/WaitForTap", Templates::Load("system/WaitForTap"));
}

}  // namespace Kas
