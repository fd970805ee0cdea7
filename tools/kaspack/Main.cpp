#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <thread>
#include <utility>

#include "Bundles.h"
#include "Cache.h"
#include "Checks.h"
#include "MasterData.h"
#include "Model.h"
#include "Packs.h"
#include "Picture.h"
#include "Text.h"
#include "engine/assets/Hash128.h"
#include "engine/assets/PackWriter.h"

namespace fs = std::filesystem;
using namespace Kas;

namespace {

/// All files below a folder, by their path within it, in the same order everywhere.
std::vector<std::string> List(const fs::path& folder) {
  std::vector<std::string> files;
  for (auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.') &&
        entry.path() != folder / "bundles.txt")
      files.push_back(entry.path().lexically_relative(folder));
  std::sort(files.begin(), files.end());
  return files;
}

/// The folder with the build's own tools, so that recipes can call these by name.
const fs::path tools = fs::read_symlink("/proc/self/exe").parent_path();

/// "stories/ka1/*.txt" stands for all such files, in the order of their names.
std::vector<fs::path> FindNeeded(const fs::path& needed) {
  if (needed.stem() != "*") return {needed};
  std::vector<fs::path> files;
  for (auto& entry : fs::directory_iterator(needed.parent_path()))
    if (entry.path().extension() == needed.extension()) files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

/// Makes the file of this name. Files that it needs, each named by a line `# needs pictures/parts/blue-river.svg`, are
/// the recipe's further arguments.
std::string FollowRecipe(const fs::path& assets, const std::string& recipe, const Cache::Check& check, Cache& cache) {
  constexpr std::string_view mark = "# needs ";
  // In some languages, its tools would write 0.5 as 0,5.
  std::vector<std::string> command{"env", "LC_ALL=C.UTF-8", "sh", "{in}", "{out}"};
  std::string hashes;  // when one changes, the recipe is followed again
  for (auto line : Split(recipe, '\n')) {
    if (!line.starts_with(mark)) continue;
    for (auto& file : FindNeeded(assets / line.substr(mark.size()))) {
      command.push_back(file);
      hashes += "\n# " + Md5(ReadFile(file)).ToString();
    }
  }
  if (recipe.find("kassynth") != recipe.npos) hashes += "\n# " + Md5(ReadFile(tools / "kassynth")).ToString();
  return cache.Make(recipe + hashes, command, check);
}

struct Title {
  std::string Name, Look;
};
const Title titles[] = {{"ka1", "blue"}, {"ka2", "car"}};

/// Whether a file serves a title: "templates/blue/Title.xml" title 1, whose look is blue, "templates/Page.xml" both.
bool IsFor(const Title& wanted, std::string_view file) {
  for (auto& title : titles)
    for (auto part : Split(file, '/'))
      if (part == title.Name || part == title.Look) return title.Name == wanted.Name;
  return true;
}

/// Checks that a text, story or static file is in a folder for its title. Texts may also be for both titles, or a look.
void CheckTitle(std::string_view file) {
  for (std::string_view folder : {"texts/", "stories/", "static/"}) {
    if (!file.starts_with(folder)) continue;
    auto path = file.substr(folder.size()), first = path.substr(0, path.find('/'));
    bool isForAll = path == first || first == titles[0].Look || first == titles[1].Look;
    if (folder != "texts/" || !isForAll) GetTitle(path);
  }
}

/// Converts a model, and checks the pictures in it like all others.
Source ConvertRoom(const std::string& name, std::string_view content, Cache& cache) {
  auto source = ConvertModel(name, content);
  for (auto& product : source.Products)
    if (auto check = FindCheck(product.Name)) cache.CheckOnce(product.Content, check);
  return source;
}

/// Throws if a text isn't UTF-8: players would read nonsense.
void CheckEncoding(std::string_view text) {
  for (auto rest = text; !rest.empty();) {
    size_t position = text.size() - rest.size();
    if (TakeCharacter(rest) == U'\uFFFD') throw LineError(text, position, "it isn't UTF-8");
  }
}

/// Converts one file for the build.
Source Convert(const fs::path& assets, const std::string& file, Cache& cache) {
  if (IsPart(file)) return {file, {}};
  CheckTitle(file);
  auto name = GetGameName(file), stem = name.substr(0, name.rfind('.'));
  auto check = FindCheck(name);
  auto content = ReadFile(assets / file);
  if (file.ends_with(".sh")) content = FollowRecipe(assets, content, check, cache);
  else if (check) cache.CheckOnce(content, check);
  if (name.starts_with("texts/") || name.starts_with("stories/")) CheckEncoding(content);

  if (name.ends_with(".svg")) return {name, DrawPicture(assets, name, content, cache)};
  if (name.ends_with(".glb")) return ConvertRoom(stem, content, cache);
  if (name.starts_with("texts/")) return {name, {{stem + ".pb", MakeMasterData(file, content)}}};
  Source source{name, {{name, std::move(content)}}};
  bool isPicture = name.starts_with("pictures/") && name.ends_with(".png");
  if (isPicture && !fs::exists(assets / (stem + ".sprites")))
    source.Products.push_back(DescribePicture(source.Products[0]));
  return source;
}

/// Converts the files in parallel. A broken file keeps its name in the list, so that references to it aren't reported,
/// too.
std::vector<Source> ConvertAll(const fs::path& assets, const std::vector<std::string>& files, Cache& cache,
                               Mistakes& mistakes) {
  std::vector<Source> sources(files.size());
  std::atomic<size_t> next = 0;
  auto work = [&] {
    for (size_t i; (i = next++) < files.size();) try {
        sources[i].Name = GetGameName(files[i]);
        sources[i] = Convert(assets, files[i], cache);
      } catch (const LineError& error) {
        mistakes.Add(sources[i].Name + ":" + error.what());
      } catch (const std::exception& error) {
        mistakes.Add(DescribeError(error, files[i]));
      }
  };
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) threads.emplace_back(work);
  threads.clear();
  ReportDuplicates(files, sources, mistakes);
  return sources;
}

/// Writes a path as dependency files need it.
std::string Escape(const fs::path& path) {
  auto text = path.string();
  ReplaceAll(text, " ", "\\ ");
  return text;
}

/// Tells the build when to run again: when a file changes, or a folder gets or loses one.
void WriteDependencies(const fs::path& file, const fs::path& target, const fs::path& assets) {
  auto text = Escape(target) + ": " + Escape(assets);
  for (auto& entry : fs::recursive_directory_iterator(assets)) text += " \\\n " + Escape(entry.path());
  WriteFile(file, text + "\n");
}

bool IsTexts(std::string_view file) { return file.starts_with("texts/") && file.ends_with("_I18nMessage.txt"); }
/// Whether a file belongs to a story. So does what the galleries and the handbook show.
bool IsContent(std::string_view file) {
  return file.starts_with("static/") || file.starts_with("texts/") || file.starts_with("stories/") ||
         file.find("/gallery/") != file.npos || file.find("/handbook/") != file.npos;
}

/// The texts in a title's or a look's folder; without one, those for both titles.
std::vector<std::string> FindTexts(const std::vector<Source>& sources, const std::string& folder = "") {
  std::vector<std::string> texts;
  for (auto& source : sources) {
    if (!IsTexts(source.Name)) continue;
    auto path = std::string_view(source.Name).substr(source.Name.find('/') + 1);
    bool isCommon = path.find('/') == path.npos;
    if (folder.empty() ? isCommon : path.starts_with(folder + "/")) texts.push_back(source.Products[0].Content);
  }
  return texts;
}

/// Adds files as the game finds them: master data as "static/ka1/all/story_Character.pb", others by their own path.
void AddFiles(Packs& packs, const Title& title, const std::vector<Source>& sources, bool isProgram) {
  for (auto& source : sources) {
    bool isWanted = !isProgram || IsContent(source.Name);
    if (!isWanted || !IsFor(title, source.Name) || IsTexts(source.Name) || source.Name.starts_with("stories/"))
      continue;
    for (auto& product : source.Products) {
      bool isTable = product.Name.starts_with("texts/");
      auto table = "static/" + title.Name + "/all/" + product.Name.substr(product.Name.rfind('/') + 1);
      packs.AddFile(title.Name, {isTable ? table : product.Name, product.Content});
    }
  }
}

/// Removes and returns what the conversion of other files, such as rooms, has made for the core's archive.
std::string TakeStories(std::vector<Source>& sources) {
  std::string text;
  for (auto& source : sources)
    std::erase_if(source.Products, [&](auto& product) {
      bool isForCore = product.Name.starts_with("stories/") && !source.Name.starts_with("stories/");
      if (isForCore)
        text += fmt::format("=== {}\n{}\n", product.Name.substr(product.Name.find('/') + 1), product.Content);
      return isForCore;
    });
  return text;
}

/// The core's archive: each story file after a line with its name.
std::string MakeStories(const std::string& title, const std::vector<Source>& sources) {
  std::string text, folder = "stories/" + title + "/";
  for (auto& source : sources)
    if (source.Name.starts_with(folder))
      for (auto& product : source.Products)
        text += fmt::format("=== {}\n{}\n", product.Name.substr(folder.size()), product.Content);
  return text;
}

/// Lets kascheck read the packs as the game does. For our own assets, a test does that.
void CheckAsPlayed(const Packs& packs, const fs::path& work) {
  Output output(work / "checked", work / "packs");
  packs.AddTo(work / "packs", output);
  output.Write();
  for (auto& title : titles)
    if (packs.HasContent(title.Name) && !Run({"kascheck", title.Name, work / "packs" / title.Name}))
      throw std::runtime_error("kaspack has written nothing: correct these mistakes first");
}

/// Whether a bundle serves every story: the sounds of the screens, and the pictures of our core's games.
bool ServesAnyContent(std::string_view bundle) {
  return bundle.find("/se/") != bundle.npos || bundle.find("/cg/games/") != bundle.npos;
}

/// Packs everything. Other people's assets all go into the packs of their content, which the game prefers to the
/// program's own. Of the program's assets, base.tp gets what belongs to no story, and what the game uses when a content
/// has none of its own, such as texts.
void PackAll(const fs::path& assets, const fs::path& out, const fs::path& work, bool isProgram) {
  if (!fs::is_directory(assets)) throw std::runtime_error(assets.string() + ": there is no such folder");
  auto start = fs::file_time_type::clock::now();
  Cache cache(work / "made");
  Mistakes mistakes;
  auto sources = ConvertAll(assets, List(assets), cache, mistakes);
  auto shared = TakeStories(sources);
  std::string dependencies, list = fs::exists(assets / "bundles.txt") ? ReadFile(assets / "bundles.txt") : "";
  auto bundles = MakeBundles(list, sources, dependencies, mistakes);
  for (auto& source : sources)
    if (!IsReadByPath(source.Name, isProgram))
      mistakes.Add(source.Name + ": the game doesn't look for it there, and bundles.txt doesn't name it");
  mistakes.ThrowIfAny();

  PackWriter base;
  Packs packs;
  for (auto& bundle : bundles)
    if (isProgram && ServesAnyContent(bundle.Name)) base.Add("bundles/" + bundle.Name + ".ab", bundle.Content);
    else packs.AddBundle(bundle);
  for (auto& source : sources)
    for (auto& product : source.Products)
      if (isProgram && !IsContent(source.Name)) base.Add(product.Name, std::move(product.Content));

  // The texts of the program's own screens go into base.tp, and are used wherever a content has none.
  auto common = FindTexts(sources);
  if (isProgram) base.Add("texts/common.pb", MergeTexts({}, std::exchange(common, {})));
  for (auto& title : titles) {
    auto& name = title.Name;
    auto texts = FindTexts(sources, name), ofLook = FindTexts(sources, title.Look);
    if (isProgram) base.Add("texts/" + title.Look + ".pb", MergeTexts({}, ofLook));
    else texts.insert(texts.end(), ofLook.begin(), ofLook.end());
    if (auto all = MergeTexts(texts, common); !all.empty())
      packs.AddFile(name, {"static/" + name + "/all/content_I18nMessage.pb", all});
    AddFiles(packs, title, sources, isProgram);
    auto stories = MakeStories(name, sources);
    if (stories.empty() && !packs.HasContent(name)) continue;
    packs.AddFile(name, {"static/" + name + "/all/dependency.txt", dependencies});
    auto archive = fmt::format("static/{0}/all/{0}_data.wad", name);
    bool hasOwnArchive =
        std::any_of(sources.begin(), sources.end(), [&](auto& source) { return source.Name == archive; });
    if (!hasOwnArchive) packs.AddFile(name, {archive, stories + shared});
  }

  if (!isProgram) CheckAsPlayed(packs, work);
  Output output(work / "written", out);
  if (isProgram) output.Add(out / "base.tp", base.GetBytes());
  packs.AddTo(out / "packs", output);
  packs.AddServer(out / "server", output);
  output.Write();

  // What the build compares with the assets gets the time of the start, so that it packs again what has changed since.
  WriteFile(work / "packed", "");
  fs::last_write_time(work / "packed", start);
  if (isProgram) fs::last_write_time(out / "base.tp", start);
  WriteDependencies(work / "packed.d", work / "packed", assets);
}

}  // namespace

int main(int count, char** arguments) try {
  bool isProgram = count == 5 && std::string_view(arguments[1]) == "--program";
  if (count != 4 && !isProgram) {
    fmt::print(stderr,
               "usage: kaspack ASSETS OUT WORK\nTurns the folder ASSETS into packs in the folder OUT. The folder WORK "
               "keeps intermediate results for the next run.\n");
    return 2;
  }
  setenv("PATH", (tools.string() + ":" + getenv("PATH")).c_str(), 1);
  auto folders = arguments + (isProgram ? 2 : 1);
  PackAll(folders[0], folders[1], folders[2], isProgram);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
