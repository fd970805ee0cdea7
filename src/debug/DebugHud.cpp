#include "debug/DebugHud.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "content/PkgResourceManager.h"
#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "debug/Overlay.h"
#include "game/GameManager.h"
#include "protocol/game/UpdateFrame.h"
#include "render/CameraManager.h"
#include "screens/story/TansakuView.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(DebugHud);

void DebugHud::Toggle() {
  static Overlay overlay("debug/DebugHud");
  overlay.Toggle();
}

/// Returns a label such as "Menu" or "Curtain": green if a layer shows this, red if it hides it, and nothing if it
/// leaves that to others.
template <class T>
static std::string FormatValue(const Mergeable<T>& value, const char* label) {
  if (!value.Overrided) return "";
  return fmt::format("<color={}>{}</color> ", value.Value ? "#5FE08A" : "#FF8A7A", label);
}

static std::string FormatLayers() {
  std::vector<std::string> lines;
  for (auto& [name, state] : AppBrowser::GetStateList())
    lines.push_back(name + " " + FormatValue(state.ShowBackButton, "Back") + FormatValue(state.ShowMenuButton, "Menu") +
                    FormatValue(state.ShowBacklogButton, "Backlog") + FormatValue(state.ShowCurtain, "Curtain"));
  return fmt::format("{}", fmt::join(lines, "\n"));
}

template <class Data>
static std::string FormatFiles(const Data& data) {
  constexpr int debugWord = 20;
  return fmt::format("{}:{}:{} {} {}", data.MainFilname0, data.MainFilname1, data.MainFilname2,
                     GameManager::Instance->GetNeverSleep() ? "True" : "False",
                     AppUtil::GetWord(data.WakData, debugWord));
}

void DebugHud::ShowFileNames() {
  auto& frame = CoreFrame::LastUpdateFrame;
  if (!GameManager::HasInstance() || !frame) return;
  if (!GameSetting::IsKa1) {
    FileNameText->Text = FormatFiles(frame->Ka2ScriptData);
    return;
  }
  auto view = GameViews::Find<TansakuView>();
  auto position = view ? view->Touch->CameraPad->CurrentPosition : Vector2();
  FileNameText->Text =
      fmt::format("{}\nx,y:{},{}", FormatFiles(frame->ScriptData), std::floor(position.X), std::floor(position.Y));
}

/// Shows a list. A long one is written smaller, so that its end is visible.
static void ShowList(Label& label, const std::vector<std::string>& lines) {
  constexpr float size = 18;
  label.Text = fmt::format("{}", fmt::join(lines, "\n"));
  label.Size = size;
  label.Size = size * std::min(label.GetRect().GetFullSize().Y / std::max(label.GetPreferredHeight(), 1.f), 1.f);
}

void DebugHud::Update() {
  if (auto& target = CameraManager::Instance->Camera3DOffscreen->GetRenderTexture())
    OffscreenImage->Texture = target->GetTexture();
  ViewListText->Text = FormatLayers();
  ShowFileNames();
  if (Time::Game < lastUpdatedAt_ + 1) return;
  lastUpdatedAt_ = Time::Game;
  ShowList(*AssetListText, ResourceCache::GetUsedList());
  ShowList(*PkgResourceListText, PkgResourceManager::Instance->GetAddressInfoList());
}

}  // namespace Kas
