#include "media/AppVideoPlayer.h"

#include "engine/Log.h"

namespace Kas {

REGISTER(AppVideoPlayer);

void AppVideoPlayer::StartPlay(const std::string& url) {
  movieUrl_ = url;
  Play();
}

void AppVideoPlayer::Play() {
  Open();
  auto file = Files::Find(movieUrl_);
  if (!file) return Log::Error("there is no movie '{}'", movieUrl_);
  videoPlayer_->Prepare(*file);
  isPlaying_ = true;
}

void AppVideoPlayer::Stop() {
  isPlaying_ = false;
  if (videoPlayer_) videoPlayer_->Stop();
}

void AppVideoPlayer::Open() {
  if (videoPlayer_) return;
  videoPlayer_ = GetObject().Add<VideoPlayer>();
  videoPlayer_->Output = GetObject().Add<AudioSource>();
  videoPlayer_->OnPrepared = [this] { videoPlayer_->Play(); };
  videoPlayer_->OnEnded = [this] { isPlaying_ = false; };
  videoPlayer_->OnError = [this](auto& message) {
    Log::Error("{}: {}", movieUrl_, message);
    isPlaying_ = false;
  };
}

void AppVideoPlayer::Update() {
  if (!videoPlayer_) return;
  videoPlayer_->Speed = float(Time::Scale);
  videoPlayer_->Output->Volume = Volume;
  TargetImage->Texture = videoPlayer_->GetTexture();
}

}  // namespace Kas
