#pragma once

#include "protocol/game/UpdateFrame.h"

/// What a frame's state means: questions that several screens ask. What screens have to tell each other stands here,
/// too.
namespace Kas {

namespace Ka1State {

using Frame = Game::UpdateFrame;

// ---- the speech window
bool IsNormalWindowOpen(const Frame& frame);
bool IsBlackWindowOpen(const Frame& frame);
bool IsTrialWindowOpen(const Frame& frame);
bool IsWindowHidden(const Frame& frame);  // by the player
bool IsDrawingText(const Frame& frame);
bool IsAuto(const Frame& frame);
bool IsPlayingFullScreenFlash(const Frame& frame);
bool IsPlayingScriptFlash(const Frame& frame);

// ---- the handbook
bool HasPocketbook(const Frame& frame);
bool IsPocketbookOpen(const Frame& frame);
bool IsPocketbookEntering(const Frame& frame);
bool IsPocketbookLeaving(const Frame& frame);  // its pages go out
bool IsPocketbookClosing(const Frame& frame);  // or it is about to
bool IsPageSettled(const Frame& frame);        // no page comes or goes

// ---- which game runs
bool CanInvestigate(const Frame& frame);
bool IsPrizeMachineOpen(const Frame& frame);
bool IsTrialGame(const Frame& frame);
bool IsMiniGame(const Frame& frame);  // in the trial, or the picture cloth
bool IsSurvivalHome(const Frame& frame);
bool IsSurvivalDayChanging(const Frame& frame);

}  // namespace Ka1State

namespace Ka2State {

using Frame = Game::UpdateFrame;

/// Set by the handbook's page of truths when it has handed one to the script.
inline bool HasPostedTruth = false;

bool IsNormalWindowOpen(const Frame& frame);
bool IsBlackWindowOpen(const Frame& frame);
bool IsTrialWindowOpen(const Frame& frame);
bool IsMessageWindowOpen(const Frame& frame);  // any of them
bool IsWindowHidden(const Frame& frame);       // by the player
bool IsAuto(const Frame& frame);
bool IsMessage(const Frame& frame);  // one with text
bool IsPlayingBreakEffect(const Frame& frame);
bool IsPlayingScriptFlash(const Frame& frame);

/// Whether there is a handbook now, be it open or not.
bool HasPocketbook(const Frame& frame);
bool IsHandbookOpen(const Frame& frame);
/// Each page of the handbook has modes of its own, which the core gives by the page's number.
int GetPageMode(const Frame& frame, GameKa2::Ka2PocketBook::Mode page);

bool IsDebate(const Frame& frame);  // in the Hearing, also while its people only talk

}  // namespace Ka2State

}  // namespace Kas
