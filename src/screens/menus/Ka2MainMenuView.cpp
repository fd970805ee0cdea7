#include "screens/menus/Ka2MainMenuView.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "save/OptionManager.h"
#include "ui/DownloadDialog.h"
#include "ui/widgets/StaysChosen.h"

namespace Kas {

REGISTER(SeqMenu);
REGISTER(SeqImage);
REGISTER(Ka2MainMenuView);

using enum Game::KaCtrl;
using MenuMode = enum GameKa2::Ka2HsMainMenu::Mode;
using enum MenuMode;
using PackageType = PackDownloadHelper::PackageType;

static void SendOptions() {
  if (OptionManager::HasInstance()) OptionManager::Instance->SendValue();
}

// ---- the core's modes

Ka2MainMenuView::Mode Ka2MainMenuView::GetMode(const Game::UpdateFrame& frame) {
  return GameSetting::TouchEnabled ? frame.Ka2HsMainMenu.Mode : EMainMenuStateInit;
}

/// In FrameOut, the menu stays active until its closing animation has ended.
void Ka2MainMenuView::BeforeProcess(const Game::UpdateFrame&) {
  auto& isActive = gameViewState_.Active;
  if (mode_ != EMainMenuStateFrameOut) {
    isActive = mode_ != EMainMenuStateInit;
    isFirstClosingFrame_ = true;
  } else if (!std::exchange(isFirstClosingFrame_, false)) {
    isActive = isActive && !SeqMenu->Animator->HasStateEnded();
    if (!isActive) TitleMenu->DeselectAll();
  }
}

static bool IsOneOf(MenuMode mode, std::initializer_list<MenuMode> modes) {
  return std::find(modes.begin(), modes.end(), mode) != modes.end();
}

static bool IsPage(MenuMode mode) {
  return IsOneOf(mode, {EMainMenuStateMainSelect, EMainMenuStateChapterSelect, EMainMenuStateSpecial,
                        EMainMenuStateChapterPlateSelect});
}
/// The difficulty window has no back button of its own, so the menu shows one.
static bool AsksForDifficulty(MenuMode mode) {
  return IsOneOf(mode, {EMainMenuStateNewGameWindowDifficultSelect, EMainMenuStateChapterWindowDifficultSelect});
}
/// The Hearing's result sheet, the prize machine and the vending machine are drawn by the core.
static bool IsDrawnByCore(MenuMode mode) {
  return IsOneOf(mode, {EMainMenuStateResultCheck, EMainMenuStateLotterbox, EMainMenuStateVendingMachineWait,
                        EMainMenuStateVendingMachine});
}

bool Ka2MainMenuView::AreContentsShown() const { return gameViewState_.Active && !IsDrawnByCore(mode_); }

/// Returns the page with which the menu opens. It depends on where the player comes from.
static MenuPages::Page GetFirstPage(const GameKa2::Ka2Progress& progress) {
  using Scene = enum GameKa2::Ka2Progress::Mode;
  using enum Scene;
  switch (progress.OldMode) {
    case EprogressSceneTitle:
    case EprogressSceneMainMenu:
    case EprogressSceneSurvivalTitle:
    case EprogressSceneNovelTitle:
    case EprogressSceneLapetteMode:
    case EprogressSceneNone:
      return MenuPages::Main;
    default:
      return MenuPages::Special;
  }
}

void Ka2MainMenuView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  Group->Interactable = IsPage(mode);
  IsPage(mode) || AsksForDifficulty(mode) ? ShowBackButton() : HideBackButton();
  if (!IsOneOf(mode, {EMainMenuStateChapterSelectInWait, EMainMenuStateChapterSelect})) nextChapter_ = None;
  switch (mode) {
    case EMainMenuStateInit:
      SendOptions();
      return ShowPage(MenuPages::Main, frame);
    case EMainMenuStateMainSelectInWait:
      return ShowPage(MenuPages::Main, frame);
    case EMainMenuStateFrameIn:
      return ShowPage(GetFirstPage(frame.Ka2Progress), frame);
    case EMainMenuStateChapterSelectInWait:
      return ShowPage(MenuPages::Chapters, frame);
    case EMainMenuStateSpecialSelectInWait:
      return ShowPage(MenuPages::Special, frame);
    case EMainMenuStateMainSelect:
      SendOptions();
      noSelectSe_ |= oldMode_ != EMainMenuStateReturnTitleCheck;
      return OpenPage(MenuPages::Main, frame);
    case EMainMenuStateChapterSelect:
      noSelectSe_ |= frame.Ka2HsMainMenu.ChapterSelectCursor == 0;
      OpenPage(MenuPages::Chapters, frame);
      if (auto next = std::exchange(nextChapter_, None)) OnSelectButtonClick(next);
      return;
    case EMainMenuStateSpecial:
      noSelectSe_ = true;
      return OpenPage(MenuPages::Special, frame);
    case EMainMenuStateMainSelectToChapterSelect:
    case EMainMenuStateConitnueWindowMsg:
      return SendOptions();
    case EMainMenuStateChapterPlateSelect: {
      int chapter = frame.Ka2HsMainMenu.ChapterSelectCursor;
      bool isKnown = chapter >= 0 && chapter < 8;
      part_ = 0;
      GoButton->SetActive(false);
      TitleMenu->SetNavigates(false);
      ChapterPlateSelect->Activate(chapter, isKnown ? frame.Ka2SystemData.Game.ChapterSelectFlag >> chapter * 3 : 0);
      return;
    }
    case EMainMenuStateResultCheckWait:
      return PlayFlashes("fl_out");
    default:
      return;
  }
}

void Ka2MainMenuView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  oldMode_ = mode;
  if (IsDrawnByCore(mode)) PlayFlashes("fl_in");
  if (mode != EMainMenuStateChapterPlateSelect) return;
  ChapterPlateSelect->DeActivate();
  TitleMenu->SetNavigates(true);
  GoButton->SetActive(true);
}

void Ka2MainMenuView::PlayFlashes(const std::string& label) {
  SeqMenu->UpdateState(label);
  SeqImage->UpdateState(label);
}

// ---- pages

void Ka2MainMenuView::ShowPage(MenuPages::Page page, const Game::UpdateFrame& frame) {
  TitleMenu->Show(page, frame);
  MenuImage->Show(page, frame);
}

void Ka2MainMenuView::OpenPage(MenuPages::Page page, const Game::UpdateFrame& frame) {
  TitleMenu->Show(page, frame);  // more entries may be unlocked than before
  Choose(TitleMenu->Find(MenuPages::GetCursor(page, frame)));
  // All pages share their rows, so the focus is still where the last page left it.
  if (currentSelect_) EventSystem::MoveFocus(currentSelect_->GetObject());
}

/// Marks the entry at once. The core's cursor follows later.
void Ka2MainMenuView::Choose(const Ref<MainMenuButton>& button) {
  for (auto& entry : {currentSelect_, button})
    if (entry) entry->GetObject().Get<StaysChosen>()->Mark->SetActive(entry == button);
  currentSelect_ = button;
}

void Ka2MainMenuView::Process(Mode mode, const Game::UpdateFrame& frame) {
  using namespace MenuPages;
  Request request;
  if (mode == EMainMenuStateMainSelect) request.SelectMainMenu = TakeSelection(Main, frame);
  if (mode == EMainMenuStateChapterSelect) request.SelectChapter = TakeSelection(Chapters, frame);
  if (mode == EMainMenuStateSpecial) request.SelectSpecialMenu = TakeSelection(Special, frame);
  if (mode == EMainMenuStateChapterPlateSelect) request.SelectChapterPlate = select_;
  if (!IsOneOf(mode, {EMainMenuStateFrameInInit, EMainMenuStateFrameBarInWait, EMainMenuStateResultCheckWait,
                      EMainMenuStateResultCheck})) {
    SeqMenu->UpdateState(frame);
    SeqImage->UpdateState(frame);
  }
  request.NoSelectSe = std::exchange(noSelectSe_, false);
  modeOpenflg_ = frame.Ka2SystemData.Game.ModeOpenflg;
  GoButton->Get<CanvasGroup>()->Alpha = SeqImage->GetObject().Get<CanvasGroup>()->Alpha;  // both fade together
  WriteMessage(request);
  select_ = 0;
  bool isSelecting = request.SelectMainMenu || request.SelectChapter || request.SelectSpecialMenu;
  if (std::exchange(pushedGo_, false) && !isSelecting) CoreFrame::PushKeyControl(CtrlMenuEnter);
}

/// Marks the entry at the core's cursor. Returns the entry that the player has chosen since the last request, to which
/// the core then moves its cursor, or 0.
int Ka2MainMenuView::TakeSelection(MenuPages::Page page, const Game::UpdateFrame& frame) {
  const int automatic[] = {AutoSelectMain, AutoSelectChapter, AutoSelectSpecial};
  int cursor = MenuPages::GetCursor(page, frame), chosen = automatic[page];
  TitleMenu->UpdateSelect(cursor);
  MenuImage->Show(page, frame);
  if (chosen <= 0) return select_;
  CoreFrame::PushKeyControl(CtrlMenuEnter);
  return page == MenuPages::Special && chosen == cursor + 1 ? select_ : chosen;
}

// ---- what the template calls

/// Pressing the focused entry with keys or pad enters it at once, even if the core's cursor hasn't reached it yet.
/// While the parts of a chapter are shown, a touch on another chapter closes them first.
void Ka2MainMenuView::OnSelectButtonClick(const Ref<MainMenuButton>& button) {
  if (mode_ == EMainMenuStateChapterPlateSelect) {
    if (button != currentSelect_ && !std::exchange(nextChapter_, button)) CoreFrame::PushKeyControl(CtrlMenuBack);
    return;
  }
  if (EventSystem::IsNavigating() && currentSelect_ == button) return OnGoButtonClick();
  Choose(button);
  select_ = Util::GetId(*button);
  noSelectSe_ |= EventSystem::IsNavigating();  // moving by keys has already played a sound
}

/// Some cores only mark the part that was pressed, as they do with entries. Pressing it again then enters it.
void Ka2MainMenuView::OnDialogButtonClick(Object& button) {
  select_ = Util::GetId(button);
  pushedGo_ = std::exchange(part_, select_) == select_;
}

/// Opens the selected entry. Some entries need a download first.
void Ka2MainMenuView::OnGoButtonClick() {
  struct Package {
    int Entry, Flag;  // -1: always open
    PackageType Type;
  };
  const Package packages[] = {{2, -1, PackDownloadHelper::AdditionalPackageTypeFromLang(GameSetting::Lang)},
                              {7, 10, PackageType::ChracterGallery},
                              {8, 11, PackageType::ChracterGallery},
                              {9, 12, PackageType::UltimateGallery}};
  int entry = mode_ == EMainMenuStateSpecial && currentSelect_ ? Util::GetId(*currentSelect_) : 0;
  auto package =
      std::find_if(std::begin(packages), std::end(packages), [&](auto& each) { return each.Entry == entry; });
  if (package == std::end(packages)) pushedGo_ = true;
  else if (package->Flag < 0 || modeOpenflg_ >> package->Flag & 1) Download(package->Type);
  else AppUtil::PlayNgSe();
}

void Ka2MainMenuView::Download(PackageType package) {
  DownloadDialog::OpenIfNotDownloaded({.PackageType = package}).Done([self = Ref(*this)](bool isInstalled) {
    if (isInstalled && self && self->mode_ == EMainMenuStateSpecial) CoreFrame::PushKeyControl(CtrlMenuEnter);
  });
}

}  // namespace Kas
