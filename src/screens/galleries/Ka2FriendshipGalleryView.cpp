#include "screens/galleries/Ka2FriendshipGalleryView.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "protocol/game/Adventure.h"
#include "screens/galleries/FullPicture.h"

namespace Kas {

REGISTER(Ka2FriendshipGalleryView);

using Mode = Ka2FriendshipMode;

static constexpr int rowsPerPerson = 5, firstLevel = 2;

void Ka2FriendshipGalleryView::Created() {
  BaseGameView::Created();
  defaultThumbnailPosY_ = Thumbnail->GetRect().Position.Y;
}

void Ka2FriendshipGalleryView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool isOpen = frame.Ka2FriendshipGallery.Active;
  if (isOpen && !gameViewState_.Active) {
    currentMode_ = Mode::PreEnter;
    profLevel_ = frame.Ka2Savedata.Ka2AdventureData.ProfLevel;
  }
  gameViewState_.Active = isOpen;
  bool isAboutToOpen = frame.Ka2Progress.Mode == GameKa2::Ka2Progress::Mode::EprogressSceneFriendshipGallery;
  if (!isOpen && isAboutToOpen && thumbnailSprites_.empty()) Run(LoadStandPictures());
}

void Ka2FriendshipGalleryView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Mode::PreEnter:
      playMode_ = PlayMode::Wait;
      selectId_ = -1;
      ShowGallery(true);
      Menu->CreateItemObjects(CreateMenuItems(frame));
      BindBackButton();
      currentMode_ = Mode::Enter;
      break;
    case Mode::Enter:
      Menu->PlayOpen();
      currentMode_ = Mode::Select;
      break;
    case Mode::Select:
      BindBackButton();
      Menu->RedrawItems(CreateMenuItems(frame));
      break;
    case Mode::Play:
      PlayChosen();
      break;
    case Mode::Exit:
      AppUtil::PlayMenuBackSe();
      Menu->PlayClose();
      ShowPicture(*Thumbnail, None);
      thumbnailSprites_.clear();
      break;
    default:
      break;
  }
}

void Ka2FriendshipGalleryView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::Select && selectId_ != Menu->SelectId) ShowPerson();
  auto playMode = PlayMode(frame.Ka2FriendshipGallery.Mode);
  if (mode == Mode::Play && std::exchange(playMode_, playMode) != playMode) ApplyPlayMode(playMode);
  if (mode == Mode::Play && playMode_ == PlayMode::Play && replayExit_.IsRequested(frame)) StopPlay();
  if (mode == Mode::Exit && !Menu->PlayOpenComplated) {
    WriteMessage(GameKa2::Ka2UpdateFriendshipGalleryRequest{.Exit = true});
    currentMode_ = Mode::None;
  }
}

void Ka2FriendshipGalleryView::BindBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { currentMode_ = Mode::Exit; };
}

/// A person's index in the core's list of friendships is also the id of their row in the table ShinmitsuGalleries.
std::vector<MenuItemData> Ka2FriendshipGalleryView::CreateMenuItems(const Game::UpdateFrame& frame) {
  std::vector<MenuItemData> items;
  evenings_.clear();
  for (int slot = 1; slot < int(profLevel_.size()); ++slot) {
    auto* person = G::FindShinmitsuGalleryById(slot, false);
    if (!person) continue;
    auto name = G::FindCharacterNameById(person->CharacterId, false);
    for (int number = 0; number < rowsPerPerson; ++number) {
      int id = (slot - 1) * rowsPerPerson + number, level = firstLevel + number;
      bool isOpen = level <= AppUtil::GetWord(frame.Ka2Savedata.Ka2AdventureData.ProfLevel, slot);
      bool isSeen = AppUtil::GetWord(frame.Ka2ScriptData.FriendshipGalleryFlag, id) != 0;
      evenings_[id] = {person, number, isOpen};
      items.push_back({.Id = id,
                       .IsNew = isOpen && !isSeen,
                       .Purchased = isOpen,
                       .Name = Marker::T("{0} 親密レベル{1}").Format({name, level}).Text()});
    }
  }
  return items;
}

const Ka2FriendshipGalleryView::Evening* Ka2FriendshipGalleryView::FindChosen() const {
  auto found = evenings_.find(selectId_);
  return found == evenings_.end() ? nullptr : &found->second;
}

// ---- the person next to the list

void Ka2FriendshipGalleryView::ShowPerson() {
  selectId_ = Menu->SelectId;
  auto* evening = FindChosen();
  auto picture = evening ? GetStandPicture(evening->Person->CharacterId) : None;
  ShowPicture(*Thumbnail, picture);
  if (!picture) return;
  auto size = picture->GetSize();
  auto& rect = Thumbnail->GetRect();
  rect.SetFullSize(size);
  rect.Position = {float(evening->Person->ImageX),
                   defaultThumbnailPosY_ - size.Y / 1.5f + float(evening->Person->ImageY)};
}

/// Reads each person's file only once, even if it is missing.
Asset<Sprite> Ka2FriendshipGalleryView::GetStandPicture(int characterId) {
  auto [picture, isNew] = thumbnailSprites_.try_emplace(characterId);
  if (isNew)
    picture->second =
        LoadPicture(fmt::format("static/ka2/all/character_gallery_image/stand_{:02}_00s.png", characterId));
  return picture->second;
}

/// Loads the pictures before the gallery opens, one in each frame.
Task Ka2FriendshipGalleryView::LoadStandPictures() {
  for (size_t i = 0; i < G::ShinmitsuGalleries.size(); ++i) {
    GetStandPicture(G::ShinmitsuGalleries[i].CharacterId);
    co_await NextFrame();
  }
}

// ---- an evening that the core plays

void Ka2FriendshipGalleryView::OnClick() {
  if (mode_ != Mode::Select || !Menu->PlayOpenComplated) return;
  auto* evening = FindChosen();
  if (!evening) return AppUtil::PlayNgSe();
  if (!evening->IsOpen) return ExplainLockedEvening(evening->Person->CharacterId);
  AppUtil::PlayMenuOpenSe();
  currentMode_ = Mode::Play;
}

void Ka2FriendshipGalleryView::PlayChosen() {
  auto* evening = FindChosen();
  if (!evening) return;
  WriteMessage(GameKa2::Ka2FriendshipGalleryRequest{.Id = selectId_});
  WriteMessage(Game::PlayScriptRequest{.Episode = 8,
                                       .Progress = evening->Person->CharacterId,
                                       .Move = AppUtil::GetWord(evening->Person->ScriptIds, evening->Number)});
}

void Ka2FriendshipGalleryView::ApplyPlayMode(PlayMode mode) {
  if (mode == PlayMode::Play) {
    ShowGallery(false);
    gameViewState_.AppBrowserState.ShowBackButton = [this] { StopPlay(); };
  } else if (mode == PlayMode::Wait) {
    ShowGallery(true);
    currentMode_ = Mode::Select;
  }
}

void Ka2FriendshipGalleryView::ShowGallery(bool isShown) {
  CanvasGroup->Alpha = isShown;
  CanvasGroup->BlocksPointers = CanvasGroup->Interactable = isShown;
}

void Ka2FriendshipGalleryView::StopPlay() {
  AppUtil::PlayMenuBackSe();
  WriteMessage(Game::PlayScriptRequest{.Episode = mode_ == Mode::Select ? -1 : -99});
}

}  // namespace Kas
