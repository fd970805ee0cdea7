#include "engine/graphics/FontFile.h"

#include <fmt/format.h>
#include <ft2build.h>

#include <cmath>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

namespace Kas {

namespace {

constexpr int upscale = 3;  // the outline is drawn this many times larger than the field
constexpr float infinity = 1e10f;

/// The position and size of a distance field in pixels, relative to the pen.
struct FieldBox {
  int X, Y, Width, Height;
};

FieldBox GetBox(const FT_BBox& box) {
  auto floor = [](FT_Pos position) { return int(std::floor(double(position) / 64 / upscale)); };
  auto ceil = [](FT_Pos position) { return int(std::ceil(double(position) / 64 / upscale)); };
  int x = floor(box.xMin) - FontFile::Spread, y = floor(box.yMin) - FontFile::Spread;
  return {x, y, ceil(box.xMax) + FontFile::Spread - x, ceil(box.yMax) + FontFile::Spread - y};
}

/// Does one row of the distance transform by Felzenszwalb and Huttenlocher. The values are squared distances. Each is
/// replaced with the smallest sum of a value in the row and the squared distance to it: the lower envelope of
/// parabolas.
void SpreadRow(float* values, int count, int step, std::vector<float>& copy, std::vector<int>& parabolas,
               std::vector<float>& bounds) {
  copy.resize(size_t(count));
  parabolas.resize(size_t(count));
  bounds.resize(size_t(count) + 1);
  for (int i = 0; i < count; ++i) copy[size_t(i)] = values[i * step];
  auto intersect = [&](int a, int b) {
    return (copy[size_t(b)] - copy[size_t(a)] + float(b * b - a * a)) / float(2 * (b - a));
  };
  int last = 0;
  parabolas[0] = 0;
  bounds[0] = -infinity;
  bounds[1] = infinity;
  for (int i = 1; i < count; ++i) {
    float start = intersect(parabolas[size_t(last)], i);
    while (last > 0 && start <= bounds[size_t(last)]) start = intersect(parabolas[size_t(--last)], i);
    if (start <= bounds[size_t(last)]) start = bounds[size_t(last)];
    parabolas[size_t(++last)] = i;
    bounds[size_t(last)] = start;
    bounds[size_t(last) + 1] = infinity;
  }
  for (int i = 0, current = 0; i < count; ++i) {
    while (bounds[size_t(current) + 1] < float(i)) ++current;
    int from = parabolas[size_t(current)];
    values[i * step] = float((i - from) * (i - from)) + copy[size_t(from)];
  }
}

void SpreadDistances(std::vector<float>& grid, int width, int height) {
  std::vector<float> copy, bounds;
  std::vector<int> parabolas;
  for (int x = 0; x < width; ++x) SpreadRow(&grid[size_t(x)], height, width, copy, parabolas, bounds);
  for (int y = 0; y < height; ++y) SpreadRow(&grid[size_t(y * width)], width, 1, copy, parabolas, bounds);
}

}  // namespace

struct FontFile::Face {
  const MappedFile File;
  FT_Library Library = nullptr;
  FT_Face Font = nullptr;

  Face(const FileRange& file, std::string_view name) : File(file) {
    if (FT_Init_FreeType(&Library)) throw std::runtime_error("FreeType can't start");
    auto bytes = File.GetBytes();
    for (FT_Long index = 0, count = 1; index < count; ++index) {
      if (FT_New_Memory_Face(Library, reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), index,
                             &Font))
        break;
      count = Font->num_faces;
      bool isWanted = name.empty() || (Font->family_name && name == Font->family_name);
      if (isWanted && FT_IS_SCALABLE(Font) && Font->units_per_EM > 0) {
        File.FreeMemory();  // opening a font reads much that isn't needed again
        return;
      }
      FT_Done_Face(Font);
    }
    FT_Done_FreeType(Library);
    auto quoted = name.empty() ? "" : fmt::format(" '{}'", name);
    throw std::runtime_error(fmt::format("the font has no face{} with outlines", quoted));
  }
  ~Face() { FT_Done_FreeType(Library); }

  bool Load(char32_t code) {
    constexpr int largestField = 1000;  // in a damaged font, a glyph may claim any size
    auto index = FT_Get_Char_Index(Font, code);
    if (!index || FT_Set_Pixel_Sizes(Font, 0, FT_UInt(Scale * upscale)) ||
        FT_Load_Glyph(Font, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
      return false;
    FT_BBox outline;
    FT_Outline_Get_CBox(&Font->glyph->outline, &outline);
    auto box = GetBox(outline);
    return box.Width <= largestField && box.Height <= largestField;
  }
};

FontFile::FontFile(const FileRange& file, std::string_view face) : face_(std::make_unique<Face>(file, face)) {
  auto* font = face_->Font;
  auto* metrics = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(font, FT_SFNT_OS2));
  auto unit = float(font->units_per_EM);
  Ascent = float(metrics ? metrics->sTypoAscender : font->ascender) / unit;
  Descent = float(metrics ? -metrics->sTypoDescender : -font->descender) / unit;
}

FontFile::~FontFile() = default;

bool FontFile::Measure(Glyph& glyph) const {
  std::lock_guard lock(mutex_);
  if (!face_->Load(glyph.Code)) return false;
  auto* slot = face_->Font->glyph;
  FT_BBox box;
  FT_Outline_Get_CBox(&slot->outline, &box);
  constexpr float unit = 64.f * Scale * upscale;
  glyph.Advance = float(slot->linearHoriAdvance) / 65536 / (Scale * upscale);
  glyph.Ink = {float(box.xMin) / unit, float(box.yMin) / unit, float(box.xMax - box.xMin) / unit,
               float(box.yMax - box.yMin) / unit};
  if (slot->outline.n_points == 0) return true;  // a space
  auto [x, y, width, height] = GetBox(box);
  glyph.Field = {float(x) / Scale, float(y) / Scale, float(width) / Scale, float(height) / Scale};
  return true;
}

Pixels FontFile::MakeField(char32_t code) const {
  FieldBox box;
  std::vector<float> outside, inside;
  int width, height;
  {
    std::lock_guard lock(mutex_);
    if (!face_->Load(code)) return {};
    auto* slot = face_->Font->glyph;
    if (slot->outline.n_points == 0) return {};
    FT_BBox outline;
    FT_Outline_Get_CBox(&slot->outline, &outline);
    box = GetBox(outline);
    width = box.Width * upscale;
    height = box.Height * upscale;
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
    outside.assign(size_t(width * height), infinity);
    inside.assign(size_t(width * height), 0);
    int left = slot->bitmap_left - box.X * upscale, top = slot->bitmap_top - box.Y * upscale;
    for (int row = 0; row < int(slot->bitmap.rows); ++row)
      for (int column = 0; column < int(slot->bitmap.width); ++column) {
        float coverage = float(slot->bitmap.buffer[row * slot->bitmap.pitch + column]) / 255;
        int x = left + column, y = top - 1 - row;
        if (coverage == 0 || x < 0 || y < 0 || x >= width || y >= height) continue;
        // The covered part of a pixel shows how far its middle is from the edge that runs through it.
        float distance = 0.5f - coverage;
        outside[size_t(y * width + x)] = coverage == 1 ? 0 : distance > 0 ? distance * distance : 0;
        inside[size_t(y * width + x)] = coverage == 1 ? infinity : distance < 0 ? distance * distance : 0;
      }
  }
  SpreadDistances(outside, width, height);
  SpreadDistances(inside, width, height);
  Pixels field(box.Width, box.Height, 1);
  for (int y = 0; y < box.Height; ++y)
    for (int x = 0; x < box.Width; ++x) {
      auto index = size_t((y * upscale + upscale / 2) * width + x * upscale + upscale / 2);  // the middle of the pixel
      float distance = (std::sqrt(inside[index]) - std::sqrt(outside[index])) / upscale;
      *field.At(x, y) = uint8_t(std::clamp(127.5f + distance / Spread * 127.5f, 0.f, 255.f));
    }
  return field;
}

}  // namespace Kas
