#pragma once

#include <optional>

#include "protocol/Message.h"

namespace Kas::Game {

struct SaveData : Message<SaveData> {
  WIRE(1, std::string, Title);
  WIRE(2, std::string, Subtitle);
  WIRE(3, std::string, Datetime);
  WIRE(17, bool, Compressed);
  WIRE(4, Bytes, Data);
  WIRE(5, Bytes, ImagePng);
  WIRE(6, int64_t, SavedAt);
  WIRE(12, bool, IsSmartphone);
  WIRE(7, int32_t, GameMode);
  WIRE(8, int32_t, Chapter);
  WIRE(14, int32_t, Scene);
  WIRE(15, int32_t, Subscene);
  WIRE(16, int32_t, MapModelNo);
  WIRE(9, int32_t, Part);
  WIRE(10, int32_t, Phase);
  WIRE(11, int32_t, GameTime);
  WIRE(13, int32_t, SurvivalDay);

  std::optional<std::string> ShownTitle{};  // isn't sent; see save/SaveData.h
};

struct WriteSaveData : Message<WriteSaveData> {
  WIRE(1, int32_t, SlotNumber);
  WIRE(2, SaveData, Data);
  WIRE(3, int32_t, CaptureTexNo);
};

struct WriteAutoSaveData : Message<WriteAutoSaveData> {
  WIRE(1, SaveData, Data);
};

struct SaveDataSelectRequest : Message<SaveDataSelectRequest> {
  WIRE(1, bool, Selected);
  WIRE(2, Bytes, Data);
  WIRE(3, int32_t, SlotNumber);
};

struct OptionInfo : Message<OptionInfo> {
  WIRE(1, int32_t, BgmVol);
  WIRE(2, int32_t, SeVol);
  WIRE(3, int32_t, VoiceVol);
  WIRE(4, int32_t, ActionDiff);
  WIRE(5, int32_t, InferenceDiff);
  WIRE(6, int32_t, FpsCameraAnime);
  WIRE(7, int32_t, TargetSpeed);
  WIRE(8, int32_t, CameraSpeed);
};

struct OptionRequest : Message<OptionRequest> {
  WIRE(1, int32_t, BgmVol);
  WIRE(2, int32_t, SeVol);
  WIRE(3, int32_t, VoiceVol);
  WIRE(4, int32_t, ActionDiff);
  WIRE(5, int32_t, InferenceDiff);
  WIRE(6, int32_t, FpsCameraAnime);
  WIRE(7, int32_t, TargetSpeed);
  WIRE(8, int32_t, CameraSpeed);
  WIRE(9, bool, EnterDefault);
};

struct SystemRequest : Message<SystemRequest> {
  WIRE(1, bool, SaveButtonClicked);
  WIRE(2, bool, LoadButtonClicked);
  WIRE(3, bool, OptionButtonClicked);
  WIRE(4, bool, TitlebackButtonClicked);
};

struct DebugAllSkillRequest : Message<DebugAllSkillRequest> {};

struct DebugPresentMaxRequest : Message<DebugPresentMaxRequest> {};

struct DebugProfLevelMaxRequest : Message<DebugProfLevelMaxRequest> {};

struct DebugSurvivalItemMaxRequest : Message<DebugSurvivalItemMaxRequest> {};

}  // namespace Kas::Game
