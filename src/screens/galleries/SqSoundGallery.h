#pragma once

#include "screens/galleries/SqGallery.h"

namespace Kas {

/// Title 1's gallery of music. The core only plays single pieces. When one has ended, this class starts the next one,
/// depending on the repeat mode.
class SqSoundGallery : public SqGallery {
 public:
  enum class RepeatMode { Off, RepeatOne, RepeatAll, Shuffle, RepeatNum };

  FIELD(std::vector<Ref<Object>>, RepeatObj);  // one for each repeat mode

  METHOD(OnPauseButton);
  METHOD(OnRepeatButton);

  SqSoundGallery() { pause_ = TapPause(0.8); }

 private:
  /// The event that this class awaits: the end of the current piece, or the moment to start the next one, already
  /// selected.
  enum class Awaited { Nothing, End, Beginning };

  void EnterMode() override { awaited_ = Awaited::Nothing; }
  void ShowMode() override;
  void Choose(const Ref<SequenceInfoParam>& row) override;
  void Confirm(int id) override;

  void GoOn();
  void PlayAgain();
  bool IsAvailable(int id) const;
  Ref<SequenceInfoParam> FindNext() const;
  Ref<SequenceInfoParam> TakeShuffled();

  RepeatMode repeatMode_{};
  Awaited awaited_{};
  int requestedId_ = -1;                     // id of the last piece that was requested, by the player or by this class
  int previousId_ = -1;                      // id of the last piece before it that the player has
  SequenceInfoParam::List listShuffleItem_;  // pieces still to be played in shuffled order
};

}  // namespace Kas
