#include "screens/menus/Ka2SelectLanguageView.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Preferences.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/scene/Enum.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(Ka2SelectLanguageView);

using Master::LangType;

static constexpr LangType textLanguages[] = {LangType::En, LangType::Ja, LangType::ZhTw};  // as the buttons count them

static void Highlight(const std::vector<Ref<SelectButton>>& row, size_t chosen) {
  for (size_t i = 0; i < row.size(); ++i) i == chosen ? row[i]->Select() : row[i]->Deselect();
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

/// What is in effect is marked, whether the player has ever chosen it or not.
void Ka2SelectLanguageView::Open() {
  select_ = 0;
  voices_ = GameSetting::VoiceLang == LangType::Ja ? 0 : 1;
  auto text = std::find(std::begin(textLanguages), std::end(textLanguages), GameSetting::Lang);
  text_ = newText_ = size_t(text - std::begin(textLanguages));
  Highlight(LanguageButtons, voices_);
  Highlight(TextLanguageButtons, text_);
  SeqDiffLanguage->Activate();
}

/// Only what has changed is stored.
void Ka2SelectLanguageView::Store(int voices) {
  bool isTextNew = newText_ != text_, areVoicesNew = select_ > 0 && size_t(voices > 0) != voices_;
  if (isTextNew) Preferences::SetText("GameSetting.Lang", FastEnum<LangType>::ToString(textLanguages[newText_]));
  if (areVoicesNew) Preferences::SetInt("VoiceKind", voices);
  text_ = newText_;
  select_ = 0;
  if (!isTextNew && !areVoicesNew) return;
  auto notice = Marker::T("言語設定を切り替えました。\nアプリを再起動すると反映されます。").Text();
  Popup::Open({.Message = notice, .ButtonLess = true, .BackKeyEnabled = false});
}

/// The last choice of the voices is told again and again.
void Ka2SelectLanguageView::Process(Mode mode, const Game::UpdateFrame&) {
  WriteMessage(GameKa2::Ka2UpdateSelectLanguageRequest{.Select = mode == Mode::StsMain ? select_ : 0});
}

// ---- what the template calls

void Ka2SelectLanguageView::OnSelectButtonClick(Object& button) {
  select_ = Util::GetId(button);
  Highlight(LanguageButtons, size_t(select_ - 1));
}

void Ka2SelectLanguageView::OnTextLanguageButtonClick(Object& button) {
  auto language = size_t(Util::GetId(button));
  if (language == newText_ || language >= std::size(textLanguages)) return;
  newText_ = language;
  AppUtil::PlayCursorSe();
  Highlight(TextLanguageButtons, language);
}

void Ka2SelectLanguageView::OnOkButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
