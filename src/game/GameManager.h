#pragma once

#include <chrono>
#include <map>
#include <memory>

#include "core/Singleton.h"
#include "core/Unicom.h"
#include "game/QuietMoments.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/UpdateFrame.h"
#include "render/SpriteManager.h"
#include "ui/GameViews.h"

namespace Kas {

/// The heart of the program: runs the core's frames, 60 in a second of game time, hands each one's state to all
/// screens, sends their answer, and gives the renderers what the core wants to be seen.
class GameManager : public MonoSingleton<GameManager> {
 public:
  static constexpr int UpdateOrder = 100;  // after all that reads the player's input
  static constexpr double SecondPerFrame = 0.016666668f;

  SETTING(bool, LogEnabled, false);  // how much the core sends
  SETTING(bool, ModeLogEnabled, false);
  SETTING(bool, ShowFrameApi, false);
  SETTING(bool, ShowMessageApi, false);
  SETTING(bool, ForceFrameSkip, false);  // two core frames in every rendered one
  SETTING(int, MaxProcessFrame, 4);      // in one rendered frame
  SETTING(int, Patience, 40);            // milliseconds that a rendered frame waits for the core

  static inline std::function<CoreEntry> Core = KasDll::DllTest;  // tests play their own

  /// Starts the core and loads the screens of the running title. Until the core has started, it waits.
  Task Init();
  /// Ends the core, or follows one that has stopped by itself, and starts it anew, with new screens. The game goes on
  /// with the title.
  void Restart();
  /// The same, but the game goes on at another place.
  void RestartAt(int chapter, int scene, int subscene);
  bool IsCoreRunning() const { return unicom_ && isCoreStarted_ && !unicom_->IsFinished(); }
  /// Why the core has ended or never started, while that is so.
  std::string GetFailure() const;
  bool CanRestart() const;
  bool GetNeverSleep() const { return neverSleep_; }  // the screen stays on

  // What the core's messages ask for.
  void UpdateFrame(std::shared_ptr<const Game::UpdateFrame> frame);
  void SetLatestSpriteList(std::shared_ptr<const Game::SpriteList> list);
  void SetLatestDrawFrame(std::shared_ptr<const Game::DrawFrame> frame) { latestDrawFrame_ = std::move(frame); }

  /// Goes on with a core that is behind while the program only waits for its next frame. What arrives is handled there
  /// and then, with the same input.
  void UseWait(std::chrono::steady_clock::time_point end);

  /// How many core frames are due. The cap leaves out time that can't be made up for.
  static int GetProcessFrameCount(double now, double& lastProcessAt, int cap);

  void Update() override { OnFrame(); }

 protected:
  /// Gives the renderers what the core sent last. Only now the shared records may be read.
  virtual void DrawPicture(const SpriteLists& sprites, const Game::DrawFrame* frame);

 private:
  void ApplicationPaused(bool isPaused) override;
  void ApplicationQuit() override;
  void OnRemove() override;

  void OnFrame();
  int ChooseSpeed();
  bool RunCoreFrames(int cap);
  bool IsBehind() const { return Time::Game - lastProcessAt_ > SecondPerFrame / 2; }
  void ShowPicture();
  void ShowConnectionStat();
  void CheckDisableAutoSleep();

  void StartNewCore();
  Task StartCore();
  void ForgetLastCore();
  void EndCore();
  void LoadViews();

  void UpdateScreen(const GameViews::Entry& screen, const Game::UpdateFrame& frame);
  void LogMode(const Game::UpdateFrame& frame);
  void ShowCurtains(const Game::UpdateFrame& frame);

  std::unique_ptr<Unicom> unicom_;
  std::string startFailure_;
  int run_ = 0;
  bool isCoreStarted_ = false, initialized_ = false;
  bool isCoreLate_ = false;  // it still works on a frame of an earlier rendered frame
  double lastProcessAt_ = 0, lastReceiveLogAt_ = 0;
  std::optional<Promise<>> titleIsThere_;  // again, after a restart

  QuietMoments quietMoments_;
  SpriteLists latestSpriteList_;
  std::shared_ptr<const Game::DrawFrame> latestDrawFrame_;
  Game::UpdateFrame::LoopEndMode loopendMode_{};
  std::string loopendFuncName_;
  std::map<std::string, std::string> screenFailures_;  // the last one of each
  bool neverSleep_ = false;
  double padStaysInUse_ = 0;  // seconds
};

}  // namespace Kas
