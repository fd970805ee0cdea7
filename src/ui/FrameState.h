#pragma once

#include "protocol/game/UpdateFrame.h"

/// Answers questions that several screens have about the core's frame state, and holds what screens tell each other.
namespace Kas {

namespace Ka1State {

using Frame = Game::UpdateFrame;

// ---- the message window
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
bool IsPocketbookLeaving(const Frame& frame);  // its pages are moving out
bool IsPocketbookClosing(const Frame& frame);  // its pages are moving out, or are about to
bool IsPageSettled(const Frame& frame);        // no page is moving in or out

// ---- which game runs
bool CanInvestigate(const Frame& frame);
bool IsPrizeMachineOpen(const Frame& frame);
bool IsTrialGame(const Frame& frame);
bool IsMiniGame(const Frame& frame);  // IsTrialGame, or the game of ClimaxInferView
bool IsSurvivalHome(const Frame& frame);
bool IsSurvivalDayChanging(const Frame& frame);

}  // namespace Ka1State

namespace Ka2State {

using Frame = Game::UpdateFrame;

/// Whether the handbook's page of clues has passed one to the script. Ka2MainView resets it.
inline bool HasPostedTruth = false;

bool IsNormalWindowOpen(const Frame& frame);
bool IsBlackWindowOpen(const Frame& frame);
bool IsTrialWindowOpen(const Frame& frame);
bool IsMessageWindowOpen(const Frame& frame);  // any of the three above
bool IsWindowHidden(const Frame& frame);       // by the player
bool IsAuto(const Frame& frame);
bool IsMessage(const Frame& frame);  // whether a message with text is shown
bool IsPlayingBreakEffect(const Frame& frame);
bool IsPlayingScriptFlash(const Frame& frame);

/// Whether there is a handbook now, be it open or not.
bool HasPocketbook(const Frame& frame);
bool IsHandbookOpen(const Frame& frame);
/// Returns the current mode of one of the handbook's pages. Each page has modes of its own.
int GetPageMode(const Frame& frame, GameKa2::Ka2PocketBook::Mode page);

bool IsDebate(const Frame& frame);  // a debate in the Hearing, also while people only talk; false in duels (Hanron)

}  // namespace Ka2State

}  // namespace Kas
