#pragma once

#include "content/Resource.h"
#include "core/Singleton.h"
#include "engine/scene/Event.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace Kas {

/// Plays the movies that the core requests by number, over the game's picture, and reports to the core when they have
/// ended.
class VideoManager : public MonoSingleton<VideoManager> {
 public:
  FIELD(Ref<Kas::VideoPlayer>, VideoPlayer);
  FIELD(Ref<Object>, Screen);          // shown while there is something to see
  FIELD(Ref<RawImage>, Picture);       // the movie's picture, on Screen
  FIELD(Event, OnVideoFinished);       // also fired after a movie that couldn't be played
  SETTING(bool, DisableMovie, false);  // each movie ends at once
  SETTING(bool, ShowDebugInfo, false);
  SETTING(bool, AutoCapture, false);  // when the core stops a movie, it jumps to its last frame

  METHOD(OnVideoFinish);  // reports the movie's end to the core

  void Play(int no, float volume, bool capture);  // -1 stops the movie; capture: GetTexture returns its picture
  void Stop();                                    // for a core that has ended: reports nothing, and keeps no picture
  /// With isAuto, toggles the pause and ignores isPaused.
  void SetPause(bool isAuto, bool isPaused);
  bool IfPlaying() const { return isPlaying_; }
  static bool IsPlaying() { return HasInstance() && Instance->isPlaying_; }
  static bool FillsScreen() { return HasInstance() && Instance->fillsScreen_; }  // on screens of any aspect ratio
  /// Returns the movie's picture for the core's own sprites: its still if there is one, otherwise the latest frame.
  /// Returns none unless the core asked for the picture.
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

  int request_ = 0;  // counts the requests, so that files loaded for an earlier one are ignored
  bool isPlaying_ = false, captureMode_ = false;
  bool fillsScreen_ = false;
  bool isReportDue_ = false;   // the core waits for this movie's end; an extra report would seem to end the next one
  int64_t genFrameCount_ = 0;  // the frame to jump to when the core stops the movie; 0: the movie just ends
  ResourceReference videoClipAb_;
  RcObject<Texture> videoFrame_;
};

}  // namespace Kas
