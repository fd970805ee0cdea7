#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct FileLoadAsync : Message<FileLoadAsync> {
  WIRE(1, std::string, FuncName);
  WIRE(2, std::string, Filename);
  WIRE(3, int32_t, Type);
  WIRE(4, int32_t, IfAssetBundle);
  WIRE(5, int32_t, FNo);
  WIRE(6, int64_t, Address);
};

struct FileLoadAsyncResult : Message<FileLoadAsyncResult> {};

struct FileLoadCheck : Message<FileLoadCheck> {
  WIRE(1, int32_t, FNo);
};

struct FileLoadCheckResult : Message<FileLoadCheckResult> {
  WIRE(1, bool, Loaded);
};

/// The core has no more use for a file.
struct FileLoadEnd : Message<FileLoadEnd> {
  WIRE(6, int32_t, FNo);
};

struct FileLoadEndResult : Message<FileLoadEndResult> {};

/// Reports at which address the core keeps an entry of a loaded pack.
struct MemPacAddrGet : Message<MemPacAddrGet> {
  WIRE(1, int64_t, ParentAddress);
  WIRE(2, int64_t, Address);
  WIRE(3, int32_t, PackIndex);
};

struct MemPacAddrGetResult : Message<MemPacAddrGetResult> {
  WIRE(1, bool, Error);
};

/// Never handled.
struct FileLoadAddress : Message<FileLoadAddress> {
  WIRE(1, int32_t, FNo);
  WIRE(2, int64_t, Address);
};

struct FileLoadAddressResult : Message<FileLoadAddressResult> {};

}  // namespace Kas::Game
