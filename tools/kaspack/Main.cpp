#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

#include "Cache.h"
#include "Picture.h"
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

std::vector<Product> Convert(const fs::path& assets, const std::string& file, Cache& cache) {
  if (!file.ends_with(".svg")) return {{file, ReadFile(assets / file)}};
  if (file.find("/parts/") != file.npos) return {};
  return DrawPicture(assets, file, cache);
}

/// Converts the files side by side. Every file that is wrong is named before the build ends.
std::vector<Product> ConvertAll(const fs::path& assets, const std::vector<std::string>& files, Cache& cache) {
  std::vector<std::vector<Product>> made(files.size());
  std::atomic<size_t> next = 0;
  std::atomic<bool> isGood = true;
  auto work = [&] {
    for (size_t i; (i = next++) < files.size();) try {
        made[i] = Convert(assets, files[i], cache);
      } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        isGood = false;
      }
  };
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) threads.emplace_back(work);
  threads.clear();
  if (!isGood) throw std::runtime_error("kaspack stops here");

  std::vector<Product> products;
  for (auto& some : made) std::move(some.begin(), some.end(), std::back_inserter(products));
  return products;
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

void Pack(const fs::path& assets, const fs::path& out, const fs::path& work) {
  Cache cache(work / "made");
  PackWriter base;
  for (auto& [name, content] : ConvertAll(assets, List(assets), cache)) base.Add(name, std::move(content));
  WriteFile(out / "base.tp", base.GetBytes());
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
  Pack(arguments[1], arguments[2], arguments[3]);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
