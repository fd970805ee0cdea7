#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

#include "Bundles.h"
#include "Cache.h"
#include "MasterData.h"
#include "Model.h"
#include "Packs.h"
#include "Picture.h"
#include "engine/assets/Hash128.h"
#include "engine/assets/PackWriter.h"

namespace fs = std::filesystem;
using namespace Kas;

namespace {

/// All files below a folder, by their path within it, in the same order everywhere.
std::vector<std::string> List(const fs::path& folder) {
  std::vector<std::string> files;
  for (auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.'))
      files.push_back(entry.path().lexically_relative(folder));
  std::sort(files.begin(), files.end());
  return files;
}

/// The build's own tools can be called by their names.
const fs::path tools = fs::read_symlink("/proc/self/exe").parent_path();

/// Files that it needs, each named by a line "# needs pictures/parts/blue-river.svg", are its further arguments.
std::string FollowRecipe(const fs::path& assets, std::string recipe, Cache& cache) {
  constexpr std::string_view mark = "\n# needs ";
  std::vector<std::string> command{"sh", "{in}", "{out}"};
  std::string contents;  // when one changes, the recipe is followed again
  for (size_t at = 0; (at = recipe.find(mark, at)) != recipe.npos;) {
    at += mark.size();
    command.push_back(assets / recipe.substr(at, recipe.find('\n', at) - at));
    contents += "\n# " + Md5(ReadFile(command.back())).ToString();
  }
  if (recipe.find("kassynth") != recipe.npos) contents += "\n# " + Md5(ReadFile(tools / "kassynth")).ToString();
  return cache.Make(recipe + contents, command);
}

/// What the build makes of one file.
Source Convert(const fs::path& assets, const std::string& file, Cache& cache) {
  if (file.find("/parts/") != file.npos) return {file, {}};
  if (file.ends_with(".svg")) return {file, DrawPicture(assets, file, cache)};
  if (file.ends_with(".sh")) {  // a recipe: "tap.ogg.sh" makes "tap.ogg"
    auto name = file.substr(0, file.size() - 3), made = FollowRecipe(assets, ReadFile(assets / file), cache);
    if (name.ends_with(".glb")) return ConvertModel(name.substr(0, name.size() - 4), made);
    return {name, {{name, std::move(made)}}};
  }
  auto content = ReadFile(assets / file);
  if (file.ends_with(".glb")) return ConvertModel(file.substr(0, file.size() - 4), content);
  if (file.starts_with("texts/"))
    return {file, {{file.substr(0, file.rfind('.')) + ".pb", MakeMasterData(file, content)}}};
  return {file, {{file, std::move(content)}}};
}

/// Converts the files side by side. Every file that is wrong is named before the build ends.
std::vector<Source> ConvertAll(const fs::path& assets, const std::vector<std::string>& files, Cache& cache) {
  std::vector<Source> sources(files.size());
  std::atomic<size_t> next = 0;
  std::atomic<bool> isGood = true;
  auto work = [&] {
    for (size_t i; (i = next++) < files.size();) try {
        sources[i] = Convert(assets, files[i], cache);
      } catch (const std::exception& error) {
        bool isNamed = std::string_view(error.what()).find(files[i]) != std::string_view::npos;
        fmt::print(stderr, "{}{}\n", isNamed ? "" : files[i] + ": ", error.what());
        isGood = false;
      }
  };
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) threads.emplace_back(work);
  threads.clear();
  if (!isGood) throw std::runtime_error("kaspack stops here");
  return sources;
}

/// Tells the build when to run again: when a file changes, or a folder gets or loses one.
void WriteDependencies(const fs::path& file, const fs::path& target, const fs::path& assets) {
  auto text = target.string() + ":";
  auto add = [&](const fs::path& path) {
    text += " \\\n ";
    for (char c : path.string()) text += c == ' ' ? "\\ " : std::string(1, c);
  };
  add(assets);
  for (auto& entry : fs::recursive_directory_iterator(assets)) add(entry.path());
  WriteFile(file, text + "\n");
}

/// Files that the game reads by path: "texts/ka1/menu_I18nMessage.pb" is "static/ka1/all/menu_I18nMessage.pb" there,
/// and "texts/menu_I18nMessage.pb" belongs to both titles.
void AddFile(Packs& packs, const Product& file) {
  if (file.Name.starts_with("static/")) return packs.AddFile(file);
  auto name = file.Name.substr(file.Name.find('/') + 1);
  bool isOfOneTitle = name.starts_with("ka1/") || name.starts_with("ka2/");
  for (std::string title : {"ka1/", "ka2/"})
    if (!isOfOneTitle) packs.AddFile({"static/" + title + "all/" + name, file.Content});
    else if (name.starts_with(title)) packs.AddFile({"static/" + title + "all/" + name.substr(4), file.Content});
}

/// What other files tell the core goes into its archive, wherever the rest of them goes.
std::string TakeStories(std::vector<Source>& sources) {
  std::string text;
  for (auto& source : sources)
    std::erase_if(source.Products, [&](auto& product) {
      bool isForCore = product.Name.starts_with("stories/") && !source.Name.starts_with("stories/");
      if (isForCore) text += fmt::format("=== {}\n{}\n", product.Name.substr(8), product.Content);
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

void PackAll(const fs::path& assets, const fs::path& out, const fs::path& work) {
  Cache cache(work / "made");
  auto sources = ConvertAll(assets, List(assets), cache);
  auto shared = TakeStories(sources);

  Packs packs;
  std::string dependencies, list = fs::exists(assets / "bundles.txt") ? ReadFile(assets / "bundles.txt") : "";
  for (auto& bundle : MakeBundles(list, sources, dependencies)) packs.AddBundle(bundle);
  for (std::string title : {"ka1", "ka2"}) {
    packs.AddFile({"static/" + title + "/all/dependency.txt", dependencies});
    packs.AddFile({"static/" + title + "/all/" + title + "_data.wad", MakeStories(title, sources) + shared});
  }

  PackWriter base;
  for (auto& source : sources)
    for (auto& product : source.Products) {
      bool isContent = source.Name.starts_with("static/") || source.Name.starts_with("texts/");
      if (isContent) AddFile(packs, product);
      else if (!source.Name.starts_with("stories/")) base.Add(product.Name, std::move(product.Content));
    }
  WriteFile(out / "base.tp", base.GetBytes());
  packs.Write(out / "packs");
  packs.WriteServer(out / "server");

  WriteFile(work / "packed", "");
  fs::last_write_time(work / "packed", fs::file_time_type::clock::now());
  WriteDependencies(work / "packed.d", work / "packed", assets);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) {
    fmt::print(stderr,
               "usage: kaspack ASSETS OUT WORK\nTurns the folder ASSETS into packs in the folder OUT. WORK keeps what "
               "need not be made again.\n");
    return 2;
  }
  setenv("PATH", (tools.string() + ":" + getenv("PATH")).c_str(), 1);
  PackAll(arguments[1], arguments[2], arguments[3]);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
