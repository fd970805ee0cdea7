#pragma once

#include "protocol/Message.h"
#include "protocol/master/Master.h"

namespace Kas::Game {

struct LoadConfig : Message<LoadConfig> {
  WIRE(1, std::string, CommitId);
};

struct LoadConfigResponse : Message<LoadConfigResponse> {
  struct FileMapping : Message<FileMapping> {
    WIRE(1, std::string, Filename);
    WIRE(2, std::string, LocalPath);
  };
  struct GlyphInfo : Message<GlyphInfo> {
    WIRE(1, int32_t, Codepoint);
    WIRE(2, int32_t, Width);
    WIRE(3, int32_t, Height);
    WIRE(4, int32_t, LeftPad);
    WIRE(5, int32_t, RightPad);
  };
  struct FontGlyphInfo : Message<FontGlyphInfo> {
    WIRE(1, std::vector<GlyphInfo>, Glyphs);
  };
  WIRE(6, bool, IsKa1);
  WIRE(7, bool, TouchEnabled);
  WIRE(1, std::vector<FileMapping>, FileMappings);
  WIRE(2, bool, HidePadUi);
  WIRE(3, float, KotodamaSpeedFont);
  WIRE(4, float, KotodamaSpeedBullet);
  WIRE(8, int32_t, ScreenWidth);
  WIRE(9, int32_t, ScreenHeight);
  WIRE(10, int32_t, DeviceScreenWidth);
  WIRE(11, int32_t, DeviceScreenHeight);
  WIRE(12, Master::LangType, Lang);
  WIRE(13, std::vector<Master::I18nMessage>, I18nMessage);
  WIRE(14, std::vector<FontGlyphInfo>, GlyphInfos);
  WIRE(15, bool, DebugStartEnabled);
  WIRE(16, int32_t, DebugStartChapter);
  WIRE(17, int32_t, DebugStartScene);
  WIRE(18, int32_t, DebugStartSubscene);
  WIRE(19, Master::LangType, VoiceLang);
  WIRE(20, int32_t, NotchSize);
};

/// Text for the log.
struct FreeMessage : Message<FreeMessage> {
  WIRE(1, std::string, Name);
  WIRE(2, std::string, Message);
};

/// Asks for a WaitForAckRequest.
struct WaitForAck : Message<WaitForAck> {};

struct WaitForAckRequest : Message<WaitForAckRequest> {};

struct DeviceInfo : Message<DeviceInfo> {
  WIRE(1, int32_t, ScreenWidth);
  WIRE(2, int32_t, ScreenHeight);
};

struct BrowserGoto : Message<BrowserGoto> {
  WIRE(1, std::string, Url);
};

/// Never handled.
struct Wait : Message<Wait> {
  WIRE(1, int32_t, WaitType);
};

struct WaitFinishRequest : Message<WaitFinishRequest> {
  WIRE(2, int32_t, WaitType);
};

struct Command : Message<Command> {
  WIRE(1, int32_t, Id);
  WIRE(2, bool, Enabled);
};

struct SendCommand : Message<SendCommand> {
  WIRE(1, std::vector<struct Command>, Command);
};

/// Marks where the core's frame begins and ends.
struct FrameInfo : Message<FrameInfo> {
  enum class Type { Unknown, FrameStart, FrameEnd };
  WIRE(1, std::string, Name);
  WIRE(2, enum Type, Type);
  WIRE(3, int32_t, FrameNo);
};

/// The core can't continue.
struct RuntimeError : Message<RuntimeError> {
  WIRE(1, std::string, Reason);
};

struct TerminateRequest : Message<TerminateRequest> {
  WIRE(1, std::string, Reason);
};

}  // namespace Kas::Game
