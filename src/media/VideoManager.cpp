#include "media/VideoManager.h"

#include <fmt/format.h>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/PromiseEx.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/assets/UnionFileSystem.h"
#include "media/AudioManager.h"
#include "media/MediaNames.h"
#include "protocol/Handlers.h"
#include "render/SpriteManager.h"

namespace Kas {

REGISTER(VideoManager);

namespace {

constexpr int framesUntilShown = 10;  // other screens leave the movie that long to begin

const bool onInfo = Handlers::On<Game::VideoInfo>(
    [](auto& info) { VideoManager::Instance->Play(info.No, info.Volume, info.CaptureFlag); });
const bool isPlayingSet = FrameHooks::IsVideoPlaying.Set(VideoManager::IsPlaying);
const bool isTextureSet = SpriteManager::GetMovieTexture.Set(
    [] { return VideoManager::HasInstance() ? VideoManager::Instance->GetTexture() : Texture(); });

}  // namespace

void VideoManager::Start() {
  Screen->SetActive(false);
  VideoPlayer->OnEnded = [this] { Finish(); };
  VideoPlayer->OnError = [this](auto& message) { Fail(message); };
  VideoPlayer->OnPrepared = [this] {
    genFrameCount_ = AutoCapture ? VideoPlayer->GetFrameCount() - 1 : 0;
    VideoPlayer->Play();
    auto begin = PromiseEx::DelayFrame(framesUntilShown);
    begin.Done([self = Ref(*this), movie = movie_] {
      if (self && self->movie_ == movie && self->VideoPlayer->IsOpen()) self->isPlaying_ = true;
    });
  };
}

void VideoManager::Play(int no, float volume, bool capture) {
  auto& audio = *AudioManager::Instance;
  audio.Play(Game::AudioInfo::FileType::Bgm, Game::AudioInfo::Mode::ModeExecStop, -1, -1);
  if (no != -1) isReportDue_ = true;
  if (DisableMovie || no == -1) {
    if (!VideoPlayer->IsOpen() || genFrameCount_ <= 0) return Finish();
    VideoPlayer->Seek(std::exchange(genFrameCount_, 0));
    return VideoPlayer->Play();  // it stands still while the player is asked
  }
  ++movie_;
  VideoPlayer->Stop();
  isPlaying_ = false;
  captureMode_ = false;
  videoFrame_.Dispose();
  VideoPlayer->Output = audio.GetVideoAudioSource();
  audio.SetVideoVolume(volume);
  if (capture) LoadStill(no);
  LoadMovie(no, capture);
}

void VideoManager::LoadStill(int no) {
  auto& content = RogueFileSystem::Instance;
  auto title = AppUtil::GetTitleDir(), language = AppUtil::LangToDir(GameSetting::Lang);
  for (auto folder : {MediaNames::GetMovieFolder(title, language, no), std::string_view()}) {
    auto name = fmt::format("{}/all/movielastshot/movie_{:02}{}", title, no, folder);
    if (!content || !content->Exists(fmt::format("{}/{}.ab", ResourceCache::PlatformDir(), name))) continue;
    auto loaded = ResourceCache::Load<Texture>(name);
    loaded.Done([self = Ref(*this), movie = movie_](const RcObject<Texture>& still) {
      if (self && self->movie_ == movie) self->videoFrame_ = still;
    });
    return;
  }
}

void VideoManager::LoadMovie(int no, bool capture) {
  auto name = MediaNames::GetMovie(AppUtil::GetTitleDir(), AppUtil::LangToDir(GameSetting::Lang), no);
  auto isWanted = [self = Ref(*this), movie = movie_] {
    return self && self->movie_ == movie && self->isReportDue_;  // nobody has stopped it
  };
  ResourceCache::LoadBundle(name)
      .Then([=, this](const ResourceCache::Entry& entry) {
        if (!isWanted()) return;
        Open(ResourceReference(entry), fmt::format("movie_{:02}", no));
        captureMode_ = capture;  // until now the player had the last picture of another one
      })
      .Catch([=, this](const std::exception& error) {
        if (isWanted()) Fail(error.what());
      });
}

void VideoManager::Open(const ResourceReference& bundle, const std::string& clip) {
  auto file = bundle.Get()->LoadAsset<BundledFile>(clip);
  if (!file) throw std::runtime_error("there is no " + clip);
  videoClipAb_ = bundle;
  VideoPlayer->Prepare(file->Range);
}

void VideoManager::Fail(const std::string& message) {
  Log::Error("[VideoManager] Error:{}", message);
  Finish();
}

void VideoManager::Finish() {
  if (ShowDebugInfo) Log::Info("[VideoManager] Finish");
  isPlaying_ = false;
  VideoPlayer->Stop();
  Screen->SetActive(false);
  videoClipAb_ = {};
  if (std::exchange(isReportDue_, false)) OnVideoFinished.Fire(*this);
}

void VideoManager::Stop() {
  ++movie_;
  isReportDue_ = captureMode_ = false;
  videoFrame_.Dispose();
  Finish();
}

void VideoManager::OnVideoFinish() { WriteMessage(Game::VideoInfo{.No = -1}); }

void VideoManager::SetPause(bool isAuto, bool isPaused) {
  if (!VideoPlayer->IsOpen()) return;
  if (isAuto ? VideoPlayer->IsPlaying() : isPaused) VideoPlayer->Pause();
  else VideoPlayer->Play();
}

Texture VideoManager::GetTexture() const {
  if (videoFrame_) return *videoFrame_.GetValue();
  return captureMode_ ? VideoPlayer->GetTexture() : Texture();
}

void VideoManager::Update() {
  if (!VideoPlayer->IsOpen() || !VideoPlayer->GetTexture()) return;
  Picture->Texture = VideoPlayer->GetTexture();
  Screen->SetActive(true);
  Fit();
}

/// As large as the screen allows, whole. Only one of 1560 x 960 lies as a story's pictures do: with their room around
/// 1920 x 1080, and going on above and below it on a screen that is higher.
void VideoManager::Fit() {
  constexpr Vector2 picture{2340, 1440}, asPicture{1560, 960};
  auto room = Screen->Get<Rect>()->GetFullSize();
  Vector2 size{float(Picture->Texture.GetWidth()), float(Picture->Texture.GetHeight())};
  fillsScreen_ = size == asPicture;
  float scale = fillsScreen_ ? std::max(picture.X, room.X) / size.X : std::min(room.X / size.X, room.Y / size.Y);
  Picture->GoesOn = fillsScreen_;
  Picture->GetRect().Size = size * scale;
}

}  // namespace Kas
