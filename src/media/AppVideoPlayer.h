#pragma once

#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace Kas {

/// Plays one of the program's own movies on a raw image, as fast as the game runs.
class AppVideoPlayer : public Component {
 public:
  FIELD(Ref<RawImage>, TargetImage);
  FIELD(float, Volume, 1);

  void StartPlay(const std::string& url);  // its path among the assets
  void Play();                             // from the start
  void Stop();
  bool IsPlaying() const { return isPlaying_; }  // from the call on; not when it is missing or damaged

  void Update() override;

 private:
  void Open();

  std::string movieUrl_;
  Ref<VideoPlayer> videoPlayer_;
  bool isPlaying_ = false;
};

}  // namespace Kas
