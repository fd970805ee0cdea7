#include <fstream>

#include "core/PlayerSlot.h"
#include "core/Preferences.h"
#include "core/PrefsFormatter.h"
#include "engine/platform/Platform.h"
#include "tests/SceneTest.h"

namespace Kas {

struct OtherFolder : Platform {
  std::filesystem::path GetDataFolder() const override {
    auto folder = Platform::GetDataFolder() / "preferences-test";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return folder;
  }
};

class PreferencesTest : public SceneTest {
 protected:
  PreferencesTest() {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    oldPlatform_ = Platform::Replace(std::make_unique<OtherFolder>());
  }
  ~PreferencesTest() override {
    Platform::Replace(std::move(oldPlatform_));
    PrefsFormatter::EndOk();
  }
  /// Drops what is in memory, as a restart of the program would.
  static void ReloadFromDisk() {
    auto platform = Platform::Replace(std::make_unique<Platform>());
    Preferences::Has("");
    Platform::Replace(std::move(platform));
  }
  void Write(const std::string& name, const std::string& text) { std::ofstream(folder_ / name) << text; }
  std::string Read(const std::string& name) {
    std::ifstream file(folder_ / name);
    return std::string(std::istreambuf_iterator<char>(file), {});
  }
  void StartPlayerSlot() {
    PrefsFormatter::EndOk();
    Scene::GetRoot().AddChild("Slot").Add<PlayerSlot>();
    Scene::Step();
    Scene::Clear();
  }

  const std::filesystem::path folder_ = OtherFolder().GetDataFolder();
  std::unique_ptr<Platform> oldPlatform_;
};

TEST_F(PreferencesTest, ValuesSurviveARestart) {
  EXPECT_EQ(Preferences::GetText("GameSetting.Lang", "Ja"), "Ja");
  EXPECT_FALSE(Preferences::Has("GameSetting.Lang"));
  Preferences::SetText("GameSetting.Lang", "日本");
  Preferences::SetInt("VoiceKind", 1);
  Preferences::SetInt("Old", 1);
  Preferences::Delete("Old");
  ReloadFromDisk();
  EXPECT_EQ(Preferences::GetText("GameSetting.Lang"), "日本");
  EXPECT_EQ(Preferences::GetInt("VoiceKind"), 1);
  EXPECT_EQ(Preferences::GetInt("GameSetting.Lang", 7), 7);
  EXPECT_FALSE(Preferences::Has("Old"));

  Write("preferences.json", "{\"VoiceKind\": 1,");
  ReloadFromDisk();
  EXPECT_EQ(Preferences::GetInt("VoiceKind", 3), 3);
  ASSERT_EQ(Log::Lines.size(), 1u);
  EXPECT_NE(Log::Lines[0].find("preferences.json"), std::string::npos);
  Log::Lines.clear();
}

TEST_F(PreferencesTest, AFailedWriteIsRepeatedTheNextTime) {
  std::filesystem::remove(folder_);
  std::ofstream(folder_) << "no folder";
  Preferences::SetInt("VolumeSe", 3);
  EXPECT_EQ(Preferences::GetInt("VolumeSe"), 3);
  EXPECT_EQ(Log::Lines.size(), 1u);
  std::filesystem::remove(folder_);
  Preferences::SetInt("VolumeSe", 3);
  ReloadFromDisk();
  EXPECT_EQ(Preferences::GetInt("VolumeSe"), 3);
  Log::Lines.clear();
}

TEST_F(PreferencesTest, UnreadableFilesDontStopTheStart) {
  for (auto* name : {"preferences.json", "PlayerPrefs.txt"}) std::filesystem::create_directory(folder_ / name);
  ReloadFromDisk();
  EXPECT_EQ(Preferences::GetInt("VolumeSe", 7), 7);
  StartPlayerSlot();
  EXPECT_TRUE(PrefsFormatter::Initialized());
  EXPECT_EQ(Log::Lines.size(), 2u);
  Log::Lines.clear();
}

TEST_F(PreferencesTest, TheTableKeepsTypesAndSeparators) {
  StartPlayerSlot();
  EXPECT_EQ(PrefsFormatter::GetInt("Title", 1), 1);
  PrefsFormatter::SetString("a:b", "a:b;c");
  PrefsFormatter::SetString("empty", "");
  PrefsFormatter::SetBool("UsePad", true);
  PrefsFormatter::SetFloat("Speed", 0.1f);
  PlayerSlot::Flush();
  EXPECT_EQ(Read("PlayerPrefs.txt"),
            "Speed : 0.1 : F ; Title : 1 : I ; UsePad : True : B ; a\\:b : a\\:b\\;c : S ; empty :  : S");
  StartPlayerSlot();
  EXPECT_TRUE(PrefsFormatter::Initialized() && !PrefsFormatter::IsChanged());
  EXPECT_EQ(PrefsFormatter::GetString("a:b"), "a:b;c");
  EXPECT_EQ(PrefsFormatter::GetString("empty", "not"), "");
  EXPECT_EQ(PrefsFormatter::GetFloat("Speed"), 0.1f);
  EXPECT_TRUE(PrefsFormatter::GetBool("UsePad"));
  EXPECT_EQ(PrefsFormatter::GetInt("a:b", 3), 3);

  PlayerSlot::DeleteFile();
  PlayerSlot::Flush();
  EXPECT_EQ(Read("PlayerPrefs.txt"), "");
  PrefsFormatter::DeleteKey("empty");
  PlayerSlot::Flush();
  EXPECT_NE(Read("PlayerPrefs.txt"), "");
}

TEST_F(PreferencesTest, TheTableSkipsInvalidEntries) {
  Write("PlayerPrefs.txt", "One : 1 : I ; Half : 0,5 : F ; Bad : x : I ; Odd : 1 : Z ; Two : 2 : I ; Cut : 1");
  StartPlayerSlot();
  EXPECT_TRUE(PrefsFormatter::Initialized());
  EXPECT_EQ(PrefsFormatter::GetInt("One") + PrefsFormatter::GetInt("Two"), 3);
  EXPECT_EQ(PrefsFormatter::GetFloat("Half"), 0.5f);
  for (auto* key : {"Bad", "Odd", "Cut"}) EXPECT_FALSE(PrefsFormatter::HasKey(key)) << key;
  EXPECT_EQ(Log::Lines.size(), 3u);
}

}  // namespace Kas
