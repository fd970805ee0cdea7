#include "engine/graphics/Font.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>

#include "engine/Unicode.h"
#include "engine/graphics/FontFile.h"

namespace Kas {

Font Font::Load(const std::string& name) {
  static std::map<std::string, std::unique_ptr<State>> fonts;
  auto& state = fonts[name];
  if (!state) state = Read(name);
  Font font;
  font.state_ = state.get();
  return font;
}

std::unique_ptr<Font::State> Font::Read(const std::string& name) {
  auto state = std::make_unique<State>();
  state->Name = name;
  auto text = Files::Read(fmt::format("fonts/{}.txt", name));
  std::string file, face;
  for (auto line : SplitList(text, '\n')) {
    auto space = std::min(line.find(' '), line.size() - 1);
    auto key = line.substr(0, space), value = line.substr(space + 1);
    if (key == "file") file = value;
    else if (key == "face") face = value;
    else if (key == "fallback") state->Fallbacks.push_back(Asset<Font>::Get(value));
    else
      throw std::runtime_error(
          fmt::format("fonts/{}.txt: '{}' is not a line like 'file X', 'face X' or 'fallback X'", name, line));
  }
  if (file.empty() && !state->Fallbacks.empty()) return state;
  auto font = std::make_shared<FontFile>(Files::Get(fmt::format("fonts/{}", file)), face);
  if (auto baked = Files::Find(fmt::format("fonts/{}.glyphs", name))) font->Baked = BakedGlyphs(MappedFile(*baked));
  state->File = std::move(font);
  return state;
}

const FontFile& Font::GetFile() const { return state_->File ? *state_->File : state_->Fallbacks.at(0)->GetFile(); }
float Font::GetAscent() const { return GetFile().Ascent; }
float Font::GetDescent() const { return GetFile().Descent; }

const Glyph* Font::FindGlyph(char32_t code) const {
  if (!state_->File) return nullptr;
  auto [entry, isNew] = state_->Glyphs.try_emplace(code);
  if (isNew) {
    auto glyph = std::make_unique<Glyph>();
    glyph->Code = code;
    glyph->File = state_->File;
    if (state_->File->Measure(*glyph)) entry->second = std::move(glyph);
  }
  return entry->second.get();
}

const Glyph& Font::GetGlyph(char32_t code) const {
  auto& latin = state_->Latin;
  if (code < latin.size() && latin[code]) return *latin[code];
  const Glyph* glyph = FindGlyph(code);
  for (auto& fallback : state_->Fallbacks)
    if (!glyph && fallback) glyph = fallback->FindGlyph(code);
  if (!glyph) glyph = FindGlyph(U'\uFFFD');
  if (!glyph) {
    static const Glyph emptyGlyph;
    glyph = &emptyGlyph;
  }
  if (code < latin.size()) latin[code] = glyph;
  return *glyph;
}

void Font::SetFallbacks(std::vector<Asset<Font>> fallbacks) const {
  state_->Fallbacks = std::move(fallbacks);
  state_->Latin = {};
}

float Font::GetWidth(std::string_view text, float size) const {
  float width = 0;
  while (!text.empty()) width += GetGlyph(TakeCharacter(text)).Advance;
  return width * size;
}

}  // namespace Kas
