#include "screens/menus/SequenceView.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "save/OptionManager.h"
#include "ui/GameViews.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(SequenceView);

static SequenceView& Get() { return GameViews::Get<SequenceView>(); }

static const bool onMenu = Handlers::On<Game::SequenceMenuInfo>([](auto& info) { Get().SetMenu(info); });
static const bool onGallery = Handlers::On<Game::ExtraModeInitialState>([](auto& state) {
  auto gallery = Get().FindGallery(state.Target);
  if (!gallery || state.Target == Game::ExtraModeInitialState::Gallery::ArtWorks) return;  // its rows never change
  gallery->ClearList();
  for (auto& item : state.Items) {
    Log::Info("[Gallery Info] name:{}, id:{}, flag:{}", item.Name, item.Id, item.Flag);
    if (item.Id >= 0) gallery->AddListItem({.Id = item.Id, .Name = item.Name, .Flag = item.Flag});
  }
});
static const bool onGalleryItem = Handlers::On<Game::UpdateExtraModeItem>([](auto& update) {
  auto& item = update.Item;
  Log::Info("[Gallery Info] id:{}, flag:{}", item.Id, item.Flag);
  if (auto gallery = Get().FindGallery(update.Target))
    gallery->UpdateItem({.Id = item.Id, .Name = item.Name, .Flag = item.Flag});
});
static const bool onDifficulty =
    Handlers::On<Game::DiffChapterMenuDialogInfo>([](auto& info) { Get().OpenDifficultyMenu(info.Open); });
static const bool onLanguage =
    Handlers::On<Game::LanguageMenuDialogInfo>([](auto& info) { Get().OpenLanguageMenu(info.Open); });
static const bool onChapter = Handlers::On<Game::ChapterMenuDialogInfo>([](auto&) {});
static const bool onQuestion =
    Handlers::On<Game::SystemDialogInfo>([](auto& info) { Get().OpenSystemDialog(info.Message); });

// ---- the panels

std::vector<std::pair<SequenceView::Mode, Ref<SequencePanel>>> SequenceView::GetPanels() const {
  return {{Mode::MainMenu, MainMenu},       {Mode::ChapterSelect, ChapterMenu},     {Mode::Extra, ExtraMenu},
          {Mode::Option, OptionMenu},       {Mode::EventGallery, EventGallery},     {Mode::MovieGallery, MovieGallery},
          {Mode::BgmGallery, SoundGallery}, {Mode::ArtWorksGallery, ArtworkGallery}};
}

Ref<SequencePanel> SequenceView::FindPanel(int mode) const {
  for (auto& [panelMode, panel] : GetPanels())
    if (int(panelMode) == mode) return panel;
  return None;
}

/// A gallery has the same number as its sequence mode.
Ref<SequencePanel> SequenceView::FindGallery(Game::ExtraModeInitialState::Gallery gallery) const {
  return int(gallery) >= int(Mode::EventGallery) ? FindPanel(int(gallery)) : None;
}

Ref<SequenceQuestion> SequenceView::FindDialog() const {
  for (auto& dialog : {Ref<SequenceQuestion>(LanguageMenu), Ref<SequenceQuestion>(DifficultyMenu)})
    if (dialog->GetObject().IsActive()) return dialog;
  return None;
}

void SequenceView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  for (auto& [panelMode, panel] : GetPanels())
    if (panel && (int(panelMode) == mode || !panel->IsClosing())) panel->GetObject().SetActive(false);
  isChoosingDifficulty_ = DifficultyMenu->GetObject().IsActive();  // it stays open until the player answers it
  if (mode == int(Mode::MainMenu)) OptionManager::Instance->SendValue();
  auto panel = FindPanel(mode);
  if (!panel) return;
  panel->Init(frame);
  panel->Init(gameViewState_);
  panel->GetObject().SetActive(true);
}

void SequenceView::BeforeProcess(const Game::UpdateFrame& frame) {
  if (AutoContinue && mode_ == int(Mode::MainMenu)) WriteMessage(Game::SequenceViewRequest{.Enter = true});
  auto panel = FindPanel(mode_);
  auto dialog = FindDialog();
  gameViewState_.Active = panel || dialog;
  Panels->Interactable = !dialog;
  gameViewState_.AppBrowserState = {};  // the open panel or dialog sets it again in each frame
  if (panel && panel->GetObject().IsActiveInScene()) panel->UpdateView(frame);
  if (!dialog) return;
  gameViewState_.AppBrowserState.ShowBackButton = BackAction([this, dialog] {
    dialog->OnBackClick();
    MainMenu->UpdateConfirmButton();
  });
}

/// Some panels are still closing when the core has already left their mode.
bool SequenceView::AreContentsShown() const {
  auto panels = GetPanels();
  auto isShown = [](auto& entry) { return entry.second && entry.second->GetObject().IsActive(); };
  return FindDialog() || std::any_of(panels.begin(), panels.end(), isShown);
}

// ---- what the core sends

void SequenceView::SetMenu(const Game::SequenceMenuInfo& info) {
  for (auto& item : info.Items) {
    if (info.Target == Mode::MainMenu) MainMenu->SetItem(item);
    if (info.Target != Mode::ChapterSelect) continue;
    ChapterMenu->SetItem(item);
    ChapterMenu->SelectFirstListButton();
  }
}

void SequenceView::OpenDifficultyMenu(bool isAsked) {
  isChoosingDifficulty_ = true;
  Panels->Interactable = false;
  DifficultyMenu->Open(isAsked);
}

void SequenceView::OpenSystemDialog(const std::string& text) {
  if (AutoContinue) return;
  Popup::Option question{.Message = text, .TargetResource = "PopupNormal", .WaitSecond = 0.2f, .BackKeyEnabled = false};
  question.SingleButton = std::any_of(ShortageNotices.begin(), ShortageNotices.end(),
                                      [&](auto& notice) { return text.find(notice) != text.npos; });
  question.FirstFocusYesButton = question.SingleButton;  // "Yes" to the other questions may cost something
  if (question.SingleButton) question.YesButtonText = "OK";
  Popup::Open(question).Done([self = Ref(*this), isNotice = question.SingleButton](bool isYes) {
    if (!self) return;  // the core that asked is gone as well
    if (isNotice) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
    else self->AnswerSystemDialog(isYes);
  });
}

void SequenceView::AnswerSystemDialog(bool isYes) {
  CoreFrame::PushKeyControl(isYes ? Game::KaCtrl::CtrlMenuEnter : Game::KaCtrl::CtrlMenuBack);
  if (!isYes) MainMenu->UpdateConfirmButton();
  if (isYes && std::exchange(isChoosingDifficulty_, false)) ChapterMenu->PlayCloseAnimation();
}

}  // namespace Kas
