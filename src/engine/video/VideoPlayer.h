#pragma once

#include <functional>

#include "engine/assets/Files.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Texture.h"

namespace Kas {

/// Plays a movie straight from its file. Another thread decodes it, a few pictures ahead. The sound sets the pace for
/// the pictures.
class VideoPlayer : public Component {
 public:
  FIELD(bool, IsLooping, false);
  FIELD(float, Speed, 1);
  SETTING(bool, DecodesWithinFrame, false);  // waits for each picture, so that all runs are the same
  Ref<AudioSource> Output;                   // for its sound; silent without one

  std::function<void()> OnPrepared, OnEnded;
  std::function<void(const std::string& message)> OnError;

  ~VideoPlayer() override;

  void Prepare(const FileRange& file);  // replaces the current movie; calls OnPrepared or OnError later
  void Play();
  void Pause();
  void Stop();  // its last picture stays
  void Seek(int64_t frame);

  bool IsOpen() const { return bool(decoder_); }
  bool IsPlaying() const { return isPlaying_; }
  int64_t GetFrame() const { return frame_; }  // -1 before the first one
  int64_t GetFrameCount() const;
  double GetTime() const { return time_; }
  const Texture& GetTexture() const { return texture_; }  // changes only with the movie or its size

  void Update() override;

 private:
  class Decoder;

  void Open(double seconds);
  void Close();
  void FeedSound();
  void ShowPicture();
  void FollowSound();
  bool IsHeard() const { return Output && !isSilent_; }

  FileRange file_;
  std::unique_ptr<Decoder> decoder_;
  Texture texture_;
  double time_ = 0;
  double soundEnd_ = -1;    // the time up to which sound was sent to Output
  double heardUntil_ = -1;  // the time up to which sound was heard
  double stalledFor_ = 0;   // seconds for which the sound hasn't moved on
  int64_t frame_ = -1;
  bool isPrepared_ = false, isPlaying_ = false, hasBegun_ = false, isSilent_ = false;
};

}  // namespace Kas
