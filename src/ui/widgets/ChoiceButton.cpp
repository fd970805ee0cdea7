#include "ui/widgets/ChoiceButton.h"

#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Util.h"
#include "engine/Unicode.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(ChoiceButton);
REGISTER(ChoiceButtonsManager);
REGISTER(SelectButton);
REGISTER(ButtonExtention);
REGISTER(SelectablesManager);

/// Shortens a text and adds an ellipsis. Like the core, counts characters beyond Unicode's first plane twice.
static std::string Cut(const std::string& text, int tooLong) {
  int count = 0;
  size_t end = 0;
  for (std::string_view rest = text; !rest.empty();) {
    count += TakeCharacter(rest) > 0xFFFF ? 2 : 1;
    if (count < tooLong) end = text.size() - rest.size();
  }
  return count < tooLong ? text : text.substr(0, end) + Marker::T("…").Text();
}

void ChoiceButton::Created() {
  if (!Button) Button = GetObject().GetInChildren<Kas::Button>();
  if (!ButtonImage) ButtonImage = Button->GetObject().Get<Image>();
}

void ChoiceButton::SetText(std::string name, std::string text, bool compress) {
  Button->GetObject().Name = std::move(name);
  bool isEnglish = GameSetting::Lang == Master::LangType::En;
  Text->Text = compress ? std::move(text) : Cut(text, isEnglish ? 18 : 9);
}

void ChoiceButton::SetTextColor(Color normal, Color pressed) {
  textColor_ = normal;
  pressedTextColor_ = pressed;
  Text->Color = normal;
}

void ChoiceButton::SetTaken(bool isTaken) {
  if (TakenMark) TakenMark->SetActive(isTaken);
  if (NewMark) NewMark->SetActive(!isTaken);
}

bool ChoiceButton::SaysYesOrNo() const {
  auto& text = Text->Text;
  return text.find(Marker::T("はい").Text()) != text.npos || text.find(Marker::T("いいえ").Text()) != text.npos;
}

void ChoiceButton::SetSprite(const Asset<Sprite>& off, const Asset<Sprite>& on) {
  if (ButtonImage) ButtonImage->Sprite = off;
  if (ButtonFlashImage) ButtonFlashImage->Sprite = on;
}

void ChoiceButton::Fire(std::string_view trigger) { Button->GetObject().Get<Animator>()->SetTrigger(trigger); }
void ChoiceButton::Flash() { Fire("Flash"); }
void ChoiceButton::Enter() { Fire("Enter"); }
void ChoiceButton::Enable() { SetInteractable(true); }
void ChoiceButton::Disable() { SetInteractable(false); }
void ChoiceButton::SetInteractable(bool isInteractable) {
  Button->Interactable = isInteractable;
  Button->RefreshLook();  // first, so that it doesn't replace the animation that is played next
}

void ChoiceButton::Update() {
  auto animator = Button->GetObject().Get<Animator>();
  if (!animator) return;
  bool isPressed = animator->IsTriggerSet("Pressed");
  if (!isPressed && !animator->IsTriggerSet("Normal") && !animator->IsTriggerSet("Highlighted")) return;
  Text->Color = isPressed ? pressedTextColor_ : textColor_;
  auto& sprite = isPressed ? SelectOn : SelectOff;
  if (GameSetting::IsKa1 && ButtonImage && sprite) ButtonImage->Sprite = sprite;
}

// ---- groups

void ChoiceButtonsManager::Select(int id) {
  for (auto& button : buttons_)
    if (button && Util::GetId(*button->Button) == id) return button->Enter();
}

void ChoiceButtonsManager::OnClickButton(Object& button) {
  if (auto choice = button.GetInParent<ChoiceButton>()) choice->Enter();
}

void ChoiceButtonsManager::Update() {
  auto selecting =
      std::find_if(buttons_.begin(), buttons_.end(), [](auto& button) { return button && button->Selecting; });
  for (auto it = buttons_.begin(); it != buttons_.end(); ++it)
    if (*it && it != selecting) (*it)->Button->Interactable = selecting == buttons_.end();
}

void SelectButton::Select() { SelectImage->GetObject().SetActive(true); }
void SelectButton::Deselect() { SelectImage->GetObject().SetActive(false); }
void SelectButton::SelectOnly(const std::vector<Ref<SelectButton>>& row, const Ref<SelectButton>& chosen) {
  for (auto& button : row) button == chosen ? button->Select() : button->Deselect();
}

void ButtonExtention::Update() {
  if (!pressed_ || animator_->IsInState("Pressed")) return;
  pressed_ = false;
  animator_->SetTrigger("Pressed");
}

void SelectablesManager::Update() {
  auto isSelected = [](auto& item) { return item && EventSystem::GetSelected() == Ref<Object>(item->GetElement()); };
  if (std::none_of(items_.begin(), items_.end(), isSelected)) return;
  for (auto& item : items_)
    if (item && !isSelected(item) && item->IsSelect()) item->Deselect();
}

}  // namespace Kas
