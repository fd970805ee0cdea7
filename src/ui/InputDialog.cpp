#include "ui/InputDialog.h"

#include "content/ResourceCache.h"

namespace Kas {

REGISTER(InputDialog);

Promise<std::string> InputDialog::Open(const Option& option) {
  return ResourceCache::CreateAsComponent<InputDialog>("InputDialog").Then([option](Ref<InputDialog> dialog) {
    dialog->MessageText->Text = option.Message.Text();
    dialog->ButtonText->Text = option.ButtonText.Text();
    return ScreenLocker::Modal(dialog->GetObject()).Then([dialog] { return dialog->result_; });
  });
}

void InputDialog::OnButtonClick(Object&) {
  result_ = InputField->Text;
  ScreenLocker::Unmodal(GetObject());
}

}  // namespace Kas
