#include "screens/galleries/PeopleGallery.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/G.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/Marker.h"
#include "core/Sounds.h"
#include "engine/Text.h"
#include "engine/Unicode.h"
#include "engine/async/Finally.h"
#include "engine/ui/EventSystem.h"
#include "media/AudioManager.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/AnimatorEx.h"

namespace Kas {

REGISTER(CharacterGalleryItem);
REGISTER(CharacterGalleryThumbnail);
REGISTER(CharacterGalleryVoice);

// ---- a portrait

void CharacterGalleryItem::ShowNobody() {
  CantView = true;
  Show(0, EmptySprite, EmptySprite, "");
  GetObject().Get<Button>()->Interactable = false;
}

void CharacterGalleryItem::ShowSecret(int id) {
  CantView = true;
  Show(id, SecretSprite, SecretFocusSprite, Marker::T("？？？").Text());
}

void CharacterGalleryItem::Show(int id, const ResourceReference& portraits) {
  CantView = false;
  auto find = [&](const char* suffix) {
    return portraits.Get() ? portraits.Get()->LoadAsset<Sprite>(fmt::format("chara_{:02}{}", id, suffix)) : None;
  };
  Show(id, find(""), find("_on"), G::FindCharacterNameById(id, false));
}

void CharacterGalleryItem::Show(int id, const Asset<Sprite>& portrait, const Asset<Sprite>& chosen,
                                const std::string& name) {
  Id = id;
  CharacterName = name;
  Image->Sprite = portrait;
  FocusImage->Sprite = chosen;
  if (Name) Name->Text = name;
  SetSelected(false);
  GetObject().Get<Button>()->Interactable = true;
}

void CharacterGalleryItem::SetSelected(bool isSelected) {
  Focus->SetActive(isSelected);
  Image->GetObject().SetActive(!isSelected);
}

// ---- the core opens the gallery and closes it

void PeopleGallery::Created() {
  CommonGameView::Created();
  slots_ = Contents->GetAllInChildren<CharacterGalleryItem>();
}

void PeopleGallery::UpdateView(const Game::UpdateFrame& frame) {
  bool isOpen = IsOpenInCore(frame), wasOpen = std::exchange(gameViewState_.Active, isOpen);
  Contents->SetActive(isOpen);
  LogOwnMode(mode_);
  if (isOpen == wasOpen) return;
  if (isOpen) {
    FindPeople(frame);
    Run(Open());
  } else {
    ClosePerson();
    Animator->SetBool("Open", false);
    portraits_ = thumbnails_ = {};
    for (auto& slot : slots_) EventSystem::ReleaseFocus(slot->GetObject());  // next time, the first person is selected
    mode_ = Mode::None;
  }
}

/// A person can have several rows in the table. The chapter in the first one decides when the player has met them.
void PeopleGallery::FindPeople(const Game::UpdateFrame& frame) {
  people_.clear();
  for (auto& row : G::CharacterGalleries)
    if (std::none_of(people_.begin(), people_.end(), [&](auto& person) { return person.Id == row.CharacterId; }))
      people_.push_back({row.CharacterId, HasMet(frame, row.Chapter)});
}

/// Returns an empty entry if the bundle can't be loaded. The gallery then opens without these pictures.
static Promise<ResourceCache::Entry> LoadBundle(const char* name) {
  return ResourceCache::LoadBundle(AppUtil::GetTitleDir() + "/all/character_gallery_" + name)
      .Catch([](const std::exception&) { return ResourceCache::Entry(); });
}

Task PeopleGallery::Open() {
  mode_ = Mode::Open;
  ClosePerson();
  auto portraits = LoadBundle("top"), thumbnails = LoadBundle("thumbnail");
  co_await AsWait(portraits);
  co_await AsWait(thumbnails);
  if (mode_ != Mode::Open) co_return;  // the core has closed it again
  portraits_ = ResourceReference(portraits.GetValue());
  thumbnails_ = ResourceReference(thumbnails.GetValue());
  ShowPage(0);
  Select(slots_.front());
  Animator->SetBool("Open", true);
  auto opened = AnimatorEx::WaitEnd(Animator);
  co_await std::move(opened);
  if (mode_ != Mode::Open) co_return;
  mode_ = Mode::CharacterList;
  gameViewState_.AppBrowserState.ShowBackButton = [this] { GoBack(); };
  EventSystem::OfferFocus(people_.empty() ? CharactersAnim->GetObject() : slots_.front()->GetObject());
}

Task PeopleGallery::Exit() {
  mode_ = Mode::Exit;
  ScreenLocker::Lock();
  Finally unlock([] { ScreenLocker::Unlock(); });
  Animator->SetBool("Open", false);
  auto closed = AnimatorEx::WaitEnd(Animator);
  co_await std::move(closed);
  mode_ = Mode::None;
  SendExit();
}

void PeopleGallery::GoBack() {
  if (mode_ == Mode::None || !backPause_.TryTap()) return;
  if (mode_ == Mode::FullScreen) {
    AppUtil::PlayPagePrevSe();
    Picture->Close();
    mode_ = Mode::ImageList;
  } else if (mode_ == Mode::ImageList || mode_ == Mode::VoiceList) {
    AppUtil::PlayMenuBackSe();
    ClosePerson();
    mode_ = Mode::CharacterList;
    EventSystem::OfferFocus(current_->GetObject());
  } else if (mode_ == Mode::CharacterList) {
    AppUtil::PlayMenuBackSe();
    Run(Exit());
  }
}

// ---- pages of portraits

void PeopleGallery::ShowPage(int start) {
  int total = int(people_.size()), size = GetPageSize();
  pageStart_ = start;
  for (int i = 0; i < size; ++i) {
    auto& slot = *slots_[size_t(i)];
    if (start + i >= total) slot.ShowNobody();
    else if (auto& person = people_[size_t(start + i)]; person.IsKnown) slot.Show(person.Id, portraits_);
    else slot.ShowSecret(person.Id);
  }
  int pages = (total + size - 1) / size;
  Pager->SetActive(pages > 1);
  PageText->Text = fmt::format("{} / {}", (start + size - 1) / size + 1, pages);
}

int PeopleGallery::GetPreviousPageStart() const {
  int total = int(people_.size()), size = GetPageSize();
  if (pageStart_ > 0) return pageStart_ % size ? pageStart_ - pageStart_ % size : pageStart_ - size;
  return GetLastPageStart(total, size);
}

void PeopleGallery::TurnPage(bool isLeft) {
  if (scrolling_ || mode_ != Mode::CharacterList) return;
  AppUtil::PlayCursorSe();
  Run(Slide(isLeft));
}

Task PeopleGallery::Slide(bool isLeft) {
  scrolling_ = true;
  Finally end([this] { scrolling_ = false; });
  std::string direction = isLeft ? "Left" : "Right";
  CharactersAnim->SetTrigger("SlideOut" + direction);
  auto out = AnimatorEx::WaitEnd(CharactersAnim);
  co_await std::move(out);
  int next = pageStart_ + GetPageSize();
  if (isLeft) next = GetPreviousPageStart();
  else if (next >= int(people_.size())) next = 0;
  ShowPage(next);
  Select(current_->CantView ? FindViewable() : current_);
  CharactersAnim->SetTrigger("SlideIn" + direction);
  auto in = AnimatorEx::WaitEnd(CharactersAnim);
  co_await std::move(in);
}

/// Returns the first slot if nobody on the page is known.
Ref<CharacterGalleryItem> PeopleGallery::FindViewable() const {
  Ref<CharacterGalleryItem> found = slots_.front();
  for (auto& slot : slots_) {
    if (slot->CantView) continue;
    found = slot;
    if (!SelectsLastPerson()) break;
  }
  return found;
}

void PeopleGallery::Select(const Ref<CharacterGalleryItem>& slot) {
  if (current_) current_->SetSelected(false);
  current_ = slot;
  slot->SetSelected(true);
  DescText->Text = slot->CharacterName;
  if (!slot->CantView)
    AboutText->Text = G::ResolveMessage("T", fmt::format("PORTRAIT_{}", slot->Id), "", true).value_or("");
  else AboutText->Text = slot->Id ? Marker::T("物語のなかで、これから出会う人。").Text() : "";
}

void PeopleGallery::OnCharacterClick(const Ref<CharacterGalleryItem>& slot) {
  if (mode_ != Mode::CharacterList || scrolling_ || slot == current_) return;
  AppUtil::PlayCursorSe();
  Select(slot);
}

// ---- one person

void PeopleGallery::OnGoDetailClick() {
  if (mode_ != Mode::CharacterList || scrolling_ || !current_) return;
  if (current_->CantView) return AppUtil::PlayNgSe();
  AppUtil::PlayMenuOpenSe();
  ShowPerson(current_->Id);
  Animator->SetBool("GallerySwitchOn", true);
  mode_ = Mode::ImageList;
  EventSystem::MoveFocus(ImageTab->GetObject());  // in case the person has no pictures, or no voice clips
  if (thumbnail_) EventSystem::MoveFocus(thumbnail_->GetObject());
}

void PeopleGallery::ShowPerson(int id) {
  ThumbnailBase->ReleaseAll();
  VoiceBase->ReleaseAll();
  thumbnail_ = None;
  voice_ = None;
  DetailName->Text = current_->CharacterName;
  for (auto& row : G::CharacterGalleries) {
    if (row.CharacterId != id) continue;
    if (!row.ImageName.empty()) AddPicture(row.ImageName);
    else if (!row.VoiceName.empty()) AddVoice(row.VoiceName, row.VoiceMessageId);
  }
  ImageViewScroll->SetFraction({0, 1});
  VoiceScroll->SetFraction({0, 1});
  ImageTab->SetQuietly(true);
  Animator->SetBool("ModeVoice", false);
}

void PeopleGallery::AddPicture(const std::string& name) {
  auto thumbnail = ThumbnailBase->Create().Get<CharacterGalleryThumbnail>();
  thumbnail->ImageName = name;
  thumbnail->Image->Sprite = thumbnails_.Get() ? thumbnails_.Get()->LoadAsset<Sprite>(name) : None;
  thumbnail->Focus->SetActive(false);
  if (!thumbnail_) Choose(thumbnail);
}

void PeopleGallery::AddVoice(const std::string& name, int messageId) {
  auto& row = VoiceBase->Create();
  auto voice = row.Get<CharacterGalleryVoice>();
  voice->VoiceName = name;
  voice->Text->Text = Truncate(G::FindCharacterGalleryVoiceDescById(messageId, false), HasFullWidthText() ? 15 : 32);
  voice->Cursor->SetActive(false);
  if (!voice_) Choose(voice);
}

void PeopleGallery::Choose(const Ref<CharacterGalleryThumbnail>& thumbnail) {
  if (thumbnail_) thumbnail_->Focus->SetActive(false);
  thumbnail_ = thumbnail;
  thumbnail->Focus->SetActive(true);
  auto name = thumbnail->ImageName;  // the smaller picture of "stand_01_00s" is "bustup_01_00"
  if (auto at = name.find("stand"); at != name.npos) name.replace(at, 5, "bustup");
  name.erase(name.find_last_not_of('s') + 1);
  ShowPicture(*ImageDetail,
              LoadPicture(fmt::format("static/{}/all/character_gallery_bustup/{}.png", AppUtil::GetTitleDir(), name)));
}

void PeopleGallery::Choose(const Ref<CharacterGalleryVoice>& voice) {
  if (voice_) voice_->Cursor->SetActive(false);
  voice_ = voice;
  voice->Cursor->SetActive(true);
}

void PeopleGallery::OnImageDetailClick(const Ref<CharacterGalleryThumbnail>& thumbnail) {
  if (thumbnail == thumbnail_) return;
  AppUtil::PlayCursorSe();
  Choose(thumbnail);
}

void PeopleGallery::OnVoiceClick(const Ref<CharacterGalleryVoice>& voice) {
  if (voice == voice_) return;
  AppUtil::PlayCursorSe();
  Choose(voice);
}

void PeopleGallery::ShowTab(Mode tab) {
  if (mode_ == tab || (mode_ != Mode::ImageList && mode_ != Mode::VoiceList)) return;
  AppUtil::PlayPageNextSe();
  if (tab == Mode::ImageList && AudioManager::HasInstance()) AudioManager::Instance->StopVoice();
  Animator->SetBool("ModeVoice", tab == Mode::VoiceList);
  mode_ = tab;
  if (tab == Mode::VoiceList && voice_) EventSystem::OfferFocus(voice_->GetObject());
  if (tab == Mode::ImageList && thumbnail_) EventSystem::OfferFocus(thumbnail_->GetObject());
}

/// A voice's name ends with its number: "ka1_voice_hca.00012".
void PeopleGallery::OnPlayClick() {
  if (mode_ != Mode::VoiceList || !voice_ || !AudioManager::HasInstance()) return;
  auto clip = ToNumber<int>(std::string_view(voice_->VoiceName).substr(voice_->VoiceName.rfind('.') + 1));
  if (clip) AudioManager::Instance->Play(AudioManager::FileType::Voice, AudioManager::Mode::ModeExecPlay, 0, *clip);
}

void PeopleGallery::OnViewClick() {
  if (mode_ != Mode::ImageList) return;
  if (!ImageDetail->OverrideSprite) return AppUtil::PlayNgSe();
  AppUtil::PlayPageNextSe();
  Picture->Open(gameViewState_);
  Picture->ShowFile(
      fmt::format("static/{}/all/character_gallery_image/{}.png", AppUtil::GetTitleDir(), thumbnail_->ImageName));
  mode_ = Mode::FullScreen;
}

void PeopleGallery::ClosePerson() {
  Picture->Close();
  ShowPicture(*ImageDetail, None);
  Animator->SetBool("GallerySwitchOn", false);
  if (AudioManager::HasInstance()) AudioManager::Instance->StopVoice();
}

}  // namespace Kas
