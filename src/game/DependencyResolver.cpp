#include "game/DependencyResolver.h"

#include "content/AssetBundleResource.h"
#include "content/InitializeDownloadPanel.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/Configure.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "core/PrefsFormatter.h"
#include "core/PromiseEx.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Enum.h"
#include "engine/ui/Label.h"
#include "screens/story/MessageView.h"
#include "ui/AppBrowser.h"
#include "ui/GameViews.h"

namespace Kas {

using Master::LangType;

Master::LangType DependencyResolver::GetSystemLanguage() {
  auto language = Platform::Get().GetLanguage();
  if (language.starts_with("ja")) return LangType::Ja;
  return language.starts_with("zh") ? LangType::ZhTw : LangType::En;
}

static LangType GetTextLanguage() {
  auto stored = Preferences::GetText("GameSetting.Lang");
  if (stored.empty()) return DependencyResolver::GetSystemLanguage();
  try {
    return FastEnum<LangType>::Parse(stored);
  } catch (const std::exception& error) {
    Log::Error("GameSetting.Lang: {}", error.what());
    return DependencyResolver::GetSystemLanguage();
  }
}

void DependencyResolver::ResolveConfig() {
  Configure::Init();
  if (!GameSetting::CfsUrl.ends_with('/')) GameSetting::CfsUrl += '/';
  CamScaler::ResetAspect();

  GameSetting::Lang = GetTextLanguage();
  int voiceKind = Preferences::GetInt("VoiceKind", -1);
  if (voiceKind == -1) voiceKind = GameSetting::Lang == LangType::Ja ? 0 : 2;
  GameSetting::VoiceLang = voiceKind == 0 ? LangType::Ja : LangType::En;
  Label::SetTypeface(GameSetting::Lang == LangType::ZhTw ? "tc" : "jp");
}

// ---- the content's tag

Task DependencyResolver::ResolveConfigTask() {
  GameSetting::CfsTag = PrefsFormatter::GetString("CfsTag.2", GameSetting::CfsTag);
  if (!GameSetting::CfsTag.empty()) co_return;
  auto update = UpdateCfsFixedTag();
  co_await update;
}

Task DependencyResolver::UpdateCfsFixedTag() {
  bool hasList =
      Platform::Get().IsOnline() && !InitializeDownloadPanel::UseEmbededFile && !GameSetting::CommitId.empty();
  if (hasList && WebRequest::IsSafe(GameSetting::CfsUrl)) {
    auto response = PromiseEx::StartWWW(GameSetting::CfsUrl + "res/kas-cfs-fixed.txt");
    try {
      co_await AsWait(response);
      GameSetting::CfsTag = FindFixedTag(response.GetValue()->GetData(), GameSetting::CommitId);
    } catch (const std::exception& error) {
      Log::Error("Can't download kas-cfs-fixed.txt, err={}", error.what());
    }
  }
  if (GameSetting::CfsTag.empty()) GameSetting::CfsTag = "kas-master";
}

std::string DependencyResolver::FindFixedTag(std::string_view list, std::string_view commit) {
  std::string_view found;
  for (auto line : Split(Trim(list), '\n')) {
    auto words = Split(Trim(line), ' ');
    if (words.size() < 2) throw std::runtime_error(fmt::format("'{:.40}' is not a line like 'commit tag'", line));
    if (found.empty() && words[0] == commit) found = words[1];
  }
  return std::string(found);
}

// ---- the rest

static const bool isDependencySet =
    AssetBundleResource::GetAdditionalDependencyFunc.Set(DependencyResolver::GetAdditionalDependency);

std::vector<std::string> DependencyResolver::GetAdditionalDependency(const std::string& bundle) {
  if (GameSetting::Lang == LangType::Ja || bundle.find("/modelbg/") == bundle.npos) return {};
  auto file = bundle.substr(bundle.rfind('/') + 1);
  auto number = file.size() < 6 ? std::nullopt : ToNumber<int>(file.substr(3, 3));
  if (!number) return {};
  return {fmt::format("{}/data/{}/bgtexture/bg_{:03}", AppUtil::GetTitleDir(), AppUtil::LangToDir(GameSetting::Lang),
                      *number)};
}

void DependencyResolver::BackKeyHandler() {
  using enum Game::KaCtrl;
  if (AppBrowser::IsBackButton()) return AppBrowser::Instance->OnBackButtonClick();
  auto messageView = GameViews::Find<MessageView>();
  if (messageView && messageView->IsActive && Browser::IsInGame()) return;
  if (Browser::Instance->GetHistory().size() > 1) {
    Browser::Back();
    return;
  }
  for (auto control : {CtrlMenuBack, CtrlCross, CtrlLeaveArea, CtrlRun}) CoreFrame::PushKeyControl(control);
  if (GameSetting::IsKa1) CoreFrame::PushKeyControl(CtrlHideWindow);
}

}  // namespace Kas
