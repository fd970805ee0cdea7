#include <zip.h>

#include <random>
#include <thread>

#include "benchmarks/Benchmark.h"
#include "content/ResourceCache.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scene.h"

using namespace Kas;

namespace {

std::vector<std::string> MakeNames() {
  std::vector<std::string> names;
  for (int i = 0; i < 20000; i++)
    names.push_back(fmt::format("Android/ka{}/data/jp/voice/ka1_voice_hca.{:05}.ab", 1 + i % 2, i));
  return names;
}

void WriteZip(const std::string& file, const std::vector<std::string>& names) {
  int error;
  auto* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
  for (auto& name : names) {
    auto index =
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, name.data(), name.size(), 0), ZIP_FL_ENC_UTF_8);
    zip_set_file_compression(archive, zip_uint64_t(index), ZIP_CM_STORE, 0);
  }
  zip_close(archive);
}

/// Opens an archive of 20,000 files and finds 100,000 paths in it.
void CompareMounting(Report& report, const std::filesystem::path& folder) {
  auto names = MakeNames();
  auto pack = folder / "content.tp", zip = folder / "content.zip";
  PackWriter writer;
  for (auto& name : names) writer.Add(name, name);
  writer.Write(pack);
  WriteZip(zip, names);

  std::vector<std::string> wanted;
  for (std::mt19937 random(1); wanted.size() < 100000;) wanted.push_back(names[random() % names.size()]);
  size_t found = 0;
  double ours = Measure([&] {
    PackFileSystem files(pack);
    for (auto& name : wanted) found += files.Exists(name);
  });
  double peer = Measure([&] {
    int error;
    auto* archive = zip_open(zip.c_str(), ZIP_RDONLY, &error);
    for (auto& name : wanted) found += zip_name_locate(archive, name.c_str(), 0) >= 0;
    zip_discard(archive);
  });
  if (found != 2 * 10 * wanted.size()) throw std::runtime_error("a path was not found");
  report.Add("mounting 20,000 files and finding 100,000 paths, against libzip (4 times as fast is wanted)", ours, peer);
}

std::string MakePicture(int number) {
  Pixels pixels(1024, 576);
  for (size_t i = 0; i < pixels.Bytes.size(); i++)
    pixels.Bytes[i] = uint8_t((i / 4096 ^ i % 4096 / 7) + size_t(number));
  return pixels.EncodePng();
}

struct Frames {
  int Count = 0;
  double Longest = 0;
};

/// Counts the frames that pass while something loads, and measures the longest.
Frames CountFrames(const Promise<ResourceCache::Entry>& loaded) {
  Frames frames;
  for (; loaded.IsPending(); frames.Count++) {
    frames.Longest = std::max(frames.Longest, Measure([] { Scene::Step(); }, 1));
    std::this_thread::sleep_for(std::chrono::milliseconds(16));
  }
  return frames;
}

/// Measures the longest frame while a bundle of 100 pictures loads, and how long a typical place of a story takes to
/// load: a dozen bundles with one each.
void CompareLoading(Report& report, const std::filesystem::path& folder) {
  PackWriter bundle, content;
  for (int i = 0; i < 100; i++) bundle.Add(fmt::format("{}.png", i), MakePicture(i));
  content.Add("Android/pictures.ab", bundle.GetBytes());
  for (int i = 0; i < 12; i++) {
    PackWriter single;
    single.Add("picture.png", MakePicture(i));
    content.Add(fmt::format("Android/place{}.ab", i), single.GetBytes());
  }
  content.Write(folder / "pictures.tp");
  RogueFileSystem::Init({std::make_shared<PackFileSystem>(folder / "pictures.tp")});
  ResourceCache::Init();
  Scene::Step();

  auto loaded = ResourceCache::LoadBundle("pictures");
  auto frames = CountFrames(loaded);
  if (loaded.GetValue()->LoadAllAssets().size() != 100) throw std::runtime_error("a picture is missing");
  report.Add(fmt::format("the longest of {} frames while 100 pictures load, to stay under 4 ms", frames.Count),
             frames.Longest, 0.004);

  double seconds = Measure([] {
    for (int i = 0; i < 11; i++) ResourceCache::LoadBundle(fmt::format("place{}", i));
    CountFrames(ResourceCache::LoadBundle("place11"));
    ResourceCache::ReleaseAllForce();
  });
  report.Add("from the request until a place of 12 pictures is there", seconds, 0.1);
}

}  // namespace

int main() {
  auto folder = std::filesystem::temp_directory_path() / fmt::format("benchmark-content-{}", getpid());
  std::filesystem::create_directories(folder);
  {
    Report report("content");
    CompareMounting(report, folder);
    CompareLoading(report, folder);
  }
  std::filesystem::remove_all(folder);
}
