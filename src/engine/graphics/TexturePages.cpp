#include "engine/graphics/TexturePages.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Kas {

namespace {

constexpr size_t pagesForGlyphs = 16;      // pages that are kept free for glyphs
constexpr size_t maxPages = 64;            // of 4 MB each
constexpr int largestPicture = 600 * 600;  // enough for the controls; larger ones would waste most of a page

struct NewPicture {
  int X, Y;
  Pixels Picture;
};

/// Repeats the outermost pixels around the picture, for smooth edges.
Pixels AddFrame(const Pixels& picture) {
  Pixels framed(picture.Width + 2, picture.Height + 2);
  for (int y = 0; y < framed.Height; ++y) {
    int from = std::clamp(y - 1, 0, picture.Height - 1);
    std::memcpy(framed.At(1, y), picture.At(0, from), size_t(picture.Width) * 4);
    std::memcpy(framed.At(0, y), picture.At(0, from), 4);
    std::memcpy(framed.At(framed.Width - 1, y), picture.At(picture.Width - 1, from), 4);
  }
  framed.IsPremultiplied = picture.IsPremultiplied;
  framed.MultiplyByAlpha();
  return framed;
}

}  // namespace

struct TexturePages::Page {
  bool IsForGlyphs;
  std::vector<ShelfPacker> Channels;  // a single one if the page is for pictures
  std::vector<NewPicture> NewPictures;
  Pixels Glyphs;
  int DirtyFrom = Size, DirtyTo = 0;  // rows of Glyphs that have to be uploaded
};

std::vector<TexturePages::Page>& TexturePages::GetPages() {
  static auto& pages = *new std::vector<Page>;  // pictures may outlive everything else
  return pages;
}

TexturePages::Page* TexturePages::AddPage(bool isForGlyphs) {
  auto& pages = GetPages();
  if (pages.size() >= (isForGlyphs ? maxPages : maxPages - pagesForGlyphs)) return nullptr;
  auto& page = pages.emplace_back();
  page.IsForGlyphs = isForGlyphs;
  page.Channels.assign(isForGlyphs ? 4 : 1, ShelfPacker(Size));
  if (isForGlyphs) page.Glyphs = Pixels(Size, Size);
  return &page;
}

bool TexturePages::Accepts(int width, int height) {
  return width <= Size - 2 && height <= Size - 2 && width * height <= largestPicture;
}

Texture::Spot TexturePages::AddPicture(const Pixels& pixels) {
  if (pixels.Channels != 4 || !Accepts(pixels.Width, pixels.Height)) return {};
  auto& pages = GetPages();
  for (size_t layer = 0;; ++layer) {
    auto* page = layer < pages.size() ? &pages[layer] : AddPage(false);
    if (!page) return {};
    if (page->IsForGlyphs) continue;
    auto corner = page->Channels[0].Allocate(pixels.Width + 2, pixels.Height + 2);
    if (!corner) continue;
    auto [x, y] = *corner;
    page->NewPictures.push_back({x, y, AddFrame(pixels)});
    isChanged = true;
    return {int(layer),
            {float(x + 1) / Size, float(y + 1) / Size, float(pixels.Width) / Size, float(pixels.Height) / Size}};
  }
}

void TexturePages::Remove(const Texture::Spot& spot) {
  auto toPixels = [](float uv) { return int(std::lround(uv * Size)); };
  GetPages()[size_t(spot.Layer)].Channels[0].Free(toPixels(spot.Uv.X) - 1, toPixels(spot.Uv.Y) - 1,
                                                  toPixels(spot.Uv.Width) + 2);
}

TexturePages::GlyphSpot TexturePages::AddGlyph(const Pixels& field) {
  auto& pages = GetPages();
  for (size_t layer = 0;; ++layer) {
    auto* page = layer < pages.size() ? &pages[layer] : AddPage(true);
    if (!page) return {};
    for (size_t channel = 0; page->IsForGlyphs && channel < 4; ++channel) {
      auto corner = page->Channels[channel].Allocate(field.Width, field.Height);
      if (!corner) continue;
      auto [x, y] = *corner;
      for (int row = 0; row < field.Height; ++row) {
        auto* to = page->Glyphs.At(x, y + row) + channel;
        for (int column = 0; column < field.Width; ++column) to[column * 4] = *field.At(column, row);
      }
      page->DirtyFrom = std::min(page->DirtyFrom, y);
      page->DirtyTo = std::max(page->DirtyTo, y + field.Height);
      isChanged = true;
      return {int(layer),
              int(channel),
              {float(x) / Size, float(y) / Size, float(field.Width) / Size, float(field.Height) / Size}};
    }
  }
}

unsigned TexturePages::GetGpuName() {
  if (isChanged) Upload();
  return array;
}

void TexturePages::Upload() {
  auto& pages = GetPages();
  if (int(pages.size()) > layersOnGpu) Grow(int(pages.size()));
  glBindTexture(GL_TEXTURE_2D_ARRAY, array);
  for (int layer = 0; layer < int(pages.size()); ++layer) {
    auto& page = pages[size_t(layer)];
    for (auto& [x, y, picture] : page.NewPictures)
      glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, layer, picture.Width, picture.Height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                      picture.Bytes.data());
    page.NewPictures.clear();
    if (page.DirtyTo > page.DirtyFrom)
      glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, page.DirtyFrom, layer, Size, page.DirtyTo - page.DirtyFrom, 1, GL_RGBA,
                      GL_UNSIGNED_BYTE, page.Glyphs.At(0, page.DirtyFrom));
    page.DirtyFrom = Size;
    page.DirtyTo = 0;
  }
  isChanged = false;
}

/// Copies all pages into a new array. As that is slow, the new one has room for twice as many.
void TexturePages::Grow(int needed) {
  constexpr int minLayers = 4;
  int layers = std::min(std::max({needed, minLayers, layersOnGpu * 2}), int(maxPages));
  unsigned larger, framebuffer;
  glGenTextures(1, &larger);
  glBindTexture(GL_TEXTURE_2D_ARRAY, larger);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Size, Size, layers);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  int previousFramebuffer = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &previousFramebuffer);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
  for (int layer = 0; layer < layersOnGpu; ++layer) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, array, 0, layer);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, Size, Size);
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(previousFramebuffer));
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &array);
  array = larger;
  layersOnGpu = layers;
}

unsigned TexturePages::MakeCopy(const Texture::Spot& spot) {
  auto toPixels = [](float uv) { return int(std::lround(uv * Size)); };
  unsigned from = GetGpuName(), copy, framebuffer;
  int previousFramebuffer = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &previousFramebuffer);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
  glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, from, 0, spot.Layer);
  glGenTextures(1, &copy);
  glBindTexture(GL_TEXTURE_2D, copy);
  glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, toPixels(spot.Uv.X), toPixels(spot.Uv.Y), toPixels(spot.Uv.Width),
                   toPixels(spot.Uv.Height), 0);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(previousFramebuffer));
  glDeleteFramebuffers(1, &framebuffer);
  return copy;
}

}  // namespace Kas
