#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "content/ResourceCache.h"
#include "core/GameSetting.h"
#include "core/SharedRecords.h"
#include "engine/animation/Animator.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/assets/XmlFile.h"
#include "engine/graphics/FontFile.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Template.h"
#include "media/MediaNames.h"
#include "standin/games/MiniGame.h"

/// Reads a title's content as the game does, and names what is wrong. kaspack asks it before anything is published.

namespace fs = std::filesystem;
using namespace Kas;

namespace {

bool isGood = true;

void ReportMistake(const std::string& mistake) {
  fmt::print(stderr, "{}\n", mistake);
  isGood = false;
}

template <class Call>
void Try(Call call, const std::string& prefix = "") {
  try {
    call();
  } catch (const std::exception& error) {
    ReportMistake(prefix + error.what());
  }
}

/// Returns the bundle in which the game looks for what a line shows or plays; empty for other lines.
std::string GetBundle(const Standin::Script& script, const Standin::Line& line, const std::string& title,
                      const std::string& language) {
  auto& word = line.Command;
  std::string name(line.Get(word == "living"));  // it comes after the room's name
  int number = ToNumber<int>(name).value_or(0);
  constexpr std::string_view pictures[] = {"title", "room", "show", "window", "label", "next", "living"};
  if (std::find(std::begin(pictures), std::end(pictures), word) != std::end(pictures))
    return script.Rooms.contains(name.substr(0, name.find('/'))) ? "" : title + "/data/all/cg/" + ToLower(name);
  if (word == "card" || word == "announce") return title + "/data/all/cg/" + language + "/" + ToLower(name);
  if (word == "music" && name != "off") return MediaNames::GetMusic(title, number);
  if (word == "sound") return MediaNames::GetSounds(title, line.Arguments.size() > 1 ? number : 0, 0);
  if (word == "voice") return MediaNames::GetVoice(title, language, number);
  if (word == "movie") return MediaNames::GetMovie(title, language, number);
  return "";
}

/// Returns what a game shows and plays, as if it were lines of the story.
std::vector<Standin::Line> GetParts(const Standin::Line& game) {
  std::vector<Standin::Line> parts;
  auto add = [&](const Standin::Line& from, std::string word, std::string name) {
    parts.push_back({.File = from.File, .Number = from.Number, .Command = std::move(word), .Arguments = {name}});
  };
  auto& words = game.Arguments;
  bool isPick = game.Command == "pick", isPlace = isPick && !words.empty();
  if (isPlace) add(game, "show", words[0]);
  else if (isPick || game.Command == "panels")
    for (auto& piece : game.Options)
      for (size_t i = 1; i < piece.FindCondition(); ++i)
        if (auto& name = piece.Arguments[i]; name != "late" && name != "lost")
          add(piece, "show", (isPick ? "games/hang-" : "") + name);
  if (game.Command == "open" && game.Get(0) == "season") {
    if (words.size() > 1) add(game, "room", words[1]);
    for (size_t i = 3; i < words.size(); ++i) add(game, "music", words[i]);
  }
  return parts;
}

/// Checks that a line's bundle exists in some language. Otherwise it would be missed only when the story gets there.
void CheckBundles(const Standin::Script& script, const Standin::Line& line, const std::string& title) {
  std::string bundle;
  for (auto language : {"ch", "us", "jp"}) {
    bundle = GetBundle(script, line, title, language);
    auto file = bundle + ".ab";
    if (bundle.empty() || Files::Find("bundles/" + file)) return;
    if (RogueFileSystem::Instance->Exists(ResourceCache::PlatformDir() + "/" + file)) return;
  }
  line.Fail(fmt::format("there is no bundle {}", bundle));
}

/// Creates each game, which checks what its pieces name. Otherwise that would fail only when the story gets there.
void CheckGames(const Standin::Script& script, const std::string& prefix) {
  std::vector<char> buffer(100'000);
  Standin::FrontEnd frontEnd(buffer, nullptr);
  Standin::Profile profile("");
  Standin::Session session(frontEnd, script, profile, Game::LoadConfigResponse{.IsKa1 = GameSetting::IsKa1},
                           Standin::Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
  Standin::Menus menus(session);
  for (auto line : script.Lines) {
    if (!Standin::MiniGame::Exists(line.Command)) continue;
    for (auto& piece : line.Options) piece.Arguments.resize(piece.FindCondition());  // as if all conditions were met
    Try([&] { Standin::MiniGame::Create(menus, line); }, prefix);
  }
}

/// Checks the story. Another core than ours may have an archive of another kind.
void CheckStory(const std::string& title) {
  auto file = Files::Find(fmt::format("static/{0}/all/{0}_data.wad", title));
  auto archive = file ? file->Read() : "", prefix = "stories/" + title + ": ";
  if (!archive.starts_with("=== ") || archive.starts_with("=== rooms/")) return;
  Try(
      [&] {
        Standin::Script script(archive);
        for (auto& line : script.Lines) {
          Try([&] { CheckBundles(script, line, title); }, prefix);
          for (auto& part : GetParts(line)) Try([&] { CheckBundles(script, part, title); }, prefix);
        }
        CheckGames(script, prefix);
      },
      prefix);
}

/// Loads every screen, with the parts that it uses, but no part alone: some can't stand on their own.
void CheckScreens(const std::vector<std::string>& files) {
  constexpr std::string_view folder = "templates/", extension = ".xml", look = "{look}";
  std::set<std::string> screens, parts;
  for (auto& file : files) {
    if (!file.starts_with(folder)) continue;
    screens.insert(file.substr(folder.size(), file.size() - folder.size() - extension.size()));
    XmlFile screen(file);
    for (auto& use : screen.GetRoot().select_nodes(".//use/@template")) {
      std::string part = use.attribute().value();
      if (auto at = part.find(look); at != part.npos) part.replace(at, look.size(), Templates::Look);
      parts.insert(part);
    }
  }
  for (auto& screen : screens)
    if (!parts.contains(screen)) Try([&] { Templates::Load(screen); });
}

struct Reader {
  std::string_view Folder, Extension;
  void (*Read)(const std::string& name);
};
constexpr Reader readers[] = {{"animators/", ".xml", [](auto& name) { Asset<AnimatorStates>::Get(name); }},
                              {"clips/", ".xml", [](auto& name) { Asset<Clip>::Get(name); }},
                              {"materials/", ".xml", [](auto& name) { Asset<Material>::Get(name); }},
                              {"meshes/", ".mesh", [](auto& name) { Mesh::Get(name); }},
                              {"fonts/", ".txt", [](auto& name) { Asset<Font>::Get(name); }},
                              {"fonts/", "", [](auto& name) { FontFile(*Files::Find("fonts/" + name), ""); }}};

void CheckFile(const std::string& file) {
  for (auto& [folder, extension, read] : readers) {
    if (!file.starts_with(folder) || !file.ends_with(extension)) continue;
    auto name = file.substr(folder.size(), file.size() - folder.size() - extension.size());
    return Try([&] { read(name); }, file + ": ");
  }
}

/// Whether a bundle has models. Those with only pictures and sounds were checked before.
bool HasModels(const std::string& bundle) {
  auto files = PackFileSystem(RogueFileSystem::Instance->GetFileInfo(bundle)->GetRange()).GetFiles();
  return std::any_of(files.begin(), files.end(), [](auto& file) { return file.ends_with(".template"); });
}

void CheckBundle(const std::string& file) {
  auto folder = ResourceCache::PlatformDir() + "/";
  if (!file.starts_with(folder) || !HasModels(file)) return;
  auto name = file.substr(folder.size(), file.rfind('.') - folder.size());
  auto loaded = ResourceCache::LoadBundle(name).Then([](const ResourceCache::Entry&) {});
  loaded.Catch([](const std::exception& error) { ReportMistake(error.what()); });
  while (ResourceCache::IsLoading()) ResourceCache::Instance->Update();
}

void Check(const std::string& title, const fs::path& folder) {
  GameSetting::IsKa1 = title == "ka1";
  Templates::Look = GameSetting::IsKa1 ? "blue" : "car";
  auto program = fs::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Files::MountPack(program / pack);
  UnionFileSystem::Members packs;
  for (auto& file : fs::directory_iterator(folder)) packs.push_back(std::make_shared<PackFileSystem>(file.path()));
  RogueFileSystem::Init(packs);
  Files::Mount(RogueFileSystem::Find);
  ResourceCache::Init();
  ResourceCache::SetDependencies(Files::Read("static/" + title + "/all/dependency.txt"));

  CheckStory(title);
  auto files = RogueFileSystem::Instance->GetFiles(), programFiles = PackFileSystem(program / "base.tp").GetFiles();
  for (auto& file : files) CheckFile(file), CheckBundle(file);
  files.insert(files.end(), programFiles.begin(), programFiles.end());
  CheckScreens(files);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 3) {
    fmt::print(stderr, "usage: kascheck ka1|ka2 FOLDER\nReads the title's packs in this folder as the game does.\n");
    return 2;
  }
  Check(arguments[1], arguments[2]);
  return isGood ? 0 : 1;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
