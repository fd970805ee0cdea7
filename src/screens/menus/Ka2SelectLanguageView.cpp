#include "screens/menus/Ka2SelectLanguageView.h"

#include "core/CoreFrame.h"
#include "core/Preferences.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "media/AudioTypeVoice.h"
#include "screens/menus/TextLanguage.h"

namespace Kas {

REGISTER(Ka2SelectLanguageView);

static void Mark(const std::vector<Ref<SelectButton>>& row, size_t chosen) {
  SelectButton::SelectOnly(row, chosen < row.size() ? row[chosen] : None);
}

void Ka2SelectLanguageView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::StsIn) Open();
  if (mode == Mode::StsMain) {
    ShowBackButton();
    SeqDiffLanguage->EnableAnswers();
  } else {
    HideBackButton();
  }
  if (mode == Mode::StsOutBl || mode == Mode::StsNon) SeqDiffLanguage->DeActivate();
  if (mode == Mode::StsNon) Store(frame.Ka2SelectLanguage.CurrentSelect);
}

void Ka2SelectLanguageView::Open() {
  select_ = 0;
  storedVoices_ = AudioTypeVoice::IsEnglish();
  storedText_ = newText_ = TextLanguage::Get();
  Mark(LanguageButtons, storedVoices_);
  Mark(TextLanguageButtons, storedText_);
  SeqDiffLanguage->Activate();
}

/// Stores only what differs from the stored languages, not from those in use. The voices may also have been chosen
/// earlier, in a window that the core draws.
void Ka2SelectLanguageView::Store(int voices) {
  bool wasChosen = select_ > 0 || voices != coreVoices_;
  coreVoices_ = voices;
  bool isTextNew = newText_ != storedText_, areVoicesNew = wasChosen && size_t(voices > 0) != storedVoices_;
  if (isTextNew) TextLanguage::Store(newText_);
  if (areVoicesNew) Preferences::SetInt("VoiceKind", voices);
  storedText_ = newText_;
  select_ = 0;
  if (isTextNew || areVoicesNew) TextLanguage::ShowRestartNotice();
}

/// Sends the chosen language of voices in every frame.
void Ka2SelectLanguageView::Process(Mode mode, const Game::UpdateFrame&) {
  WriteMessage(GameKa2::Ka2UpdateSelectLanguageRequest{.Select = mode == Mode::StsMain ? select_ : 0});
}

// ---- what the template calls

void Ka2SelectLanguageView::OnSelectButtonClick(Object& button) {
  select_ = Util::GetId(button);
  Mark(LanguageButtons, size_t(select_ - 1));
}

void Ka2SelectLanguageView::OnTextLanguageButtonClick(Object& button) {
  auto language = size_t(Util::GetId(button));
  if (language == newText_ || language >= TextLanguage::All.size()) return;
  newText_ = language;
  AppUtil::PlayCursorSe();
  Mark(TextLanguageButtons, language);
}

void Ka2SelectLanguageView::OnOkButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
