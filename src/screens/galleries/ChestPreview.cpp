#include "screens/galleries/ChestPreview.h"

#include "content/G.h"
#include "core/Marker.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

REGISTER(ChestColour);
REGISTER(ChestPreview);

void ChestColour::Enabled() {
  size_t place = 0;
  for (auto& row : GetObject().GetParent()->GetChildren()) {
    if (row->IsDestroyed() || !row->IsActive()) continue;
    if (&*row == &GetObject()) break;
    ++place;
  }
  Cloth->Color = Colours[place % Colours.size()];
}

void ChestPreview::Show(int id, const std::string& name, bool isThere, bool isLocked) {
  ShowPicture(*Picture, isThere ? Pictures : "", id);
  Lock->SetActive(!isThere);
  Name->Text = Marker::T(name).Text();  // a template's own row gets its language only after this
  if (isLocked) About->Text = Marker::T("物語のどこかで出会うと、ひらきます。").Text();
  else About->Text = isThere ? G::ResolveMessage("T", Texts + std::to_string(id), "", true).value_or("") : "";
}

}  // namespace Kas
