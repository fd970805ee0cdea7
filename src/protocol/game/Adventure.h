#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

/// The help screen.
struct Ka1HsSystemGuideFra : Message<Ka1HsSystemGuideFra> {
  enum class Mode {
    SgModeOpen,
    SgModeSystemIn = 2,
    SgModeSystem,
    SgModeControlIn,
    SgModeControl,
    SgModeControlUp,
    SgModeControlDown,
    SgModeSystemUp,
    SgModeSystemDown,
    SgModeSystemPageL,
    SgModeSystemPageR,
    SgModeClose,
    SgModeClosed
  };
  WIRE(1, bool, IsActive);
  WIRE(2, enum Mode, Mode);
};

struct HelpInfo : Message<HelpInfo> {
  WIRE(1, std::string, Message);
};

struct HelpRequest : Message<HelpRequest> {
  WIRE(1, bool, Open);
};

struct HideWindowRequest : Message<HideWindowRequest> {
  WIRE(1, bool, Hide);
};

struct MessageAutoRequest : Message<MessageAutoRequest> {};

struct UpdateMessageRequest : Message<UpdateMessageRequest> {
  WIRE(1, int32_t, Selected);
  WIRE(2, bool, ReAciton);
  WIRE(3, bool, MessageNext);
  WIRE(4, bool, SuperSkip);
};

/// The things that can be examined in the room. The core sends them after a long touch, which SuperObservationRequest
/// reports.
struct SuperObservationInfoList : Message<SuperObservationInfoList> {
  struct SuperObservationInfo : Message<SuperObservationInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, int32_t, Type);
    WIRE(3, int32_t, No);
    WIRE(4, float, X);
    WIRE(5, float, Y);
  };
  WIRE(1, std::vector<SuperObservationInfo>, ObservationList);
};

struct SuperObservationRequest : Message<SuperObservationRequest> {
  WIRE(1, bool, Enter);
  WIRE(2, bool, Cancel);
};

/// The model that the player picked in the scene.
struct SelectedModelRequest : Message<SelectedModelRequest> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Color);
};

struct Skill : Message<Skill> {
  WIRE(1, std::string, Name);
  WIRE(2, std::string, Desc);
  WIRE(3, bool, Equiped);
};

struct UpdateBriefingRequest : Message<UpdateBriefingRequest> {
  WIRE(1, int32_t, Selected);
  WIRE(2, int32_t, SelectedSkill);
  WIRE(3, bool, MoveCursor);
  WIRE(4, bool, EquipRequest);
  WIRE(5, bool, CancelRequest);
};

struct ResultInfo : Message<ResultInfo> {
  WIRE(1, float, NavigationPositonLeftX);
  WIRE(2, float, NavigationPositonRightX);
  WIRE(3, bool, IsHiscore);
};

/// The prize machine.
struct Lotterbox : Message<Lotterbox> {
  WIRE(1, int32_t, Mode);
};

struct PlayScriptRequest : Message<PlayScriptRequest> {
  WIRE(1, int32_t, Episode);
  WIRE(2, int32_t, Progress);
  WIRE(3, int32_t, Move);
};

struct SelectMenuRequest : Message<SelectMenuRequest> {
  enum class Mode { SelectedDeprecated, Scene, MenuNum };
  WIRE(9, enum Mode, Mode);
  WIRE(1, int32_t, Selected);
  WIRE(2, int32_t, Chapter);
  WIRE(3, int32_t, Scene);
  WIRE(4, int32_t, Subscene);
  WIRE(5, int32_t, MenuNum);
  WIRE(6, int32_t, MinigameGameMode);
  WIRE(7, int32_t, MinigameGameType);
  WIRE(8, int32_t, MinigameGameStage);
};

struct TitleViewRequest : Message<TitleViewRequest> {
  WIRE(1, bool, BackgroundClicked);
  WIRE(2, int32_t, ClickedButton);
  WIRE(3, bool, FisnishTitleAnimation);
};

}  // namespace Kas::Game
