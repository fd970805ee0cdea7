#include "save/SaveData.h"

#include <fmt/format.h>
#include <zlib.h>

#include <chrono>
#include <ctime>

#include "content/G.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "engine/Log.h"

namespace Kas::Game {

static constexpr int64_t TicksPerSecond = 10'000'000;
static constexpr int64_t SecondsFrom1601To1970 = 11'644'473'600;
static constexpr size_t MaxGameState = 32 << 20;  // what the link to the core can carry

static std::string GetTextWithValue(const char* id, int value) { return Marker::T(id).Format({value}).Text(); }
/// Returns the text whose id ends with this number.
static std::string GetNumberedText(const char* id, int number) { return Marker::T(id + std::to_string(number)).Text(); }
/// Returns a text that belongs to the story, or an empty one if the content lacks it.
static std::string FindNumberedStoryText(const char* id, int number) {
  return G::ResolveMessage("T", id + std::to_string(number), "", true).value_or("");
}
static bool IsWithin(int value, int first, int last) { return value >= first && value <= last; }

static std::string MakeTitleKa2(const SaveData& record) {
  if (!IsWithin(record.Chapter, 0, 7)) return "";
  auto title = GetNumberedText("SAVEDATA_CHAPTER_", record.Chapter);
  if (IsWithin(record.Part, 33, 44)) title += FindNumberedStoryText("SAVEDATA_MODE_", record.Part - 33);
  return title;
}

std::string GetChapterName(int chapter) {
  if (chapter == 0) return Marker::T("SAVEDATA_CHAPTER_PROLOGUE").Text();
  if (chapter == 7) return Marker::T("SAVEDATA_CHAPTER_EPILOGUE").Text();
  return IsWithin(chapter, 1, 6) ? GetTextWithValue("SAVEDATA_CHAPTER_CHAPTER", chapter) : "";
}

std::string GetChapterTitle(int chapter) {
  return GetChapterName(chapter) + FindNumberedStoryText("CHAPTER_TITLE_", chapter);
}

static std::string MakeTitleKa1(SaveData& record) {
  auto title = GetChapterName(record.Chapter);
  if (!IsWithin(record.Part, 16, 26)) return title;
  title += FindNumberedStoryText("SAVEDATA_MODE_", record.Part - 16);
  if (IsWithin(record.Part, 17, 21) && IsWithin(record.GameTime, 0, 4))
    title += GetNumberedText("SAVEDATA_TIME_", record.GameTime);
  if (record.Part != 24) return title;
  if (record.Chapter == 5) record.Phase = std::min(record.Phase, 11);
  if (record.Phase >= 1) title += GetTextWithValue("SAVEDATA_PHASE", record.Phase);
  return title;
}

const std::string& GetDisplayTitle(SaveData& record) {
  if (!record.IsSmartphone) return record.Subtitle;
  if (record.ShownTitle) return *record.ShownTitle;
  if (record.GameMode == 1) record.ShownTitle = GetTextWithValue("SAVEDATA_SURVIVAL", record.SurvivalDay);
  else record.ShownTitle = GameSetting::IsKa1 ? MakeTitleKa1(record) : MakeTitleKa2(record);
  return *record.ShownTitle;
}

std::string GetDisplayDateTime(const SaveData& record) {
  if (!record.IsSmartphone) return record.Datetime;
  time_t seconds = record.SavedAt / TicksPerSecond - SecondsFrom1601To1970;
  tm local{};
  localtime_r(&seconds, &local);

  auto text = Marker::T("yyyy年MM月dd日 HH:mm").Text();
  const std::pair<std::string_view, std::string> parts[] = {{"yyyy", fmt::format("{:04}", 1900 + local.tm_year)},
                                                            {"MM", fmt::format("{:02}", 1 + local.tm_mon)},
                                                            {"dd", fmt::format("{:02}", local.tm_mday)},
                                                            {"HH", fmt::format("{:02}", local.tm_hour)},
                                                            {"mm", fmt::format("{:02}", local.tm_min)}};
  for (auto& [pattern, value] : parts)
    if (auto pos = text.find(pattern); pos != text.npos) text.replace(pos, pattern.size(), value);
  return text;
}

void Compress(SaveData& record) {
  if (record.Compressed) return;
  auto size = compressBound(record.Data.size());
  Bytes packed(size, '\0');
  auto result = compress(reinterpret_cast<Bytef*>(packed.data()), &size,
                         reinterpret_cast<const Bytef*>(record.Data.data()), record.Data.size());
  if (result != Z_OK) throw std::runtime_error("the game state can't be packed");
  packed.resize(size);
  Log::Info("Savedata compression {} => {}", record.Data.size(), size);
  record.Data = std::move(packed);
  record.Compressed = true;
}

Bytes GetDecompressedData(const SaveData& record) {
  if (!record.Compressed) return record.Data;
  Bytes data(MaxGameState, '\0');
  uLongf size = data.size();
  auto result = uncompress(reinterpret_cast<Bytef*>(data.data()), &size,
                           reinterpret_cast<const Bytef*>(record.Data.data()), record.Data.size());
  if (result != Z_OK) throw std::runtime_error("a save's game state is damaged or too large");
  return data.substr(0, size);
}

int64_t GetFileTime() {
  auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, TicksPerSecond>>;
  return std::chrono::duration_cast<Ticks>(sinceEpoch).count() + SecondsFrom1601To1970 * TicksPerSecond;
}

}  // namespace Kas::Game
