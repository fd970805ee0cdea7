#include "screens/galleries/SqSoundGallery.h"

#include <algorithm>

#include "core/Random.h"
#include "media/AudioManager.h"

namespace Kas {

REGISTER(SqSoundGallery);

static bool IsPlayable(const Ref<SequenceInfoParam>& row) { return row->Info->Flag > 1; }

void SqSoundGallery::ShowMode() {
  if (mode_ == Opening || mode_ == Choosing) ShowList(true, mode_ == Choosing);
  if (mode_ != Choosing || !AudioManager::HasInstance()) return;
  auto& channels = AudioManager::Instance->AudioBgmList;
  bool isPlaying = std::any_of(channels.begin(), channels.end(), [](auto& channel) { return channel->IsRealPlay(); });
  if (isPlaying && awaited_ == Awaited::Nothing) awaited_ = Awaited::End;
  if (!isPlaying && awaited_ != Awaited::Nothing && pause_.IsOver()) GoOn();
}

void SqSoundGallery::GoOn() {
  if (std::exchange(awaited_, Awaited::Nothing) == Awaited::Beginning) return Confirm(requestedId_);
  if (repeatMode_ == RepeatMode::Off) return;
  if (repeatMode_ == RepeatMode::RepeatOne) return PlayAgain();
  auto next = repeatMode_ == RepeatMode::RepeatAll ? FindNext() : TakeShuffled();
  if (!next) return;
  awaited_ = Awaited::Beginning;
  pause_.Begin();
  ShowChosen(next);
  requestedId_ = selectId_;
  SendSelectQuietly(selectId_);
  auto index = std::find(listItem_.begin(), listItem_.end(), next) - listItem_.begin();
  ScrollView->SetFraction({0, 1 - float(index) / float(listItem_.size())});
}

/// Plays the last requested piece, not the selected one. If the player doesn't have it, the previous piece is played
/// again.
void SqSoundGallery::PlayAgain() {
  for (int id : {requestedId_, previousId_})
    if (IsAvailable(id)) return Confirm(id);
}

bool SqSoundGallery::IsAvailable(int id) const {
  return std::any_of(listItem_.begin(), listItem_.end(),
                     [id](auto& row) { return row->Info->Id == id && IsPlayable(row); });
}

/// Returns the next playable row below the selected row, which isn't always the row that has played. After the last row
/// comes the first.
Ref<SequenceInfoParam> SqSoundGallery::FindNext() const {
  auto chosen = std::find_if(listItem_.begin(), listItem_.end(), [&](auto& row) { return row->Info->Id == selectId_; });
  if (chosen == listItem_.end()) return None;
  auto next = std::find_if(chosen + 1, listItem_.end(), IsPlayable);
  if (next == listItem_.end()) next = std::find_if(listItem_.begin(), listItem_.end(), IsPlayable);
  return next == listItem_.end() ? None : *next;
}

/// Returns the next piece of a random order in which each piece but the selected one comes once. When all have been
/// returned, a new order is drawn. If there is no other piece, the same one comes again.
Ref<SequenceInfoParam> SqSoundGallery::TakeShuffled() {
  std::erase(listShuffleItem_, Ref<SequenceInfoParam>());  // rows that were destroyed when the core sent a new list
  if (listShuffleItem_.empty()) {
    for (auto& row : listItem_)
      if (IsPlayable(row) && row->Info->Id != selectId_) listShuffleItem_.push_back(row);
    listShuffleItem_ = RandomXS(Utility::NewSeed()).Shuffle(std::move(listShuffleItem_));
  }
  if (listShuffleItem_.empty()) return FindNext();
  auto next = listShuffleItem_.back();
  listShuffleItem_.pop_back();
  return next;
}

/// Also sends a tap on the piece that is already selected.
void SqSoundGallery::Choose(const Ref<SequenceInfoParam>& row) {
  ShowChosen(row);
  SendSelect(selectId_);
}

void SqSoundGallery::Confirm(int id) {
  SqGallery::Confirm(id);
  if (IsAvailable(requestedId_)) previousId_ = requestedId_;
  requestedId_ = id;
  awaited_ = Awaited::Nothing;  // until music is playing
}

// ---- what the template calls

void SqSoundGallery::OnPauseButton() {
  if (!pause_.TryTap()) return;
  if (AudioManager::HasInstance()) AudioManager::Instance->PauseBgm(true);
  listShuffleItem_.clear();
  awaited_ = Awaited::Nothing;
}

void SqSoundGallery::OnRepeatButton() {
  if (!pause_.TryTap()) return;
  repeatMode_ = RepeatMode((int(repeatMode_) + 1) % int(RepeatMode::RepeatNum));
  for (size_t i = 0; i < RepeatObj.size(); ++i) RepeatObj[i]->SetActive(int(i) == int(repeatMode_));
}

}  // namespace Kas
