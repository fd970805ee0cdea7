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

constexpr int framesUntilShown = 10;  // IsPlaying stays false for that long, until the movie can be seen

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
    auto delay = PromiseEx::DelayFrame(framesUntilShown);
    delay.Done([self = Ref(*this), request = request_] {
      if (self && self->request_ == request && self->VideoPlayer->IsOpen()) self->isPlaying_ = true;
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
    return VideoPlayer->Play();  // it is paused while the player is asked whether to skip it
  }
  ++request_;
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
  auto& fileSystem = RogueFileSystem::Instance;
  auto title = AppUtil::GetTitleDir(), language = AppUtil::LangToDir(GameSetting::Lang);
  for (auto folder : {MediaNames::GetMovieFolder(title, language, no), std::string_view()}) {
    auto name = fmt::format("{}/all/movielastshot/movie_{:02}{}", title, no, folder);
    if (!fileSystem || !fileSystem->Exists(fmt::format("{}/{}.ab", ResourceCache::PlatformDir(), name))) continue;
    auto loaded = ResourceCache::Load<Texture>(name);
    loaded.Done([self = Ref(*this), request = request_](const RcObject<Texture>& still) {
      if (self && self->request_ == request) self->videoFrame_ = still;
    });
    return;
  }
}

void VideoManager::LoadMovie(int no, bool capture) {
  auto name = MediaNames::GetMovie(AppUtil::GetTitleDir(), AppUtil::LangToDir(GameSetting::Lang), no);
  auto isWanted = [self = Ref(*this), request = request_] {
    return self && self->request_ == request && self->isReportDue_;  // nobody has stopped it
  };
  ResourceCache::LoadBundle(name)
      .Then([=, this](const ResourceCache::Entry& entry) {
        if (!isWanted()) return;
        Open(ResourceReference(entry), fmt::format("movie_{:02}", no));
        captureMode_ = capture;  // until now, VideoPlayer held the last frame of another movie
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
  ++request_;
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

/// Fits the whole movie into the screen. Only a movie of 1560 x 960 is placed like a story's pictures: it extends
/// beyond 1920 x 1080, and on a taller screen its edges are continued above and below.
void VideoManager::Fit() {
  constexpr Vector2 storyPicture{2340, 1440}, storyMovie{1560, 960};
  auto screen = Screen->Get<Rect>()->GetFullSize();
  Vector2 size{float(Picture->Texture.GetWidth()), float(Picture->Texture.GetHeight())};
  fillsScreen_ = size == storyMovie;
  float scale =
      fillsScreen_ ? std::max(storyPicture.X, screen.X) / size.X : std::min(screen.X / size.X, screen.Y / size.Y);
  Picture->ExtendsEdges = fillsScreen_;
  Picture->GetRect().Size = size * scale;
}

}  // namespace Kas
