#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "screens/menus/Ka2SelectLanguageView.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class Ka2SelectLanguageViewTest : public MainUiTest {
 protected:
  ~Ka2SelectLanguageViewTest() override { platform_.Remove(); }
  void Play(int mode) {
    frame.Ka2SelectLanguage.Mode = decltype(frame.Ka2SelectLanguage.Mode)(mode);
    view.UpdateView(frame);
  }

  FakePlatform& platform_ = FakePlatform::Install();
  Ka2SelectLanguageView& view = Open<Ka2SelectLanguageView>("menus/Ka2SelectLanguageView");
  Game::UpdateFrame frame;
};

TEST_F(Ka2SelectLanguageViewTest, StoresOnlyWhatWasChanged) {
  Set(GameSetting::Lang, Master::LangType::En);  // the device's language, since nothing was stored yet
  Set(GameSetting::VoiceLang, Master::LangType::En);
  struct Case {
    const char* Description;
    int Voices, Text;  // what is tapped; -1: nothing
    const char* StoredText;
    int StoredVoices;
  };
  const Case cases[] = {{"nothing", -1, -1, "", -1},     {"the same again", 2, 0, "", -1},
                        {"the texts", -1, 2, "ZhTw", 1}, {"and back before the next start", -1, 0, "En", 1},
                        {"the voices", 1, -1, "En", 0},  {"and back", 2, -1, "En", 1}};
  auto getStored = [] {
    return std::pair(Preferences::GetText("GameSetting.Lang"), Preferences::GetInt("VoiceKind", -1));
  };
  for (auto& [description, voices, text, storedText, storedVoices] : cases) {
    SCOPED_TRACE(description);
    auto before = getStored();
    Play(1);
    Play(4);
    if (voices >= 0) view.OnSelectButtonClick(view.LanguageButtons[size_t(voices - 1)]->GetObject());
    if (text >= 0) view.OnTextLanguageButtonClick(view.TextLanguageButtons[size_t(text)]->GetObject());
    if (voices >= 0) frame.Ka2SelectLanguage.CurrentSelect = voices - 1;
    for (int i = 0; i < 2; ++i) {
      TakeRequests<GameKa2::Ka2UpdateSelectLanguageRequest>();
      Play(4);
      EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateSelectLanguageRequest>().at(0).Select, std::max(voices, 0));
    }
    Play(6);
    Play(0);
    EXPECT_EQ(Preferences::GetText("GameSetting.Lang"), storedText);
    EXPECT_EQ(Preferences::GetInt("VoiceKind", -1), storedVoices);
    EXPECT_EQ(ScreenLocker::HasModal(), getStored() != before) << "the player is told to restart only after a change";
    ScreenLocker::UnlockAll();
  }
}

TEST_F(Ka2SelectLanguageViewTest, StoresWhatWasChosenInTheCoresOwnWindow) {
  Set(GameSetting::VoiceLang, Master::LangType::Ja);
  for (auto [voices, isAlreadySelected] : {std::pair(1, false), {1, false}, {0, false}, {1, true}, {0, true}}) {
    if (isAlreadySelected) frame.Ka2SelectLanguage.CurrentSelect = voices;
    Play(1);
    Play(4);
    frame.Ka2SelectLanguage.CurrentSelect = voices;
    Play(6);
    Play(0);
    EXPECT_EQ(Preferences::GetInt("VoiceKind", -1), voices);
    ScreenLocker::UnlockAll();
  }
}

}  // namespace Kas
