#pragma once

#include <functional>

#include "engine/assets/Files.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Texture.h"

namespace Kas {

/// Plays a movie where it lies. It is decoded beside the main thread, a few pictures ahead; the sound sets the pace.
class VideoPlayer : public Component {
 public:
  FIELD(bool, IsLooping, false);
  FIELD(float, Speed, 1);
  SETTING(bool, DecodesWithinFrame, false);  // each frame waits for its picture, so that runs are alike
  Ref<AudioSource> Output;                   // for its sound; silent without one

  std::function<void()> OnPrepared, OnEnded;
  std::function<void(const std::string& message)> OnError;

  ~VideoPlayer() override;

  void Prepare(const FileRange& file);  // in place of what there is; OnPrepared or OnError follows
  void Play();
  void Pause();
  void Stop();  // its last picture stays
  void Seek(int64_t frame);

  bool IsOpen() const { return bool(decoder_); }
  bool IsPlaying() const { return isPlaying_; }
  int64_t GetFrame() const { return frame_; }  // -1 before the first one
  int64_t GetFrameCount() const;
  double GetTime() const { return time_; }
  const Texture& GetTexture() const { return texture_; }  // the same one, as long as the movie's size stays

  void Update() override;

 private:
  class Decoder;

  void Open(double seconds);
  void Close();
  void TakeSound();
  void TakePicture();
  void FollowSound();
  bool IsHeard() const { return Output && !isSilent_; }

  FileRange file_;
  std::unique_ptr<Decoder> decoder_;
  Texture texture_;
  double time_ = 0;
  double soundEnd_ = -1;  // of what was handed to the source
  double heard_ = -1;     // up to here
  double stillFor_ = 0;   // seconds in which no more was heard
  int64_t frame_ = -1;
  bool isPrepared_ = false, isPlaying_ = false, hasBegun_ = false, isSilent_ = false;
};

}  // namespace Kas
