#include <fmt/format.h>

#include <future>
#include <set>
#include <sstream>

#include "engine/Unicode.h"
#include "engine/assets/Files.h"
#include "engine/assets/Hash128.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "engine/graphics/BakedGlyphs.h"
#include "engine/graphics/FontFile.h"

namespace fs = std::filesystem;
using namespace Kas;

namespace {

/// Returns all characters that the program's own texts use.
std::set<char32_t> FindCharacters(const fs::path& assets) {
  std::set<char32_t> characters;
  for (char32_t code = ' '; code < 127; ++code) characters.insert(code);
  for (auto folder : {"texts", "templates", "stories"}) {
    if (!fs::exists(assets / folder)) continue;
    for (auto& entry : fs::recursive_directory_iterator(assets / folder)) {
      if (!entry.is_regular_file()) continue;
      auto text = ReadFile(entry.path());
      for (std::string_view rest = text; !rest.empty();) characters.insert(TakeCharacter(rest));
    }
  }
  return characters;
}

struct Typeface {
  std::string Name, File, Face;
};

/// Lists the fonts of assets/fonts/ that name a typeface's file.
std::vector<Typeface> ListTypefaces(const fs::path& assets) {
  std::vector<Typeface> typefaces;
  for (auto& entry : fs::directory_iterator(assets / "fonts")) {
    Typeface typeface{entry.path().stem(), "", ""};
    std::istringstream lines(ReadFile(entry.path()));
    for (std::string word, value; lines >> word >> std::ws && std::getline(lines, value);) {
      if (word == "file") typeface.File = value;
      if (word == "face") typeface.Face = value;
    }
    if (!typeface.File.empty()) typefaces.push_back(std::move(typeface));
  }
  return typefaces;
}

/// Describes all that the glyphs of a typeface depend on, besides their characters: its face, and how this program
/// draws them.
std::string Describe(const Typeface& typeface, const std::string& font) {
  static const auto program = Md5(ReadFile("/proc/self/exe")).ToString();
  return fmt::format("{} {} {}", program, Md5(font).ToString(), typeface.Face);
}

BakedGlyphs ReadFormerGlyphs(const fs::path& pack, const std::string& name, const std::string& source) try {
  PackFileSystem old(pack);
  if (old.ReadAllBytes(name + ".from") != source) return {};
  return BakedGlyphs(MappedFile(old.GetRange(name + ".glyphs").value()));
} catch (const std::exception&) {
  return {};
}

std::string Bake(const Typeface& typeface, const fs::path& file, const std::set<char32_t>& characters,
                 const BakedGlyphs& old) try {
  FontFile font({file, 0, fs::file_size(file)}, typeface.Face);
  std::map<char32_t, Pixels> fields;
  for (char32_t code : characters) {
    auto field = old.Find(code);
    if (field.Bytes.empty()) field = font.MakeField(code);
    if (!field.Bytes.empty()) fields[code] = std::move(field);
  }
  return BakedGlyphs::Write(fields);
} catch (const std::exception& error) {
  throw std::runtime_error(DescribeError(error, file.string()));
}

}  // namespace

/// Packs the typefaces, with the glyphs that the program's texts use ready to be drawn: kasfonts OUT.tp ASSETS FONT…
/// Glyphs of an earlier run are used again where only the texts have changed.
int main(int count, char** arguments) try {
  if (count < 4) throw std::runtime_error("usage: kasfonts OUT.tp ASSETS FONT...");
  fs::path out = arguments[1], assets = arguments[2];
  PackWriter pack;
  std::map<std::string, fs::path> files;
  for (int i = 3; i < count; ++i) {
    fs::path file = arguments[i];
    files[file.filename()] = file;
    pack.Add("fonts/" + file.filename().string(), ReadFile(file));
  }
  auto characters = FindCharacters(assets);
  struct Made {
    std::string Name, Source, Glyphs;
  };
  std::vector<std::future<Made>> all;
  for (auto& typeface : ListTypefaces(assets))
    all.push_back(std::async(std::launch::async, [&, typeface] {
      auto file = files.find(typeface.File);
      if (file == files.end())
        throw std::runtime_error(fmt::format("fonts/{}.txt: there is no font file '{}'", typeface.Name, typeface.File));
      auto name = "fonts/" + typeface.Name, source = Describe(typeface, ReadFile(file->second));
      return Made{name, source, Bake(typeface, file->second, characters, ReadFormerGlyphs(out, name, source))};
    }));
  for (auto& each : all) {
    auto [name, source, glyphs] = each.get();
    pack.Add(name + ".from", source);
    pack.Add(name + ".glyphs", glyphs);
  }
  pack.Write(out);
} catch (const std::exception& error) {
  fmt::print(stderr, "kasfonts: {}\n", error.what());
  return 1;
}
