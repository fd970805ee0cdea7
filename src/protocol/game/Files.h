#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct FileLoadAsync {
  MESSAGE(FileLoadAsync);
  WIRE(1, std::string, FuncName);
  WIRE(2, std::string, Filename);
  WIRE(3, int32_t, Type);
  WIRE(4, int32_t, IfAssetBundle);
  WIRE(5, int32_t, FNo);
  WIRE(6, int64_t, Address);
};

struct FileLoadAsyncResult {
  MESSAGE(FileLoadAsyncResult);
};

struct FileLoadCheck {
  MESSAGE(FileLoadCheck);
  WIRE(1, int32_t, FNo);
};

struct FileLoadCheckResult {
  MESSAGE(FileLoadCheckResult);
  WIRE(1, bool, Loaded);
};

/// The core has no more use for a file.
struct FileLoadEnd {
  MESSAGE(FileLoadEnd);
  WIRE(6, int32_t, FNo);
};

struct FileLoadEndResult {
  MESSAGE(FileLoadEndResult);
};

/// Tells at which address the core keeps an entry of a loaded pack.
struct MemPacAddrGet {
  MESSAGE(MemPacAddrGet);
  WIRE(1, int64_t, ParentAddress);
  WIRE(2, int64_t, Address);
  WIRE(3, int32_t, PackIndex);
};

struct MemPacAddrGetResult {
  MESSAGE(MemPacAddrGetResult);
  WIRE(1, bool, Error);
};

/// Never handled.
struct FileLoadAddress {
  MESSAGE(FileLoadAddress);
  WIRE(1, int32_t, FNo);
  WIRE(2, int64_t, Address);
};

struct FileLoadAddressResult {
  MESSAGE(FileLoadAddressResult);
};

}  // namespace Kas::Game
