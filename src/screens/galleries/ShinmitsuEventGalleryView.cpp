#include "screens/galleries/ShinmitsuEventGalleryView.h"

#include <fmt/format.h>

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "engine/async/Finally.h"
#include "engine/ui/EventSystem.h"
#include "protocol/game/Adventure.h"
#include "ui/FrameState.h"
#include "ui/ScreenLocker.h"
#include "ui/widgets/AnimatorEx.h"

namespace Kas {

REGISTER(ShinmitsuEventGalleryView);

using Mode = ShinmitsuMode;

/// Ignores the core's Exit while the gallery isn't open, since there is nothing to close.
Mode ShinmitsuEventGalleryView::GetMode(const Game::UpdateFrame& frame) {
  auto mode = Mode(frame.UpdateShinmitsuEventGallery.Mode);
  return mode == Mode::Exit && mode_ == Mode::None ? Mode::None : mode;
}

void ShinmitsuEventGalleryView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  Animator->SetBool("PlayScript", mode == Mode::Play);
  if (mode == Mode::Select) {
    gameViewState_.Active = true;
    if (!Animator->GetBool("Open")) Run(Open());
    BuildList(frame);
  } else if (mode == Mode::Play) {
    needsResetList_ = false;
    pause_.Begin();
    BackGround->SetActive(gameViewState_.Active);
  } else if (gameViewState_.Active) {
    Run(Close());
  }
}

void ShinmitsuEventGalleryView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode != Mode::Play) return;
  pause_.Begin();
  BindBackButton();
  BackGround->SetActive(false);
}

void ShinmitsuEventGalleryView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode != Mode::Play) return;
  if (replayExit_.IsRequested(frame)) GoBack();
  if (!Ka1State::IsPocketbookOpen(frame)) return BindBackButton();
  pause_.Begin();
  HideBackButton();  // the handbook's pages have their own
}

void ShinmitsuEventGalleryView::BindBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { GoBack(); };
}

Task ShinmitsuEventGalleryView::Open() {
  HideBackButton();  // it is left over from the last time that the gallery was open
  Animator->SetBool("Open", true);
  auto opened = AnimatorEx::WaitEnd(Animator);
  co_await std::move(opened);
  pause_.Begin();
  BindBackButton();
}

Task ShinmitsuEventGalleryView::Close() {
  ScreenLocker::Lock();
  Finally unlock([] { ScreenLocker::Unlock(); });
  Animator->SetBool("Open", false);
  auto closed = AnimatorEx::WaitEnd(Animator);
  co_await std::move(closed);
  if (mode_ == Mode::Select || mode_ == Mode::Play) co_return;  // the core has opened it again
  gameViewState_.Active = false;
  Contents->SetActive(false);  // before its pictures are released
  needsResetList_ = true;
  for (auto& image : {FilmTop, FilmCenter, FilmBottom}) image->OverrideSprite = None;
  pictures_.clear();
}

void ShinmitsuEventGalleryView::GoBack() {
  if (!pause_.TryTap()) return;
  AppUtil::PlayMenuBackSe();
  WriteMessage(Game::PlayScriptRequest{.Episode = mode_ == Mode::Select ? -1 : -99});
}

// ---- the list

/// A person's index in the core's list of friendships is also the id of their row in the table ShinmitsuGalleries.
void ShinmitsuEventGalleryView::BuildList(const Game::UpdateFrame& frame) {
  constexpr int counts[] = {0, 4, 5, 4, 3, 5, 6, 2, 4, 6, 8, 5, 6, 3, 4};
  ListItemBase->ReleaseAll();
  evenings_.clear();
  int slots = std::min(int(frame.ScriptData.ProfLevel.size()), int(std::size(counts)));
  int id = 0;  // the core also counts the evenings of people who aren't in the table
  for (int slot = 1; slot < slots; ++slot) {
    auto* person = G::FindShinmitsuGalleryById(slot, false);
    for (int number = 0; number < counts[slot]; ++number, ++id)
      if (person) AddEvening(*person, slot, number, id, frame);
  }
  if (evenings_.empty()) return EventSystem::OfferFocus(Scroll->GetObject());  // claims the back key for this screen
  if (needsResetList_) Scroll->SetFraction({0, 1});
  SelectGalleryItem(needsResetList_ || current_ >= evenings_.size() ? 0 : current_);
  needsResetList_ = true;
  EventSystem::OfferFocus(evenings_[current_].Row->GetObject());
}

void ShinmitsuEventGalleryView::AddEvening(const Master::ShinmitsuGallery& person, int slot, int number, int id,
                                           const Game::UpdateFrame& frame) {
  int level = number + 1;
  bool isOpen = level <= AppUtil::GetWord(frame.ScriptData.ProfLevel, slot);
  bool isSeen = AppUtil::GetWord(frame.ScriptData.FriendshipGalleryFlag, id) != 0;
  auto row = ListItemBase->Create().Get<SequenceInfoParam>();
  row->Text->Text =
      Marker::T("{0} 親密レベル{1}").Format({G::FindCharacterNameById(person.CharacterId, false), level}).Text();
  row->Info = {.Id = int(evenings_.size())};
  row->SetAvailable(isOpen);
  row->New->SetActive(isOpen && !isSeen);
  row->SelectBg->SetActive(false);
  evenings_.push_back({&person, slot, number, id, isOpen, row});
}

void ShinmitsuEventGalleryView::SelectGalleryItem(size_t index) {
  auto& previous = evenings_[std::min(current_, evenings_.size() - 1)];
  auto& selected = evenings_[index];
  if (previous.Person != selected.Person || previous.IsOpen != selected.IsOpen)
    FilmAnim->SetTrigger(current_ > index ? "ShakeUp" : "ShakeDown");
  previous.Row->SelectBg->SetActive(false);
  selected.Row->SelectBg->SetActive(true);
  current_ = index;
  ShowOnFilm(*FilmTop, evenings_[FindNextPerson(index, -1)]);
  ShowOnFilm(*FilmCenter, selected);
  ShowOnFilm(*FilmBottom, evenings_[FindNextPerson(index, 1)]);
}

/// Returns the next evening with another person, in the direction of `step`. After the last person comes the first.
size_t ShinmitsuEventGalleryView::FindNextPerson(size_t index, int step) const {
  size_t next = index;
  do next = (next + evenings_.size() + size_t(step)) % evenings_.size();
  while (next != index && evenings_[next].Person == evenings_[index].Person);
  return next;
}

void ShinmitsuEventGalleryView::ShowOnFilm(Image& image, const Evening& evening) {
  auto [picture, isNew] = pictures_.try_emplace(evening.Person->CharacterId);
  if (isNew)
    picture->second =
        LoadPicture(fmt::format("static/ka1/all/character_gallery_image/stand_{:02}_00.png", picture->first));
  ShowPicture(image, picture->second);
  image.SetNativeSize();
  image.GetRect().Position.Y = float(evening.Person->ImageY);
}

// ---- what the template calls

void ShinmitsuEventGalleryView::OnClickGalleryItem(const Ref<SequenceInfoParam>& row) {
  if (size_t(row->Info->Id) == current_) return;
  AppUtil::PlayCursorSe();
  SelectGalleryItem(size_t(row->Info->Id));
}

void ShinmitsuEventGalleryView::OnPlayClick() {
  if (mode_ != Mode::Select || current_ >= evenings_.size()) return;
  auto& evening = evenings_[current_];
  if (!evening.IsOpen) return ExplainLockedEvening(evening.Person->CharacterId);
  AppUtil::PlayMenuOpenSe();
  WriteMessage(Game::FriendshipGalleryRequest{.Id = evening.Id, .Value = 1});
  WriteMessage(Game::PlayScriptRequest{
      .Episode = 8, .Progress = evening.Slot, .Move = AppUtil::GetWord(evening.Person->ScriptIds, evening.Number)});
}

}  // namespace Kas
