#include "Packs.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <map>
#include <span>
#include <stdexcept>

#include "Cache.h"
#include "engine/assets/Hash128.h"
#include "engine/assets/PackWriter.h"

namespace fs = std::filesystem;

namespace Kas {
namespace {

constexpr std::string_view Platform = "Android";  // the game uses this platform's names wherever it has none of its own
constexpr std::string_view Tag = "kas-master";

struct Place {
  std::string_view Part, Pack;  // the pack is that of the first row whose part is in the path
};
constexpr Place BundlePlaces[] = {{"/movie/", "movie"}, {"/jp/", "jp"}, {"/ch/", "ch"}, {"/us/", "us"}, {"", "all"}};
constexpr Place AdditionalPlaces[] = {
    {"/jp/", "additional_jp"}, {"/ch/", "additional_ch"}, {"/us/", "additional_us"}, {"", "additional_all"}};
constexpr Place FilePlaces[] = {
    {"/ultimate_gallery", "ultimate_g"}, {"/character_gallery", "character_g"}, {"", "all"}};

std::string_view FindPlace(std::span<const Place> places, std::string_view path) {
  return std::find_if(places.begin(), places.end(), [&](auto& place) { return path.find(place.Part) != path.npos; })
      ->Pack;
}

std::string Deflate(std::string_view content) {
  auto size = compressBound(content.size());
  std::string packed(size, '\0');
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(content.data()),
           content.size());
  packed.resize(size);
  return packed;
}

/// Writes what a server publishes: each content under the hash of its bytes.
class Server {
 public:
  Server(fs::path folder, Output& output) : folder_(std::move(folder)), output_(output) {}

  std::string Publish(std::string_view bytes) {
    auto hash = Md5(bytes).ToString();
    output_.Add(folder_ / "data" / hash.substr(0, 2) / hash.substr(2), std::string(bytes));
    return hash;
  }
  std::string PublishFile(const std::string& name, const std::string& content, bool isCompressed) {
    auto stored = isCompressed ? Deflate(content) : content;
    return fmt::format("{}\t{}\t{}\t0\t{}\t{}\t{}\n", Publish(stored), name, stored.size(), Md5(content).ToString(),
                       content.size(), int(isCompressed));
  }
  void SetTag(std::string_view name, std::string_view bucket) {
    output_.Add(folder_ / "tag" / name, Publish(bucket) + "\n");
  }

 private:
  const fs::path folder_;
  Output& output_;
};

}  // namespace

std::string GetTitle(std::string_view path) {
  auto title = path.substr(0, path.find('/'));
  if (title != "ka1" && title != "ka2") throw std::runtime_error("content lies under ka1/ or ka2/");
  return std::string(title);
}

/// The game opens each pack of a set, so packs without content exist as well.
Packs::Packs() {
  for (std::string title : {"ka1", "ka2"}) {
    auto add = [&](bool isInitial, std::string_view platform, std::initializer_list<std::string_view> parts) {
      for (auto part : parts) packs_.push_back({title, fmt::format("{}-{}-{}.tp", platform, title, part), isInitial});
    };
    add(true, "common", {"all"});
    add(true, "android", {"all", "jp", "ch", "us", "movie"});
    add(false, "common", {"ultimate_g", "character_g"});
    add(false, "android", {"additional_jp", "additional_us", "additional_ch", "additional_all"});
  }
}

void Packs::Add(const std::string& name, Product file) {
  std::find_if(packs_.begin(), packs_.end(), [&](auto& pack) {
    return pack.Name == name;
  })->Files.push_back(std::move(file));
}

void Packs::AddBundle(const Product& bundle) {
  auto places = bundle.IsAdditional ? std::span<const Place>(AdditionalPlaces) : BundlePlaces;
  Add(fmt::format("android-{}-{}.tp", GetTitle(bundle.Name), FindPlace(places, bundle.Name)),
      {fmt::format("{}/{}.ab", Platform, bundle.Name), bundle.Content});
}

void Packs::AddFile(const std::string& title, const Product& file) {
  Add(fmt::format("common-{}-{}.tp", title, FindPlace(FilePlaces, file.Name)), file);
}

bool Packs::HasContent(const std::string& title) const {
  return std::any_of(packs_.begin(), packs_.end(),
                     [&](auto& pack) { return pack.Title == title && !pack.Files.empty(); });
}

std::string Packs::GetBytes(const Pack& pack) const {
  PackWriter writer;
  for (auto& file : pack.Files) writer.Add(file.Name, file.Content);
  return writer.GetBytes();
}

void Packs::AddTo(const fs::path& folder, Output& output) const {
  for (auto& pack : packs_)
    if (HasContent(pack.Title)) output.Add(folder / pack.Title / pack.Name, GetBytes(pack));
}

/// The program downloads the initial packs once, and later each file that differs from theirs. Title 1 also downloads
/// the files of all further packs at its start. Title 2 downloads further packs when it needs them, except for small
/// ones, which it downloads together with the files.
void Packs::AddServer(const fs::path& folder, Output& output) const {
  constexpr size_t small = 1 << 20;
  Server server(folder, output);
  std::string packs;
  std::map<std::string, std::string> files{{"ka1", ""}, {"ka2", ""}};
  for (auto& pack : packs_) {
    auto bytes = GetBytes(pack);
    auto entry = server.PublishFile(pack.Name, bytes, false);
    packs += entry;
    if (pack.IsInitial || pack.Title == "ka1")
      for (auto& file : pack.Files)  // files outside static/ stay uncompressed, to be read in place
        files[pack.Title] += server.PublishFile(file.Name, file.Content, file.Name.starts_with("static/"));
    else if (bytes.size() < small) files[pack.Title] += entry;
  }
  server.SetTag(fmt::format("{}-initialpack", Tag), packs);
  for (auto& [title, list] : files) server.SetTag(fmt::format("{}-{}-android", Tag, title), list);
  // Lists the builds of the core that get another tag than the usual one: none. The program asks for it at its start.
  output.Add(folder / "res/kas-cfs-fixed.txt", "commit tag\n");
}

}  // namespace Kas
