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

constexpr int fine = 3;  // the outline is drawn so many times larger than the field
constexpr float far = 1e10f;

/// The field's corner and size in pixels, from the pen's place.
struct FieldBox {
  int X, Y, Width, Height;
};

FieldBox GetBox(const FT_BBox& box) {
  auto floor = [](FT_Pos at) { return int(std::floor(double(at) / 64 / fine)); };
  auto ceil = [](FT_Pos at) { return int(std::ceil(double(at) / 64 / fine)); };
  int x = floor(box.xMin) - FontFile::Spread, y = floor(box.yMin) - FontFile::Spread;
  return {x, y, ceil(box.xMax) + FontFile::Spread - x, ceil(box.yMax) + FontFile::Spread - y};
}

/// The squared distance to the nearest point of a row of values, which themselves are squared distances: the lower
/// envelope of parabolas (Felzenszwalb and Huttenlocher).
void SpreadRow(float* values, int count, int step, std::vector<float>& copy, std::vector<int>& peaks,
               std::vector<float>& bounds) {
  copy.resize(size_t(count));
  peaks.resize(size_t(count));
  bounds.resize(size_t(count) + 1);
  for (int i = 0; i < count; ++i) copy[size_t(i)] = values[i * step];
  auto meet = [&](int a, int b) {
    return (copy[size_t(b)] - copy[size_t(a)] + float(b * b - a * a)) / float(2 * (b - a));
  };
  int last = 0;
  peaks[0] = 0;
  bounds[0] = -far;
  bounds[1] = far;
  for (int i = 1; i < count; ++i) {
    float at = meet(peaks[size_t(last)], i);
    while (last > 0 && at <= bounds[size_t(last)]) at = meet(peaks[size_t(--last)], i);
    if (at <= bounds[size_t(last)]) at = bounds[size_t(last)];
    peaks[size_t(++last)] = i;
    bounds[size_t(last)] = at;
    bounds[size_t(last) + 1] = far;
  }
  for (int i = 0, peak = 0; i < count; ++i) {
    while (bounds[size_t(peak) + 1] < float(i)) ++peak;
    int from = peaks[size_t(peak)];
    values[i * step] = float((i - from) * (i - from)) + copy[size_t(from)];
  }
}

void SpreadDistances(std::vector<float>& grid, int width, int height) {
  std::vector<float> copy, bounds;
  std::vector<int> peaks;
  for (int x = 0; x < width; ++x) SpreadRow(&grid[size_t(x)], height, width, copy, peaks, bounds);
  for (int y = 0; y < height; ++y) SpreadRow(&grid[size_t(y * width)], width, 1, copy, peaks, bounds);
}

}  // namespace

struct FontFile::Face {
  const FileMap File;
  FT_Library Library = nullptr;
  FT_Face Font = nullptr;

  Face(const FileRange& file, std::string_view name) : File(file) {
    if (FT_Init_FreeType(&Library)) throw std::runtime_error("can't be read");
    auto bytes = File.GetBytes();
    for (FT_Long index = 0, count = 1; index < count; ++index) {
      if (FT_New_Memory_Face(Library, reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), index,
                             &Font))
        break;
      count = Font->num_faces;
      bool isWanted = name.empty() || (Font->family_name && name == Font->family_name);
      if (isWanted && FT_IS_SCALABLE(Font) && Font->units_per_EM > 0) {
        File.Forget();  // opening looks at much that isn't needed again
        return;
      }
      FT_Done_Face(Font);
    }
    FT_Done_FreeType(Library);
    throw std::runtime_error(fmt::format("has no face {} with outlines", name));
  }
  ~Face() { FT_Done_FreeType(Library); }

  bool Load(char32_t code) {
    constexpr int largestField = 1000;  // in a damaged font, a letter may claim any size
    auto index = FT_Get_Char_Index(Font, code);
    if (!index || FT_Set_Pixel_Sizes(Font, 0, FT_UInt(Scale * fine)) ||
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
  auto* measures = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(font, FT_SFNT_OS2));
  auto unit = float(font->units_per_EM);
  Ascent = float(measures ? measures->sTypoAscender : font->ascender) / unit;
  Descent = float(measures ? -measures->sTypoDescender : -font->descender) / unit;
}

FontFile::~FontFile() = default;

bool FontFile::Measure(Glyph& glyph) const {
  std::lock_guard lock(mutex_);
  if (!face_->Load(glyph.Code)) return false;
  auto* slot = face_->Font->glyph;
  FT_BBox box;
  FT_Outline_Get_CBox(&slot->outline, &box);
  constexpr float unit = 64.f * Scale * fine;
  glyph.Advance = float(slot->linearHoriAdvance) / 65536 / (Scale * fine);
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
    width = box.Width * fine;
    height = box.Height * fine;
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
    outside.assign(size_t(width * height), far);
    inside.assign(size_t(width * height), 0);
    int left = slot->bitmap_left - box.X * fine, top = slot->bitmap_top - box.Y * fine;
    for (int row = 0; row < int(slot->bitmap.rows); ++row)
      for (int column = 0; column < int(slot->bitmap.width); ++column) {
        float cover = float(slot->bitmap.buffer[row * slot->bitmap.pitch + column]) / 255;
        int x = left + column, y = top - 1 - row;
        if (cover == 0 || x < 0 || y < 0 || x >= width || y >= height) continue;
        // A partly covered pixel lies so far from the edge that runs through it.
        float distance = 0.5f - cover;
        outside[size_t(y * width + x)] = cover == 1 ? 0 : distance > 0 ? distance * distance : 0;
        inside[size_t(y * width + x)] = cover == 1 ? far : distance < 0 ? distance * distance : 0;
      }
  }
  SpreadDistances(outside, width, height);
  SpreadDistances(inside, width, height);
  Pixels field(box.Width, box.Height, 1);
  for (int y = 0; y < box.Height; ++y)
    for (int x = 0; x < box.Width; ++x) {
      auto at = size_t((y * fine + fine / 2) * width + x * fine + fine / 2);  // the middle of the pixel
      float distance = (std::sqrt(inside[at]) - std::sqrt(outside[at])) / fine;
      *field.At(x, y) = uint8_t(std::clamp(127.5f + distance / Spread * 127.5f, 0.f, 255.f));
    }
  return field;
}

}  // namespace Kas
