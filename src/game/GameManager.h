#pragma once

#include <chrono>
#include <map>
#include <memory>

#include "core/Singleton.h"
#include "core/Unicom.h"
#include "game/ResourceCleanup.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/UpdateFrame.h"
#include "render/SpriteManager.h"
#include "ui/GameViews.h"

namespace Kas {

/// The heart of the program: runs the core's frames, 60 in a second of game time, hands each one's state to all
/// screens, sends their answer, and gives the renderers the core's picture.
class GameManager : public MonoSingleton<GameManager> {
 public:
  static constexpr int UpdateOrder = 100;  // after all that reads the player's input
  static constexpr double SecondPerFrame = 0.016666668f;

  SETTING(bool, LogEnabled, false);  // logs how much the core sends
  SETTING(bool, ModeLogEnabled, false);
  SETTING(bool, ShowFrameApi, false);
  SETTING(bool, ShowMessageApi, false);
  SETTING(bool, ForceFrameSkip, false);  // two core frames in every rendered one
  SETTING(int, MaxProcessFrame, 4);      // the most core frames in a rendered one
  SETTING(int, Patience, 40);            // milliseconds that a rendered frame waits for the core

  static inline std::function<CoreEntry> Core = KasDll::DllTest;  // tests replace it

  /// Starts the core and loads the screens of the current title. Until the core has started, it waits.
  Task Init();
  /// Ends the core if it still runs, and starts a new one with new screens. The game continues with the title.
  void Restart();
  /// Restarts the core like Restart, but the game continues at another place of the story.
  void RestartAt(int chapter, int scene, int subscene);
  bool IsCoreRunning() const { return unicom_ && isCoreStarted_ && !unicom_->IsFinished(); }
  /// Returns why the core has ended or couldn't start; otherwise empty.
  std::string GetFailure() const;
  bool CanRestart() const;
  bool GetNeverSleep() const { return neverSleep_; }  // whether the device's screen is kept on

  // Called by the handlers of the core's messages (LinkControl.cpp).
  void UpdateFrame(std::shared_ptr<const Game::UpdateFrame> frame);
  void SetLatestSpriteList(std::shared_ptr<const Game::SpriteList> list);
  void SetLatestDrawFrame(std::shared_ptr<const Game::DrawFrame> frame) { latestDrawFrame_ = std::move(frame); }

  /// Lets a core that is late continue its work while the program only waits for its own next frame. Messages that
  /// arrive are handled at once, with the same input.
  void CatchUp(std::chrono::steady_clock::time_point end);

  /// Returns how many core frames are due, at least one and at most `cap`. Further ones are dropped.
  static int GetProcessFrameCount(double now, double& lastProcessAt, int cap);

  void Update() override { OnFrame(); }

 protected:
  /// Passes what the core sent last to the renderers. They may read the shared records only during this call.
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
  int startCount_ = 0;
  bool isCoreStarted_ = false, initialized_ = false;
  bool isCoreLate_ = false;  // the core is still working on a frame that it began in an earlier rendered frame
  double lastProcessAt_ = 0, lastReceiveLogAt_ = 0;
  std::optional<Promise<>> titleOpened_;  // pending until the title is open again after a restart

  ResourceCleanup resourceCleanup_;
  SpriteLists latestSpriteList_;
  std::shared_ptr<const Game::DrawFrame> latestDrawFrame_;
  Game::UpdateFrame::LoopEndMode loopendMode_{};
  std::string loopendFuncName_;
  std::map<std::string, std::string> screenFailures_;  // the last error of each screen, by name
  bool neverSleep_ = false;
  double secondsUntilPadIdle_ = 0;
};

}  // namespace Kas
