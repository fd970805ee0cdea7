#include "screens/menus/Ka1SelectLanguageView.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Preferences.h"
#include "core/Sounds.h"
#include "engine/scene/Enum.h"
#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "save/OptionManager.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(SqLanguageAllMenu);
REGISTER(Ka1SelectLanguageView);

static constexpr const char* textLanguages[] = {"En", "Ja", "ZhTw"};  // as the rows count them

/// Before the player has ever chosen, the language that the program found for itself counts.
static int GetTextLanguage() {
  for (auto& language :
       {Preferences::GetText("GameSetting.Lang"), FastEnum<Master::LangType>::ToString(GameSetting::Lang)})
    if (auto* found = std::find(std::begin(textLanguages), std::end(textLanguages), language);
        found != std::end(textLanguages))
      return int(found - textLanguages);
  return 0;
}

void SqLanguageAllMenu::Init() {
  auto begin = [](auto& rows, Choice& choice, int stored) {
    choice = {stored, stored};
    auto row = std::find_if(rows.begin(), rows.end(), [&](auto& each) { return each->Id == stored; });
    SequenceInfoParam::ShowChosen(rows, row == rows.end() ? None : *row);
  };
  begin(ListItem, text_, GetTextLanguage());
  begin(ListItem2, voice_, OptionManager::Instance->VoiceKind > 0);
  GetObject().SetActive(true);
  EventSystem::BeginAt(ListItem[size_t(text_.Id)]->GetObject());
}

void SqLanguageAllMenu::Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, Choice& choice) {
  if (!pause_.Take()) return;
  SequenceInfoParam::ShowChosen(rows, row);
  choice.Id = row->Id;
  AppUtil::PlayCursorSe();
}
void SqLanguageAllMenu::OnClickListButton(const Ref<SequenceInfoParam>& row) { Choose(ListItem, row, text_); }
void SqLanguageAllMenu::OnClickList2Button(const Ref<SequenceInfoParam>& row) { Choose(ListItem2, row, voice_); }

void SqLanguageAllMenu::OnClickOkButton() {
  if (!pause_.Take()) return;
  AppUtil::PlayDialogOkSe();
  if (text_.HasChanged()) {
    Preferences::SetText("GameSetting.Lang", textLanguages[text_.Id]);
    Popup::Open({.Message = Marker::T("言語設定を切り替えました。\nアプリを再起動すると反映されます。").Text(),
                 .ButtonLess = true,
                 .BackKeyEnabled = false});
  }
  if (voice_.HasChanged()) {
    OptionManager::Instance->VoiceKind = voice_.Id;
    OptionManager::Instance->SaveAllValue();
    for (auto& voice : AudioManager::Instance->AudioVoiceList) voice->LoadVoiceLanguage();
  }
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

void Ka1SelectLanguageView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  mode == Mode::ModeLanguageSelectMain ? ShowBackButton() : HideBackButton();
  if (mode == Mode::ModeLanguageSelectMain) Dialog->Init();
  if (mode == Mode::ModeLanguageSelectFrameOut) Dialog->Close();
}

}  // namespace Kas
