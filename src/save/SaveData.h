#pragma once

#include "protocol/game/System.h"

/// The front end's side of a save record: what the player reads of it, and its packed game state.
namespace Kas::Game {

/// Made in the language of the first call, and then kept.
const std::string& GetDisplayTitle(SaveData& record);
std::string GetChapterName(int chapter);   // of the first title
std::string GetChapterTitle(int chapter);  // with what it is called, where the content says so
std::string GetDisplayDateTime(const SaveData& record);

/// Packs the game state, unless it is packed already.
void Compress(SaveData& record);
/// The game state as the core wrote it. Throws when it is damaged.
Bytes GetDecompressedData(const SaveData& record);

/// 100-nanosecond steps since 1601, as SavedAt counts them.
int64_t GetFileTime();

}  // namespace Kas::Game
