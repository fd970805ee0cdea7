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
  initialLanguage_ = TextLanguage::Get();
  OptionManager::Instance->LoadAllValue();  // title 2's page of languages may have stored other voices
  Mark();
}

Task SettingsPage::AfterActivate(Option) {
  EventSystem::OfferFocus(*First);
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

/// Stores the new language of the voices, which takes effect at once.
void SettingsPage::OnVoicesClick(Object& button) {
  AppUtil::PlayCursorSe();
  OptionManager::Instance->VoiceKind = Util::GetId(button);
  OptionManager::Instance->SaveAllValue();
  for (auto& voice : AudioManager::Instance->AudioVoiceList) voice->LoadVoiceLanguage();
  Mark();
}

/// A new text language needs a restart: the notice says so, and its button quits the program.
bool SettingsPage::OnBackKeyPushed(const Option&) {
  bool isChanged = TextLanguage::Get() != initialLanguage_;
  if (isChanged) TextLanguage::ShowRestartNotice();
  else AppUtil::PlayMenuBackSe();
  return !isChanged;
}

}  // namespace Kas
