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
    SeqDiffLanguage->BeginAnswer();
  } else {
    HideBackButton();
  }
  if (mode == Mode::StsOutBl || mode == Mode::StsNon) SeqDiffLanguage->DeActivate();
  if (mode == Mode::StsNon) Store(frame.Ka2SelectLanguage.CurrentSelect);
}

void Ka2SelectLanguageView::Open() {
  select_ = 0;
  voices_ = AudioTypeVoice::IsEnglish();
  text_ = newText_ = TextLanguage::Get();
  Mark(LanguageButtons, voices_);
  Mark(TextLanguageButtons, text_);
  SeqDiffLanguage->Activate();
}

/// Only what has changed is stored; what was stored counts, although it waits for the next start. The voices can also
/// have been chosen in a window of the core's own, which may lie before this one.
void Ka2SelectLanguageView::Store(int voices) {
  bool wasChosen = select_ > 0 || voices != current_;
  current_ = voices;
  bool isTextNew = newText_ != text_, areVoicesNew = wasChosen && size_t(voices > 0) != voices_;
  if (isTextNew) TextLanguage::Store(newText_);
  if (areVoicesNew) Preferences::SetInt("VoiceKind", voices);
  text_ = newText_;
  select_ = 0;
  if (isTextNew || areVoicesNew) TextLanguage::TellChange();
}

/// The last choice of the voices is told again and again.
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
