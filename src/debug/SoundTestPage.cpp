#include "debug/SoundTestPage.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "engine/Text.h"
#include "engine/assets/UnionFileSystem.h"
#include "media/AudioManager.h"
#include "media/MediaNames.h"

namespace Kas {

REGISTER(SoundTestPage);

using SoundKind = AudioManager::FileType;

void SoundTestPage::Add(const std::string& name, const std::string& code) {
  auto isSame = [&](auto& sound) { return sound.Name == name; };
  if (std::none_of(audioList_.begin(), audioList_.end(), isSame)) audioList_.push_back({name, code});
}

/// The names of all bundles below a folder of the current title.
static std::vector<std::string> FindBundles(const std::string& folder) {
  std::vector<std::string> names;
  auto prefix = ResourceCache::PlatformDir() + "/" + AppUtil::GetTitleDir() + folder;
  for (auto& path : RogueFileSystem::Instance->GetFiles()) {
    auto slash = path.rfind('/'), end = path.find(".ab", slash);
    if (path.starts_with(prefix) && end != path.npos) names.push_back(path.substr(slash + 1, end - slash - 1));
  }
  return names;
}

void SoundTestPage::AddFiles(const std::string& folder, char separator, int kind) {
  for (auto& name : FindBundles(folder))
    Add(name, fmt::format("{}:0:{}:{}", name.substr(name.rfind(separator) + 1), kind, name));
}

/// Lists all sounds. Banks of effects have to be loaded for this, since only they know their sounds.
Task SoundTestPage::OnLoadPage(Option) {
  BgmStop();
  audioList_.clear();
  AddFiles("/data/jp/voice", '.', int(SoundKind::Voice));
  AddFiles("/all/bgm", '_', int(SoundKind::Bgm));
  static const std::regex bankNumber("se([0-9]*)_([0-9]*)");
  auto banks = FindBundles("/all/se");
  for (int ownBank : {0, 1}) {  // the program's own banks
    auto path = MediaNames::GetSounds(AppUtil::GetTitleDir(), ownBank, 0);
    banks.push_back(path.substr(path.rfind('/') + 1));
  }
  for (auto& bank : banks) {
    std::smatch match;
    auto number = std::regex_search(bank, match, bankNumber) ? match[1].str() : "";
    ResourceCache::LoadBundle(AppUtil::GetTitleDir() + "/all/se/" + bank)
        .Done([self = Ref<SoundTestPage>(*this), number](const ResourceCache::Entry& bundle) {
          if (!self) return;
          int index = 0;
          for (auto& asset : bundle->LoadAllAssets()) {
            auto name = asset ? asset.GetName() : "";
            if (asset) self->Add(name, fmt::format("{}:{}:{}:{}", number, index, int(SoundKind::Se), name));
            ++index;
          }
        });
    co_await NextFrame();
  }
}

void SoundTestPage::ShowMatches(const std::string& text) {
  PlayButton->ReleaseAll();
  for (auto& sound : audioList_) {
    if (sound.Name.find(text) == text.npos) continue;
    auto& row = PlayButton->Create();
    row.Name = sound.PlayCode;
    row.GetDescendant("Text").Get<Label>()->Text = sound.Name;
  }
}

void SoundTestPage::Search() {
  std::string text(Trim(SearchText->Text));
  ShowMatches(text);
  if (text.empty() || std::find(searches_.begin(), searches_.end(), text) != searches_.end()) return;
  searches_.push_back(text);
  auto& button = HistoryButton->Create();
  button.Name = text;
  button.GetDescendant("Text").Get<Label>()->Text = text;
  button.SetSiblingIndex(0);
}

void SoundTestPage::ReSearch(Object& button) { ShowMatches(button.Name); }

void SoundTestPage::BgmStop() { AudioManager::Instance->PauseBgm(true); }

void SoundTestPage::PlaySound(Object& button) {
  auto parts = Split(button.Name, ':');
  int clip = std::stoi(std::string(parts.at(0))), index = std::stoi(std::string(parts.at(1)));
  auto kind = SoundKind(std::stoi(std::string(parts.at(2))));
  if (kind == SoundKind::Bgm) AudioManager::Instance->PauseBgm(false);
  AudioManager::Instance->Play(kind, AudioManager::Mode::ModeExecPlay, 0, clip, index);
}

}  // namespace Kas
