#include "ui/AppBrowser.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "media/VideoManager.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"
#include "ui/ScreenLocker.h"

namespace Kas {

REGISTER(AppBrowser);

// ---- The layers

static Mergeable<bool> ForceOn(bool shouldShow) { return {shouldShow, true}; }

const BackAction& AppBrowser::DefaultBackAction() {
  static const BackAction action = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack); };
  return action;
}

void AppBrowser::ShowBackButton(BackAction action) {
  topLevel_.ShowBackButton = action ? std::move(action) : DefaultBackAction();
}

void AppBrowser::ShowCurtain(bool shouldShow) {
  native_.ShowCurtain = ForceOn(shouldShow);
  Redraw();
}

/// Returns the curtain for a mode. Where the picture nearly fills the screen, all modes use the plain one.
Ref<CanvasGroup> AppBrowser::ChooseCurtain(Ref<CanvasGroup> current, const Ref<CanvasGroup>& modeCurtain) const {
  auto& curtain = AppUtil::IsCloseInValue16vs9() ? RectCurtain : modeCurtain;
  if (current && current != curtain) current->Alpha = 0;  // the window's shape has changed
  curtain->GetObject().SetActive(true);
  return curtain;
}

void AppBrowser::ShowSurvivalCurtain(bool shouldShow) {
  native_.ShowSurvivalCurtain = ForceOn(shouldShow);
  if (HasInstance()) {
    auto& browser = *Instance;
    auto& curtain = GameSetting::IsKa1 ? browser.RectSurvivalCurtain : browser.RectKa2SurvivalCurtain;
    browser.survivalCurtain_ = browser.ChooseCurtain(browser.survivalCurtain_, curtain);
  }
  Redraw();
}

void AppBrowser::ShowLapetteCurtain(bool shouldShow) {
  native_.ShowLapetteCurtain = ForceOn(shouldShow);
  if (HasInstance())
    Instance->lapetteCurtain_ = Instance->ChooseCurtain(Instance->lapetteCurtain_, Instance->RectLapetteCurtain);
  Redraw();
}

static void GoBack() { Browser::Back(); }

void AppBrowser::BeforeChange(const PageOption& shown) {
  bool hasPrevious = Browser::Instance->GetHistory().size() > 1;
  page_.ShowBackButton = {shown.ShowBackButton && hasPrevious, GoBack};
  page_.ShowMenuButton = page_.ShowBacklogButton = {hasPrevious, false};
  Redraw();
}
void AppBrowser::AfterLoadPage(const PageOption& shown) {
  page_.ShowCurtain = ForceOn(shown.ShowCurtain);
  Redraw();
}
/// A page with a background keeps taps from the screens behind it.
void AppBrowser::AfterActivate(const PageOption& shown) {
  BackgroundImage->Color = shown.BackgroundColor;
  BackgroundImage->IsTarget = shown.BackgroundColor.A > 0;
}

std::vector<AppBrowser::StateListItem> AppBrowser::GetStateList() {
  std::vector<StateListItem> list{{"Native", native_}};
  for (auto& entry : GameViews::GetAll())
    if (entry.View && entry.View->GetState().Active)
      list.push_back({entry.Name, entry.View->GetState().AppBrowserState});
  list.insert(list.end(), {{"Page", page_}, {"Modal", modal_}, {"TopLevel", topLevel_}});
  return list;
}

// ---- The merged layers

void AppBrowser::Redraw() {
  modal_.ShowBackButton = {ScreenLocker::HasModal(), nullptr};
  if (ScreenLocker::IsShowBackButton()) modal_.ShowBackButton = [] { ScreenLocker::Unmodal(); };

  auto state = AppBrowserState::GetDefault();
  state.Merge(native_);
  for (auto& entry : GameViews::GetAll())
    if (entry.View && entry.View->GetState().Active) state.Merge(entry.View->GetState().AppBrowserState);
  for (auto* layer : {&page_, &modal_, &topLevel_}) state.Merge(*layer);
  stat_ = std::move(state);
  if (HasInstance()) Instance->Show();
}

void AppBrowser::Show() {
  // Without a movie, the core draws its own curtain. One object may serve as several curtains: then the last alpha set
  // here counts.
  bool hasMovie = IsCurtain() && VideoManager::IsPlaying() && !VideoManager::FillsScreen();
  RectCurtain->Alpha = hasMovie;
  if (RectCurtainOfMovie) RectCurtainOfMovie->SetActive(hasMovie);
  if (lapetteCurtain_) lapetteCurtain_->Alpha = stat_.ShowLapetteCurtain.Value;
  if (survivalCurtain_) survivalCurtain_->Alpha = stat_.ShowSurvivalCurtain.Value;
  back_.ShouldShow = IsBackButton();
  bool isTouchMode = GameSetting::TouchEnabled;  // otherwise the core itself shows what the pad's buttons do
  auto isHidden = GameSetting::IsKa1 ? Ka1State::IsWindowHidden : Ka2State::IsWindowHidden;
  auto& frame = CoreFrame::LastUpdateFrame;
  bool isBare = frame && isHidden(*frame);  // the player has hidden everything but the picture
  bool showsMenuButton = isTouchMode && !isBare && stat_.ShowMenuButton.Value;
  menu_.ShouldShow = showsMenuButton && !stat_.HangsMenuButton.Value;
  hangingMenu_.ShouldShow = showsMenuButton && stat_.HangsMenuButton.Value;
  backlog_.ShouldShow = isTouchMode && !isBare && stat_.ShowBacklogButton.Value;
  pageHints_.ShouldShow = !isTouchMode && page_.ShowBackButton.Overrided && !ScreenLocker::HasModal();
  for (auto& button : {MenuButton, HangingMenuButton})
    button->GetInChildren<Button>()->Interactable = stat_.MenuButtonEnabled.Value;
  BacklogButton->GetInChildren<Button>()->Interactable = stat_.BacklogButtonEnabled.Value;
  auto isBookOpen = GameSetting::IsKa1 ? Ka1State::IsPocketbookOpen : Ka2State::IsHandbookOpen;
  Tabs->SortingOrder = frame && isBookOpen(*frame) ? -1 : 0;
  bool startOpensMenu = stat_.StartOpensMenu.Value;
  HangingMenuSign->ForPad = startOpensMenu ? "start" : "left";
  HangingMenuSign->ForKeys = startOpensMenu ? "key-f" : "key-a";
}

void AppBrowser::Update() {
  back_.Fade(*BackButton, stat_.BackButtonAlpha.Value);
  menu_.Fade(*MenuButton, 1, SinkDepth);
  hangingMenu_.Fade(*HangingMenuButton, 1);
  backlog_.Fade(*BacklogButton, 1, SinkDepth);
  if (PageHints) pageHints_.Fade(*PageHints, 1);
}

void AppBrowser::FadingButton::Fade(Object& button, float maxAlpha, float sinkDepth) {
  if (!ControlAlpha(ShouldShow, Shown, maxAlpha)) return;
  auto& y = button.Get<Rect>()->Position.Y;
  if (!OriginalY) OriginalY = y;
  y = *OriginalY - sinkDepth * (1 - Shown.Alpha);
  button.Get<CanvasGroup>()->Alpha = Shown.Alpha;
  button.SetActive(Shown.Alpha > 0);
}

bool AppBrowser::ControlAlpha(bool shouldShow, FadingAlpha& fade, float maxAlpha) {
  float& alpha = fade.Alpha;
  float old = alpha;
  float startAlpha = shouldShow ? 0 : maxAlpha;
  if (alpha == startAlpha && shouldShow != fade.ShouldShow) fade.ChangedAt = Time::Game;
  fade.ShouldShow = shouldShow;
  if (Time::Game - fade.ChangedAt <= ButtonAlphaControlDelay) return false;
  float step = maxAlpha * float(Time::Step) * ButtonAlphaControlSpeed;
  alpha = shouldShow ? std::min(alpha + step, std::min(maxAlpha, 1.f)) : std::max(alpha - step, 0.f);
  return alpha != old;
}

// ---- The buttons

void AppBrowser::OnBackButtonClick() {
  if (!stat_.ShowBackButton.Overrided) return GoBack();
  if (auto action = stat_.ShowBackButton.Value) action();
}
void AppBrowser::OnMenuButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlShowHandbook); }
void AppBrowser::OnBacklogButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlSelect); }

void AppBrowser::DebugHideAllUI() {
  for (auto& button : {BackButton, MenuButton, HangingMenuButton, BacklogButton}) button->Get<Rect>()->Scale = {0, 0};
}

// ---- Creation and destruction

void AppBrowser::Reset() { native_ = page_ = modal_ = topLevel_ = stat_ = {}; }

void AppBrowser::OnCreate() {
  MonoSingleton::OnCreate();
  if (Instance == Ref<AppBrowser>(*this)) Reset();
}
void AppBrowser::OnRemove() {
  if (Instance == Ref<AppBrowser>(*this)) Reset();
  MonoSingleton::OnRemove();
}

void AppBrowser::Start() {
  RectCurtain->GetObject().SetActive(true);
  EventSystem::BackButton = BackButton;
  Redraw();
}

}  // namespace Kas
