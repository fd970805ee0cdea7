#pragma once

#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Music of title 1. The core plays a piece; when it has ended, this goes on as the player wants.
class SqSoundGallery : public SqGallery {
 public:
  enum class RepeatMode { Off, RepeatOne, RepeatAll, Shuffle, RepeatNum };

  FIELD(std::vector<Ref<Object>>, RepeatObj);  // one for each mode

  METHOD(OnPauseButton);
  METHOD(OnRepeatButton);

  SqSoundGallery() { pause_ = TapPause(0.8); }

 private:
  void ShowMode(int mode) override;
  void Choose(const Ref<SequenceInfoParam>& row) override;
  void Confirm(int id) override;

  void ProcessRepeat();
  void PlayAgain();
  bool IsThere(int id) const;
  Ref<SequenceInfoParam> FindNext() const;
  Ref<SequenceInfoParam> TakeShuffled();

  RepeatMode repeatMode_{};
  int askedId_ = -1;                         // the last one that the player, or this, asked for
  int playedId_ = -1;                        // the last of them that was there
  bool isFollowing_ = false;                 // the piece that plays, to its end
  bool autoPlayReserve_ = false;             // the next one is chosen, and begins after the pause
  SequenceInfoParam::List listShuffleItem_;  // still to come
};

}  // namespace Kas
