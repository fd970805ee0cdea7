#include "screens/menus/Ka1SelectLanguageView.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/Sounds.h"
#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "save/OptionManager.h"
#include "screens/menus/TextLanguage.h"

namespace Kas {

REGISTER(SqLanguageAllMenu);
REGISTER(Ka1SelectLanguageView);

void SqLanguageAllMenu::Init() {
  auto initChoice = [](auto& rows, Choice& choice, int stored) {
    choice = {stored, stored};
    auto row = std::find_if(rows.begin(), rows.end(), [&](auto& each) { return each->Id == stored; });
    SequenceInfoParam::ShowChosen(rows, row == rows.end() ? None : *row);
  };
  initChoice(ListItem, text_, int(TextLanguage::Get()));
  initChoice(ListItem2, voice_, OptionManager::Instance->VoiceKind > 0);
  Open();
  EventSystem::OfferFocus(ListItem[size_t(text_.Id)]->GetObject());
}

void SqLanguageAllMenu::Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, Choice& choice) {
  if (!pause_.TryTap()) return;
  SequenceInfoParam::ShowChosen(rows, row);
  choice.Id = row->Id;
  AppUtil::PlayCursorSe();
}
void SqLanguageAllMenu::OnClickListButton(const Ref<SequenceInfoParam>& row) { Choose(ListItem, row, text_); }
void SqLanguageAllMenu::OnClickList2Button(const Ref<SequenceInfoParam>& row) { Choose(ListItem2, row, voice_); }

void SqLanguageAllMenu::OnClickOkButton() {
  if (!pause_.TryTap()) return;
  AppUtil::PlayDialogOkSe();
  if (text_.HasChanged()) {
    TextLanguage::Store(size_t(text_.Id));
    TextLanguage::ShowRestartNotice();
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
