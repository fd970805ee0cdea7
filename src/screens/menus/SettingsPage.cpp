#include "screens/menus/SettingsPage.h"

#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "save/OptionManager.h"
#include "screens/menus/TextLanguage.h"

namespace Kas {

REGISTER(SettingsPage);

void SettingsPage::OnStartPage(const Option&) {
  texts_ = TextLanguage::Get();
  OptionManager::Instance->LoadAllValue();  // title 2's page of languages may have stored other voices
  Mark();
}

Task SettingsPage::AfterActivate(Option) {
  EventSystem::BeginAt(*First);
  return {};
}

void SettingsPage::Mark() {
  SelectButton::SelectOnly(Texts, Texts.at(TextLanguage::Get()));
  SelectButton::SelectOnly(Voices, Voices.at(OptionManager::Instance->VoiceKind > 0));
}

void SettingsPage::OnTextsClick(Object& button) {
  AppUtil::PlayCursorSe();
  TextLanguage::Store(size_t(Util::GetId(button)));
  Mark();
}

/// They change at once.
void SettingsPage::OnVoicesClick(Object& button) {
  AppUtil::PlayCursorSe();
  OptionManager::Instance->VoiceKind = Util::GetId(button);
  OptionManager::Instance->SaveAllValue();
  for (auto& voice : AudioManager::Instance->AudioVoiceList) voice->LoadVoiceLanguage();
  Mark();
}

/// Texts in another language wait for the next start, to which the notice leads.
bool SettingsPage::OnBackKeyPushed(const Option&) {
  bool isChanged = TextLanguage::Get() != texts_;
  if (isChanged) TextLanguage::TellChange();
  else AppUtil::PlayMenuBackSe();
  return !isChanged;
}

}  // namespace Kas
