#pragma once

#include "protocol/game/System.h"

/// The front end's functions for save records: they make the texts that players see, and pack the game state.
namespace Kas::Game {

/// Returns the title that players see. The first call makes it in the current language; the record then keeps it.
const std::string& GetDisplayTitle(SaveData& record);
std::string GetChapterName(int chapter);   // for title 1's chapters
std::string GetChapterTitle(int chapter);  // the name, and the chapter's own title if the content has one
std::string GetDisplayDateTime(const SaveData& record);

/// Packs the game state, unless it is packed already.
void Compress(SaveData& record);
/// Returns the game state as the core wrote it. Throws if it is damaged.
Bytes GetDecompressedData(const SaveData& record);

/// Returns the current time in 100-nanosecond steps since 1601, which is the unit of SavedAt.
int64_t GetFileTime();

}  // namespace Kas::Game
