#include "screens/galleries/Ka2SoundGalleryView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "engine/async/Tween.h"

namespace Kas {

REGISTER(Ka2SoundGalleryView);

using enum Game::KaCtrl;

void Ka2SoundGalleryView::BeforeProcess(const Game::UpdateFrame&) {
  if (mode_ == Mode::EsoundGalleryStateInit) gameViewState_.Active = false;
  if (mode_ == Mode::EsoundGalleryStateFrameInInit) gameViewState_.Active = true;
  if (mode_ == Mode::EsoundGalleryStateFrameOut) gameViewState_.Active = Menu->PlayOpenComplated;
}

void Ka2SoundGalleryView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  auto items = Ka2GalleryMenu::CreateMenuItems(frame.Ka2SoundGallery.Items);
  switch (mode) {
    case Mode::EsoundGalleryStateInit:
      Menu->OnAnimationEndOfClose();  // the core may get here before the closing animation has ended
      break;
    case Mode::EsoundGalleryStateFrameInInit:
      ShowBackButton();
      Menu->CreateItemObjects(items);
      names_.clear();
      for (auto& item : items) names_.push_back(item.Name);
      currentSelectId_ = nowPlayBgm_ = -1;
      TitleText->GetObject().SetActive(false);
      break;
    case Mode::EsoundGalleryStateFrameIn:
      ShowPossibleActions(true, false);
      Menu->PlayOpen();
      break;
    case Mode::EsoundGalleryStateBgmSelect:
      Menu->RedrawItems(items);
      break;
    case Mode::EsoundGalleryStateFrameOut:
      SetButtonsEnabled(false);
      Menu->PlayClose();
      break;
    default:
      break;
  }
}

void Ka2SoundGalleryView::Process(Mode mode, const Game::UpdateFrame& frame) {
  auto& gallery = frame.Ka2SoundGallery;
  if (std::exchange(repeatType_, gallery.PlayType) != gallery.PlayType)
    for (size_t i = 0; i < RepeatImages.size(); ++i) RepeatImages[i]->SetActive(int(i) == repeatType_);
  if (mode != Mode::EsoundGalleryStateBgmSelect) return;

  if (Menu->PlayOpenComplated) SetButtonsEnabled(true);
  bool isChanged = std::exchange(currentSelectId_, Menu->SelectId) != Menu->SelectId;
  isChanged |= std::exchange(nowPlayBgmType_, gallery.NowPlayBgmType) != gallery.NowPlayBgmType;
  if (nowPlayBgm_ != gallery.NowPlayBgm) {
    ShowPlaying(gallery);
    isChanged = true;
  }
  if (isChanged) UpdatePlayAndStopButtons();
  WriteMessage(GameKa2::Ka2UpdateSoundGalleryRequest{.Select = Menu->SelectId + 1});
}

// ---- the piece that is playing

/// A row's id is also its index in the list.
void Ka2SoundGalleryView::ShowPlaying(const GameKa2::Ka2SoundGallery& gallery) {
  MarkPlaying(false);
  nowPlayBgm_ = gallery.NowPlayBgm;
  MarkPlaying(true);
  bool isPlaying = nowPlayBgm_ >= 0 && size_t(nowPlayBgm_) < names_.size();
  TitleText->GetObject().SetActive(isPlaying);
  if (!isPlaying) return;
  TitleText->Text = names_[size_t(nowPlayBgm_)];
  TitlePlayable->Play("Play");
  Menu->RedrawItems(Ka2GalleryMenu::CreateMenuItems(gallery.Items));
}

void Ka2SoundGalleryView::MarkPlaying(bool isMarked) {
  auto found = Menu->Items.find(nowPlayBgm_);
  if (found != Menu->Items.end() && found->second) found->second->Play->SetActive(isMarked);
}

/// A button without effect turns grey at once. The other one lights up a moment later, if it still has an effect.
void Ka2SoundGalleryView::UpdatePlayAndStopButtons() {
  ShowPossibleActions(canPlay_ && !IsChosenPlaying(), canStop_ && IsChosenPlaying());
  CallLater(*this, 0.1, [this] { ShowPossibleActions(!IsChosenPlaying(), IsChosenPlaying()); });
}

void Ka2SoundGalleryView::ShowPossibleActions(bool canPlay, bool canStop) {
  constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
  canPlay_ = canPlay;
  canStop_ = canStop;
  PlayImage->Tint = canPlay ? White : grey;
  StopImage->Tint = canStop ? White : grey;
}

void Ka2SoundGalleryView::SetButtonsEnabled(bool isEnabled) {
  for (auto& button : {PlayButton, StopButton, RepeatButton}) button->Interactable = isEnabled;
}

// ---- what the template calls

/// Both buttons send the same control: the core knows whether music is playing.
void Ka2SoundGalleryView::Press(bool isAllowed) {
  if (mode_ == Mode::EsoundGalleryStateBgmSelect && isAllowed) CoreFrame::PushKeyControl(CtrlMenuEnter);
  else AppUtil::PlayNgSe();
}

void Ka2SoundGalleryView::OnClickRepeat() {
  if (mode_ == Mode::EsoundGalleryStateBgmSelect) CoreFrame::PushKeyControl(CtrlMenuGalleryPlayMode);
}

}  // namespace Kas
