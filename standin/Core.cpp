#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "standin/Story.h"

namespace Kas::Standin {

static std::string ReadFile(const std::string& path, const std::string& name) {
  std::ifstream stream(path, std::ios::binary);
  if (!stream) throw StoryError("'" + name + "' can't be read: " + std::strerror(errno));
  return {std::istreambuf_iterator<char>(stream), {}};
}

/// Returns the archive's files that list what is in the title's 3D rooms.
static std::string GetRooms(const std::string& archive) {
  std::string rooms;
  constexpr const char *fileMark = "=== ", *roomMark = "=== rooms/";
  for (size_t start = archive.find(roomMark), end; start != archive.npos; start = archive.find(roomMark, end)) {
    end = archive.find(fileMark, start + 1);
    rooms += archive.substr(start, end - start);
    if (end == archive.npos) break;
  }
  return rooms;
}

namespace {
struct Archive {
  std::string Text, ProfileFile;
};
}  // namespace

/// Reads the archive, and finds the profile's file next to it. A story from KAS_STORY has its own profile there.
static Archive ReadArchive(const Game::LoadConfigResponse& config) {
  if (config.FileMappings.empty()) throw StoryError("the front end names no archive");
  std::filesystem::path archive = config.FileMappings[0].LocalPath;
  auto* story = std::getenv("KAS_STORY");
  if (!story) return {ReadFile(archive, config.FileMappings[0].Filename), archive.replace_extension("kept")};
  auto name = std::filesystem::path(story).filename();
  auto rooms = GetRooms(ReadFile(archive, config.FileMappings[0].Filename));
  return {"=== " + name.string() + "\n" + ReadFile(story, story) + "\n" + rooms,
          archive.replace_filename(name).replace_extension("kept")};
}

/// Plays until the front end wants the core to end. Errors are reported to it, as it then has to end the game.
static void Run(FrontEnd& frontEnd, SpriteMem* sprites, FontControlInfoMem* boxes) try {
  frontEnd.Write(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameEnd});
  frontEnd.SendBatch();
  auto config = frontEnd.Ask<Game::LoadConfigResponse>(Game::LoadConfig{.CommitId = "standin0"});
  auto archive = ReadArchive(config);
  Script script(archive.Text);
  Profile profile(archive.ProfileFile);
  Canvas canvas(sprites, boxes, config.Lang == Master::LangType::En, GetInk(config.IsKa1));
  Story(frontEnd, script, profile, config, canvas).Play();
} catch (const std::exception& error) {
  frontEnd.Write(Game::RuntimeError{.Reason = error.what()});
  frontEnd.Exchange();
}

}  // namespace Kas::Standin

extern "C" int32_t DllTest(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t), Kas::SpriteMem* sprites,
                           Kas::FontControlInfoMem* boxes) {
  std::fill_n(sprites, 4096, Kas::SpriteMem{});
  std::fill_n(boxes, 512, Kas::FontControlInfoMem{});
  try {
    Kas::Standin::FrontEnd frontEnd({reinterpret_cast<char*>(buffer), size_t(bufferSize)}, send);
    Kas::Standin::Run(frontEnd, sprites, boxes);
  } catch (const Kas::Standin::FrontEnd::Shutdown&) {
  }
  return 0;
}
