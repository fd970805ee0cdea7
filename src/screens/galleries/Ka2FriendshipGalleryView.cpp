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

void Ka2FriendshipGalleryView::Reset() {
  currentMode_ = Mode::None;
  BaseGameView::Reset();
}

void Ka2FriendshipGalleryView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool isWanted = frame.Ka2FriendshipGallery.Active;
  if (isWanted && !gameViewState_.Active) {
    currentMode_ = Mode::PreEnter;
    profLevel_ = frame.Ka2Savedata.Ka2AdventureData.ProfLevel;
  }
  gameViewState_.Active = isWanted;
  bool isNear = frame.Ka2Progress.Mode == GameKa2::Ka2Progress::Mode::EprogressSceneFriendshipGallery;
  if (!isWanted && isNear && thumbnailSprites_.empty()) Run(LoadStandPictures());
}

void Ka2FriendshipGalleryView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  switch (mode) {
    case Mode::PreEnter:
      playMode_ = PlayMode::Wait;
      selectId_ = -1;
      ShowGallery(true);
      Menu->CreateItemObjects(CreateMenuItems(frame));
      OfferExit();
      currentMode_ = Mode::Enter;
      break;
    case Mode::Enter:
      Menu->PlayOpen();
      currentMode_ = Mode::Select;
      break;
    case Mode::Select:
      OfferExit();
      Menu->RedrawItems(CreateMenuItems(frame));
      break;
    case Mode::Play:
      PlayChosen();
      break;
    case Mode::Exit:
      AppUtil::PlayMenuBackSe();
      Menu->PlayClose();
      Thumbnail->OverrideSprite = None;
      thumbnailSprites_.clear();
      break;
    default:
      break;
  }
}

void Ka2FriendshipGalleryView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::Select && selectId_ != Menu->SelectId) ShowPerson();
  auto playMode = PlayMode(frame.Ka2FriendshipGallery.Mode);
  if (mode == Mode::Play && std::exchange(playMode_, playMode) != playMode) FollowPlay(playMode);
  if (mode == Mode::Exit && !Menu->PlayOpenComplated) {
    WriteMessage(GameKa2::Ka2UpdateFriendshipGalleryRequest{.Exit = true});
    currentMode_ = Mode::None;
  }
}

void Ka2FriendshipGalleryView::OfferExit() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { currentMode_ = Mode::Exit; };
}

std::vector<MenuItemData> Ka2FriendshipGalleryView::CreateMenuItems(const Game::UpdateFrame& frame) {
  auto& levels = frame.Ka2Savedata.Ka2AdventureData.ProfLevel;
  std::vector<MenuItemData> items;
  playableList_.clear();
  for (int slot = 1; slot < int(profLevel_.size()); ++slot) {
    auto* person = G::FindShinmitsuGalleryById(slot, false);
    if (!person) break;
    auto name = G::FindCharacterNameById(person->CharacterId);
    for (int level = firstLevel; level < firstLevel + rowsPerPerson; ++level) {
      int id = int(items.size());
      bool isOpen = level <= AppUtil::GetWord(levels, slot);
      bool isSeen = AppUtil::GetWord(frame.Ka2ScriptData.FriendshipGalleryFlag, id) != 0;
      playableList_.push_back(isOpen);
      items.push_back({.Id = id,
                       .IsNew = isOpen && !isSeen,
                       .Purchased = isOpen,
                       .Name = Marker::T("{0} 親密レベル{1}").Format({name, level}).Text()});
    }
  }
  return items;
}

// ---- the person beside the list

int Ka2FriendshipGalleryView::GetSelectCharaId() const {
  auto* person = G::FindShinmitsuGalleryById(selectId_ / rowsPerPerson + 1, false);
  return person ? person->CharacterId : 0;
}

void Ka2FriendshipGalleryView::ShowPerson() {
  selectId_ = Menu->SelectId;
  int characterId = GetSelectCharaId();
  auto* place = G::FindShinmitsuGalleryById(characterId, false);
  Thumbnail->OverrideSprite = place ? GetStandPicture(characterId) : None;
  if (!Thumbnail->OverrideSprite) return;
  auto size = Thumbnail->OverrideSprite->GetSize();
  auto& rect = Thumbnail->GetRect();
  rect.SetFullSize(size);
  rect.Position = {float(place->ImageX), defaultThumbnailPosY_ - size.Y / 1.5f + float(place->ImageY)};
}

/// Read once; a missing file counts as read.
Asset<Sprite> Ka2FriendshipGalleryView::GetStandPicture(int characterId) {
  auto [picture, isNew] = thumbnailSprites_.try_emplace(characterId);
  if (isNew)
    picture->second =
        LoadPicture(fmt::format("static/ka2/all/character_gallery_image/stand_{:02}_00s.png", characterId));
  return picture->second;
}

/// One a frame, before the gallery opens.
Task Ka2FriendshipGalleryView::LoadStandPictures() {
  for (size_t i = 0; i < G::ShinmitsuGalleries.size(); ++i) {
    GetStandPicture(G::ShinmitsuGalleries[i].CharacterId);
    co_await NextFrame();
  }
}

// ---- an evening that the core plays

void Ka2FriendshipGalleryView::OnClick() {
  if (mode_ != Mode::Select) return;
  if (selectId_ < 0 || size_t(selectId_) >= playableList_.size() || !playableList_[size_t(selectId_)])
    return AppUtil::PlayNgSe();
  AppUtil::PlayMenuOpenSe();
  currentMode_ = Mode::Play;
}

void Ka2FriendshipGalleryView::PlayChosen() {
  int characterId = GetSelectCharaId();
  auto* person = G::FindShinmitsuGalleryById(characterId, true);
  WriteMessage(GameKa2::Ka2FriendshipGalleryRequest{.Id = selectId_});
  WriteMessage(Game::PlayScriptRequest{
      .Episode = 8, .Progress = characterId, .Move = AppUtil::GetWord(person->ScriptIds, selectId_ % rowsPerPerson)});
}

void Ka2FriendshipGalleryView::FollowPlay(PlayMode mode) {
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
