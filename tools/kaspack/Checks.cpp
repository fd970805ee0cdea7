#include "Checks.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <span>

#include "Text.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Pixels.h"
#include "engine/video/MediaFile.h"

namespace Kas {
namespace {

void CheckPicture(std::string_view file) {
  if (Pixels::Decode(file).IsTruncated) throw std::runtime_error("damaged JPEG: its end is missing");
}

void CheckSound(std::string_view file) {
  MediaFile sound(file);
  size_t samples = 0;
  while (auto piece = sound.Read()) samples += piece->Samples.size();
  if (samples == 0) throw std::runtime_error("there is no sound in it");
}

/// Checks only a movie's beginning and end, since decoding all of it takes long.
void CheckMovie(std::string_view file) {
  MediaFile movie(file, MediaFile::Tracks::SoundAndPicture);
  if (!movie.Read()) throw std::runtime_error("there is no picture in it");
  double length = double(movie.GetFrameCount()) / movie.GetFrameRate(), end = 0;
  if (length <= 1) return;  // too short to check, or its length is unknown
  movie.Seek(length - 1);
  while (auto piece = movie.Read()) end = std::max(end, piece->Time);
  if (end < length - 1) throw std::runtime_error("its end is missing");
}

void CheckXml(std::string_view file) {
  pugi::xml_document document;
  auto result = document.load_buffer(file.data(), file.size());
  if (!result) throw LineError(file, size_t(result.offset), result.description());
}

void CheckSprites(std::string_view file) { SpriteInfo::Parse(file); }

struct Reader {
  std::string_view Folder, Extensions;
  void (*Check)(std::string_view content) = nullptr;
};
/// In other folders, files may have any extension.
constexpr Reader readers[] = {{"pictures/", ".png .jpg", CheckPicture},
                              {"pictures/", ".sprites", CheckSprites},
                              {"pictures/", ".svg"},
                              {"sounds/", ".ogg .wav", CheckSound},
                              {"movies/", ".mp4 .mov .webm .mkv", CheckMovie},
                              {"rooms/", ".glb"},
                              {"texts/", ".txt"},
                              {"templates/", ".xml", CheckXml},
                              {"clips/", ".xml", CheckXml},
                              {"animators/", ".xml", CheckXml},
                              {"materials/", ".xml", CheckXml}};
constexpr Reader otherReaders[] = {{"", ".png .jpg", CheckPicture}, {"", ".ogg .wav", CheckSound}};

size_t FindExtension(std::string_view file) {
  auto dot = file.find_last_of("./");
  return dot == file.npos || file[dot] == '/' ? file.size() : dot;
}
std::string_view GetStem(std::string_view file) { return file.substr(0, FindExtension(file)); }
std::string_view GetExtension(std::string_view file) { return file.substr(FindExtension(file)); }

/// Lists the extensions that the game reads in this file's folder; empty if they don't matter there.
std::string ListExtensions(std::string_view file) {
  std::string extensions;
  for (auto& reader : readers)
    if (file.starts_with(reader.Folder)) extensions += (extensions.empty() ? "" : " ") + std::string(reader.Extensions);
  return extensions;
}

const Reader* Find(std::span<const Reader> from, std::string_view file) {
  auto found = std::find_if(from.begin(), from.end(), [&](auto& reader) {
    auto extensions = Split(reader.Extensions, ' ');
    return file.starts_with(reader.Folder) &&
           std::find(extensions.begin(), extensions.end(), GetExtension(file)) != extensions.end();
  });
  return found == from.end() ? nullptr : &*found;
}

}  // namespace

bool IsPart(std::string_view file) {
  return !file.starts_with("templates/") && (file.starts_with("parts/") || file.find("/parts/") != file.npos);
}

std::string GetGameName(const std::string& file) {
  auto name = file.ends_with(".sh") ? file.substr(0, file.size() - 3) : file;
  if (ListExtensions(name).empty()) return name;
  auto extension = ToLower(GetExtension(name));
  bool isJpeg = name.starts_with("pictures/") && (extension == ".jpg" || extension == ".jpeg");
  return std::string(GetStem(name)) + (isJpeg ? ".png" : extension);
}

Cache::Check FindCheck(std::string_view name) {
  auto extensions = ListExtensions(name);
  auto reader = Find(extensions.empty() ? std::span(otherReaders) : std::span<const Reader>(readers), name);
  if (!reader && !extensions.empty()) throw std::runtime_error("files here must end in " + extensions);
  return reader && reader->Check ? Cache::Check(reader->Check) : Cache::Check();
}

bool IsReadByPath(std::string_view file, bool isProgram) {
  constexpr std::string_view otherFolders[] = {"static/",  "stories/", "meshes/", "fonts/",
                                               "colours/", "shaders/", "bundles/"},
                             programFolders[] = {"config/", "scripts/"};
  auto isIn = [folder = file.substr(0, file.find('/') + 1)](auto& folders) {
    return std::ranges::find(folders, folder) != std::end(folders);
  };
  return IsPart(file) || !ListExtensions(file).empty() || isIn(otherFolders) || (isProgram && isIn(programFolders));
}

void ReportDuplicates(const std::vector<std::string>& files, const std::vector<Source>& sources, Mistakes& mistakes) {
  std::map<std::string, std::string, std::less<>> known;  // files by their name without an extension
  for (size_t i = 0; i < files.size(); i++) {
    if (IsPart(files[i])) continue;
    std::set<std::string_view> names{GetStem(sources[i].Name)};
    for (auto& product : sources[i].Products) names.insert(GetStem(product.Name));
    for (auto name : names) {
      bool isMedia = name.starts_with("pictures/") || name.starts_with("sounds/") || name.starts_with("movies/");
      if (!isMedia || sources[i].Name.ends_with(".sprites")) continue;
      auto [other, isNew] = known.emplace(ToLower(name), files[i]);
      if (!isNew) mistakes.Add(fmt::format("{}: {} has the same name", files[i], other->second));
    }
  }
}

}  // namespace Kas
