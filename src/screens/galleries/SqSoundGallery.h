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
  /// The end of the piece that plays, or the beginning of the next one, which is chosen already.
  enum class Awaited { Nothing, End, Beginning };

  void EnterMode() override { awaited_ = Awaited::Nothing; }
  void ShowMode() override;
  void Choose(const Ref<SequenceInfoParam>& row) override;
  void Confirm(int id) override;

  void GoOn();
  void PlayAgain();
  bool IsThere(int id) const;
  Ref<SequenceInfoParam> FindNext() const;
  Ref<SequenceInfoParam> TakeShuffled();

  RepeatMode repeatMode_{};
  Awaited awaited_{};
  int askedId_ = -1;                         // the last one that the player, or this, asked for
  int playedId_ = -1;                        // the last one before it that was there
  SequenceInfoParam::List listShuffleItem_;  // still to come
};

}  // namespace Kas
