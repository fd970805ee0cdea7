#pragma once

#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace Kas {

/// Plays one of the program's own movies on a raw image, at the speed of game time.
class AppVideoPlayer : public Component {
 public:
  FIELD(Ref<RawImage>, TargetImage);
  FIELD(float, Volume, 1);

  void StartPlay(const std::string& url);  // the movie's path among the assets
  void Play();                             // from the start
  void Stop();
  bool IsPlaying() const { return isPlaying_; }  // from Play on until the end or an error

  void Update() override;

 private:
  void Open();

  std::string movieUrl_;
  Ref<VideoPlayer> videoPlayer_;
  bool isPlaying_ = false;
};

}  // namespace Kas
