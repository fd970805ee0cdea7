#include "screens/menus/TextLanguage.h"

#include <algorithm>

#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Preferences.h"
#include "engine/platform/InputQueue.h"
#include "engine/scene/Enum.h"
#include "media/AudioTypeVoice.h"
#include "save/SaveDataManager.h"
#include "ui/Popup.h"

namespace Kas {

using Names = FastEnum<Master::LangType>;

static constexpr auto setting = "GameSetting.Lang";

size_t TextLanguage::Get() {
  for (auto& name : {Preferences::GetText(setting), Names::ToString(GameSetting::Lang)}) {
    auto found = std::find_if(All.begin(), All.end(), [&](auto language) { return Names::ToString(language) == name; });
    if (found != All.end()) return size_t(found - All.begin());
  }
  return 0;
}

void TextLanguage::Store(size_t index) {
  Preferences::SetInt("VoiceKind", AudioTypeVoice::IsEnglish());
  Preferences::SetText(setting, Names::ToString(All.at(index)));
}

void TextLanguage::ShowRestartNotice() {
  auto notice = Marker::T("言語設定を切り替えました。\nアプリを再起動すると反映されます。").Text();
  // The new language doesn't list these saves, so they would seem lost without a word about it.
  if (SaveDataManager::HasInstance() && SaveDataManager::Instance->HasSaves())
    notice += "\n" + Marker::T("セーブは、ことばごとに分かれています。").Text();
  Popup::Option option{.Message = notice, .YesButtonText = Marker::T("ゲームを終わる").Text(), .SingleButton = true};
  option.YesCallback = [] { InputQueue::Push({EventType::Quit, 0, {}, ""}); };
  option.BackKeyEnabled = false;
  Popup::Open(option);
}

}  // namespace Kas
