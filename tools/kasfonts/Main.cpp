#include <fmt/format.h>

#include <set>
#include <sstream>
#include <thread>

#include "engine/Unicode.h"
#include "engine/assets/Files.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "engine/graphics/BakedGlyphs.h"
#include "engine/graphics/FontFile.h"

namespace fs = std::filesystem;
using namespace Kas;

namespace {

/// All that the program's own texts use.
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

/// Those of assets/fonts/ with a file of their own.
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

/// What an earlier run has made is taken over.
std::string Bake(const Typeface& typeface, const fs::path& file, const std::set<char32_t>& characters,
                 const BakedGlyphs& old) {
  FontFile font({file, 0, fs::file_size(file)}, typeface.Face);
  std::map<char32_t, Pixels> fields;
  for (char32_t code : characters) {
    auto field = old.Find(code);
    if (field.Bytes.empty()) field = font.MakeField(code);
    if (!field.Bytes.empty()) fields[code] = std::move(field);
  }
  return BakedGlyphs::Write(fields);
}

BakedGlyphs ReadOld(const fs::path& pack, const std::string& name) try {
  return BakedGlyphs(FileMap(PackFileSystem(pack).GetRange(name).value()));
} catch (const std::exception&) {
  return {};
}

}  // namespace

/// Packs the typefaces, with the letters that the program's texts use ready to be drawn: kasfonts OUT.tp ASSETS FONT…
int main(int count, char** arguments) try {
  fs::path out = arguments[1], assets = arguments[2];
  PackWriter pack;
  std::map<std::string, fs::path> files;
  for (int i = 3; i < count; ++i) {
    fs::path file = arguments[i];
    files[file.filename()] = file;
    pack.Add("fonts/" + file.filename().string(), ReadFile(file));
  }
  auto characters = FindCharacters(assets);
  auto typefaces = ListTypefaces(assets);
  std::vector<std::string> baked(typefaces.size());
  {
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < typefaces.size(); ++i)
      threads.emplace_back([&, i] {
        auto old = ReadOld(out, fmt::format("fonts/{}.glyphs", typefaces[i].Name));
        baked[i] = Bake(typefaces[i], files.at(typefaces[i].File), characters, old);
      });
  }
  for (size_t i = 0; i < typefaces.size(); ++i) pack.Add(fmt::format("fonts/{}.glyphs", typefaces[i].Name), baked[i]);
  pack.Write(out);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
