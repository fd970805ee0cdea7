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
  bool isHeard = std::any_of(channels.begin(), channels.end(), [](auto& channel) { return channel->IsRealPlay(); });
  if (isHeard && awaited_ == Awaited::Nothing) awaited_ = Awaited::End;
  if (!isHeard && awaited_ != Awaited::Nothing && pause_.IsOver()) GoOn();
}

void SqSoundGallery::GoOn() {
  if (std::exchange(awaited_, Awaited::Nothing) == Awaited::Beginning) return Confirm(askedId_);
  if (repeatMode_ == RepeatMode::Off) return;
  if (repeatMode_ == RepeatMode::RepeatOne) return PlayAgain();
  auto next = repeatMode_ == RepeatMode::RepeatAll ? FindNext() : TakeShuffled();
  if (!next) return;
  awaited_ = Awaited::Beginning;
  pause_.Begin();
  ShowChosen(next);
  askedId_ = selectId_;
  SendSelectQuietly(selectId_);
  auto place = std::find(listItem_.begin(), listItem_.end(), next) - listItem_.begin();
  ScrollView->SetPart({0, 1 - float(place) / float(listItem_.size())});
}

/// The player may have chosen another one since, or asked for one without buying it.
void SqSoundGallery::PlayAgain() {
  for (int id : {askedId_, playedId_})
    if (IsThere(id)) return Confirm(id);
}

bool SqSoundGallery::IsThere(int id) const {
  return std::any_of(listItem_.begin(), listItem_.end(),
                     [id](auto& row) { return row->Info->Id == id && IsPlayable(row); });
}

/// Below the chosen row, which may be another one than what has played. After the last one the first.
Ref<SequenceInfoParam> SqSoundGallery::FindNext() const {
  auto chosen = std::find_if(listItem_.begin(), listItem_.end(), [&](auto& row) { return row->Info->Id == selectId_; });
  if (chosen == listItem_.end()) return None;
  auto next = std::find_if(chosen + 1, listItem_.end(), IsPlayable);
  if (next == listItem_.end()) next = std::find_if(listItem_.begin(), listItem_.end(), IsPlayable);
  return next == listItem_.end() ? None : *next;
}

/// Each of the others comes once before a new order is drawn. Where there are none, the same one comes again.
Ref<SequenceInfoParam> SqSoundGallery::TakeShuffled() {
  std::erase(listShuffleItem_, Ref<SequenceInfoParam>());  // the list was filled anew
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

/// A tap on the chosen piece is told, too.
void SqSoundGallery::Choose(const Ref<SequenceInfoParam>& row) {
  ShowChosen(row);
  SendSelect(selectId_);
}

void SqSoundGallery::Confirm(int id) {
  SqGallery::Confirm(id);
  if (IsThere(askedId_)) playedId_ = askedId_;
  askedId_ = id;
  awaited_ = Awaited::Nothing;  // until music is heard
}

// ---- what the template calls

void SqSoundGallery::OnPauseButton() {
  if (!pause_.Take()) return;
  if (AudioManager::HasInstance()) AudioManager::Instance->PauseBgm(true);
  listShuffleItem_.clear();
  awaited_ = Awaited::Nothing;
}

void SqSoundGallery::OnRepeatButton() {
  if (!pause_.Take()) return;
  repeatMode_ = RepeatMode((int(repeatMode_) + 1) % int(RepeatMode::RepeatNum));
  for (size_t i = 0; i < RepeatObj.size(); ++i) RepeatObj[i]->SetActive(int(i) == int(repeatMode_));
}

}  // namespace Kas
