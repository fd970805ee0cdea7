#include "screens/galleries/ChestPreview.h"

#include "content/G.h"
#include "core/Marker.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(ChestColour);
REGISTER(ChestPreview);

void ChestColour::Enabled() {
  size_t index = 0;
  for (auto& row : GetObject().GetParent()->GetChildren()) {
    if (row->IsDestroyed() || !row->IsActive()) continue;
    if (&*row == &GetObject()) break;
    ++index;
  }
  Cloth->Color = Colours[index % Colours.size()];
}

void ChestPreview::Show(int id, const std::string& name, bool isAvailable, bool isLocked) {
  ShowPicture(*Picture, isAvailable ? Pictures : "", id);
  Lock->SetActive(!isAvailable);
  Name->Text = Marker::T(name).Text();  // translated here, as a template's own rows get their language only later
  if (isLocked) About->Text = Marker::T("物語のどこかで出会うと、ひらきます。").Text();
  else About->Text = isAvailable ? G::ResolveMessage("T", Texts + std::to_string(id), "", true).value_or("") : "";
}

}  // namespace Kas
