#pragma once

#include "protocol/Message.h"
#include "protocol/master/Master.h"

namespace Kas::Game {

struct LoadConfig {
  MESSAGE(LoadConfig);
  WIRE(1, std::string, CommitId);
};

struct LoadConfigResponse {
  MESSAGE(LoadConfigResponse);
  struct FileMapping {
    MESSAGE(FileMapping);
    WIRE(1, std::string, Filename);
    WIRE(2, std::string, LocalPath);
  };
  struct GlyphInfo {
    MESSAGE(GlyphInfo);
    WIRE(1, int32_t, Codepoint);
    WIRE(2, int32_t, Width);
    WIRE(3, int32_t, Height);
    WIRE(4, int32_t, LeftPad);
    WIRE(5, int32_t, RightPad);
  };
  struct FontGlyphInfo {
    MESSAGE(FontGlyphInfo);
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
struct FreeMessage {
  MESSAGE(FreeMessage);
  WIRE(1, std::string, Name);
  WIRE(2, std::string, Message);
};

/// Asks for a WaitForAckRequest.
struct WaitForAck {
  MESSAGE(WaitForAck);
};

struct WaitForAckRequest {
  MESSAGE(WaitForAckRequest);
};

struct DeviceInfo {
  MESSAGE(DeviceInfo);
  WIRE(1, int32_t, ScreenWidth);
  WIRE(2, int32_t, ScreenHeight);
};

struct BrowserGoto {
  MESSAGE(BrowserGoto);
  WIRE(1, std::string, Url);
};

/// Never handled.
struct Wait {
  MESSAGE(Wait);
  WIRE(1, int32_t, WaitType);
};

struct WaitFinishRequest {
  MESSAGE(WaitFinishRequest);
  WIRE(2, int32_t, WaitType);
};

struct Command {
  MESSAGE(Command);
  WIRE(1, int32_t, Id);
  WIRE(2, bool, Enabled);
};

struct SendCommand {
  MESSAGE(SendCommand);
  WIRE(1, std::vector<struct Command>, Command);
};

/// Marks where the core's frame begins and ends.
struct FrameInfo {
  MESSAGE(FrameInfo);
  enum class Type { Unknown, FrameStart, FrameEnd };
  WIRE(1, std::string, Name);
  WIRE(2, enum Type, Type);
  WIRE(3, int32_t, FrameNo);
};

/// The core can't go on.
struct RuntimeError {
  MESSAGE(RuntimeError);
  WIRE(1, std::string, Reason);
};

struct TerminateRequest {
  MESSAGE(TerminateRequest);
  WIRE(1, std::string, Reason);
};

}  // namespace Kas::Game
