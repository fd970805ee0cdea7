#pragma once

#include "content/Resource.h"
#include "core/Singleton.h"
#include "engine/scene/Event.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace Kas {

/// Plays the movies that the core asks for by number, over the game's picture, and tells the core of their end.
class VideoManager : public MonoSingleton<VideoManager> {
 public:
  FIELD(Ref<Kas::VideoPlayer>, VideoPlayer);
  FIELD(Ref<Object>, Screen);          // shown while there is something to see
  FIELD(Ref<RawImage>, Picture);       // on it
  FIELD(Event, OnVideoFinished);       // also after one that couldn't be played
  SETTING(bool, DisableMovie, false);  // each ends at once
  SETTING(bool, ShowDebugInfo, false);
  SETTING(bool, AutoCapture, false);  // the core's stop leads to the last picture

  METHOD(OnVideoFinish);  // tells the core

  void Play(int no, float volume, bool capture);  // -1 stops
  void Stop();                                    // without telling the core, which has ended; nothing stays of it
  /// Toggles when auto is set.
  void SetPause(bool isAuto, bool isPaused);
  bool IfPlaying() const { return isPlaying_; }
  static bool IsPlaying() { return HasInstance() && Instance->isPlaying_; }
  static bool FillsScreen() { return HasInstance() && Instance->fillsScreen_; }  // whatever form that has
  /// What stays of the movie for the core's own sprites: a still, else its latest picture. None unless it was asked
  /// for.
  Texture GetTexture() const;

  void Start() override;
  void Update() override;

 private:
  void LoadStill(int no);
  void LoadMovie(int no, bool capture);
  void Open(const ResourceReference& bundle, const std::string& clip);
  void Fail(const std::string& message);
  void Finish();
  void Fit();

  int movie_ = 0;  // also once it has ended: what arrives for an earlier one comes too late
  bool isPlaying_ = false, captureMode_ = false;
  bool fillsScreen_ = false;
  bool isReportDue_ = false;   // a stop without a movie is no end: the core may take it for that of its next one
  int64_t genFrameCount_ = 0;  // where a stop leads to
  ResourceReference videoClipAb_;
  RcObject<Texture> videoFrame_;
};

}  // namespace Kas
