#include "engine/graphics/QuadBatch.h"

#include <GLES3/gl3.h>

#include <cstddef>

#include "engine/graphics/FontFile.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Program.h"
#include "engine/graphics/TexturePages.h"

namespace Kas {

namespace {

// The bits of a vertex's Kind. The lowest two are a glyph's channel.
enum Kind : uint8_t { Letter = 4, Adds = 8, IsFlat = 16, IsGray = 32 };

constexpr const char* source = R"(
#ifdef VERTEX
uniform vec4 uView;  // scale and offset
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 outline;
layout(location = 4) in vec4 data;  // layer, kind, thresholds of face and outline
out vec3 vUv;
out vec4 vColor;
#ifdef SPECIAL
out vec4 vOutline;
flat out vec4 vChannel;
flat out vec4 vKind;  // adds, flat, grey, glyph
flat out vec2 vEdges;
#endif
void main() {
  gl_Position = vec4(position * uView.xy + uView.zw, 0.0, 1.0);
  vUv = vec3(uv, data.x);
  vColor = vec4(color.rgb * color.a, color.a);
  int kind = int(data.y);
#ifdef SPECIAL
  vOutline = vec4(outline.rgb * outline.a, outline.a);
  vChannel = vec4(equal(ivec4(kind & 3), ivec4(0, 1, 2, 3)));
  vKind = vec4(kind >> 3 & 1, kind >> 4 & 1, kind >> 5 & 1, kind >> 2 & 1);
  vEdges = data.zw / 255.0;
#else
  vColor.a *= float((kind & 8) == 0);
#endif
}
#else
#ifdef ALONE
uniform sampler2D uTexture;
#define READ(at) texture(uTexture, at.xy)
#else
uniform sampler2DArray uTexture;
#define READ(at) texture(uTexture, at)
#endif
in vec3 vUv;
in vec4 vColor;
#ifdef SPECIAL
in vec4 vOutline;
flat in vec4 vChannel;
flat in vec4 vKind;
flat in vec2 vEdges;
#endif
out vec4 result;
void main() {
  vec4 texel = READ(vUv);
#ifdef SPECIAL
  vec3 light = mix(texel.rgb, vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), vKind.z);
  vec4 picture = vec4(mix(light, texel.aaa, vKind.y), texel.a) * vColor;
  float step = (length(dFdx(vUv.xy)) + length(dFdy(vUv.xy))) * PAGE / RANGE / 2.0;
  vec2 cover = clamp((dot(texel, vChannel) - vEdges) / max(step, 1e-6) + 0.5, 0.0, 1.0);
  vec4 letter = mix(vOutline, vColor, cover.x) * cover.y;
  result = mix(picture, letter, vKind.w);
  result.a *= 1.0 - vKind.x;
#else
  result = texel * vColor;
#endif
}
#endif
)";

/// Returns the program for a draw call. There are several, because most draw calls need only the simplest, for plain
/// pictures.
const Program& GetProgram(bool isAlone, bool isSpecial) {
  static std::unique_ptr<Program> programs[2][2];
  auto& program = programs[isAlone][isSpecial];
  if (!program) {
    auto text = "#define PAGE " + std::to_string(TexturePages::Size) + ".0\n#define RANGE " +
                std::to_string(FontFile::Spread * 2) + ".0\n" + source;
    program = std::make_unique<Program>(text, std::string(isAlone ? "ALONE " : "") + (isSpecial ? "SPECIAL" : ""));
  }
  return *program;
}

/// Binds the index buffer that all batches share, with two triangles for each quad.
void BindIndexes(size_t quads) {
  static unsigned buffer = 0;
  static size_t capacity = 0;
  if (!buffer) glGenBuffers(1, &buffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
  if (capacity >= quads) return;
  capacity = std::max<size_t>(quads * 2, 4096);
  std::vector<uint32_t> indexes;
  indexes.reserve(capacity * 6);
  for (uint32_t first = 0; first < capacity * 4; first += 4)
    for (uint32_t corner : {2, 1, 0, 2, 3, 1}) indexes.push_back(first + corner);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexes.size() * 4), indexes.data(), GL_STATIC_DRAW);
}

uint8_t GetThreshold(float weight) { return uint8_t(std::clamp(0.5f - weight, 0.02f, 1.f) * 255 + 0.5f); }

}  // namespace

struct QuadBatch::DrawCall {
  Texture OwnTexture;  // none for pictures and glyphs in the shared pages
  Kas::Blend Blend;
  bool IsSpecial;
  size_t First;  // index of its first vertex
  bool Repeats = false;
};

/// The values that all glyphs of a text share.
struct QuadBatch::Outline {
  explicit Outline(const TextLook& look)
      : Color(MultiplyAlpha(PackColor(look.Outline), look.Alpha)),
        FaceEdge(GetThreshold(look.FaceWeight)),
        OuterEdge(GetThreshold(look.FaceWeight + look.OutlineWidth)) {}
  uint32_t Color;
  uint8_t FaceEdge, OuterEdge;
};

QuadBatch::QuadBatch() = default;

QuadBatch::~QuadBatch() {
  if (array_) glDeleteVertexArrays(1, &array_);
  if (buffer_) glDeleteBuffers(1, &buffer_);
}

void QuadBatch::Clear() {
  vertices_.clear();
  drawCalls_.clear();
  sharedTextures_.clear();
  lacksGlyphs_ = lacksPictures_ = isUploaded_ = false;
}

int QuadBatch::GetDrawCalls() const { return int(drawCalls_.size()); }

QuadBatch::DrawCall& QuadBatch::SelectDrawCall(const Texture& ownTexture, Blend blend) {
  if (drawCalls_.empty() || drawCalls_.back().Blend != blend || drawCalls_.back().OwnTexture != ownTexture)
    drawCalls_.push_back({ownTexture, blend, false, vertices_.size()});
  return drawCalls_.back();
}

/// Whether a quad shows nothing beyond its picture's edges, where the shared array has other pictures. Half a pixel
/// beyond them is safe.
static bool StaysInside(const Texture& texture, const QuadBatch::Corner (&corners)[4], float pixels = 0.51f) {
  float x = pixels / float(texture.GetWidth()), y = pixels / float(texture.GetHeight());
  return std::all_of(corners, corners + 4, [&](const QuadBatch::Corner& corner) {
    return corner.Uv.X >= -x && corner.Uv.X <= 1 + x && corner.Uv.Y >= -y && corner.Uv.Y <= 1 + y;
  });
}

/// Whether a picture has to repeat, since it is scrolled or tiled beyond its edges. A picture that is only rotated
/// within its quad doesn't repeat. One pixel beyond the edges may come from rounding.
static bool Repeats(const Texture& texture, const QuadBatch::Corner (&corners)[4]) {
  bool isTurned = corners[0].Uv.X != corners[1].Uv.X || corners[0].Uv.Y != corners[2].Uv.Y;
  return !isTurned && !StaysInside(texture, corners, 1.02f);
}

void QuadBatch::Add(const Texture& texture, const Corner (&corners)[4], const Rectangle* clip, Blend blend, Tint tint) {
  static const Texture::Spot noSpot;
  if (!WaitsForPictures && !texture.Prepare()) {
    lacksPictures_ = true;
    return;
  }
  auto isClear = [](const Corner& corner) { return corner.Color >> 24 == 0; };
  if (std::all_of(corners, corners + 4, isClear)) return;  // invisible, but as slow to draw as any other
  auto& spot = StaysInside(texture, corners) ? texture.GetSpot() : noSpot;
  auto& call = SelectDrawCall(spot ? Texture() : texture, blend == Blend::Add ? Blend::Normal : blend);
  if (call.OwnTexture)
    call.OwnTexture.Prepare();  // starts to decode it now, so that drawing won't have to wait for each in turn
  if (spot && (sharedTextures_.empty() || sharedTextures_.back() != texture)) sharedTextures_.push_back(texture);
  if (tint != Tint::Multiply) call.IsSpecial = true;
  if (!spot && Repeats(texture, corners)) call.Repeats = true;
  int kind = (blend == Blend::Add ? Adds : 0) | (tint == Tint::Flat ? IsFlat : tint == Tint::Gray ? IsGray : 0);
  Vertex quad[4];
  for (int i = 0; i < 4; ++i) {
    auto& corner = corners[i];
    auto uv = corner.Uv;
    if (spot) uv = {spot.Uv.X + uv.X * spot.Uv.Width, spot.Uv.Y + uv.Y * spot.Uv.Height};
    quad[i] = {.X = corner.Position.X,
               .Y = corner.Position.Y,
               .U = uv.X,
               .V = uv.Y,
               .Color = corner.Color,
               .Layer = uint8_t(std::max(spot.Layer, 0)),
               .Kind = uint8_t(kind)};
  }
  Add(quad, clip);
}

void QuadBatch::Add(const Texture& texture, const Rectangle& uv, const Rectangle& rectangle, const Placement& placement,
                    uint32_t color, const Rectangle* clip) {
  float left = rectangle.X, right = left + rectangle.Width, bottom = rectangle.Y, top = bottom + rectangle.Height;
  float uvRight = uv.X + uv.Width, uvTop = uv.Y + uv.Height;
  Add(texture,
      {{placement({left, top}), {uv.X, uvTop}, color},
       {placement({left, bottom}), {uv.X, uv.Y}, color},
       {placement({right, top}), {uvRight, uvTop}, color},
       {placement({right, bottom}), {uvRight, uv.Y}, color}},
      clip);
}

/// Whether a glyph can be drawn: not if it is empty, like a space, or isn't ready yet.
bool QuadBatch::PrepareGlyph(const Glyph& glyph) {
  if (glyph.Field.Width == 0) return false;
  if (!GlyphMaker::Prepare(glyph)) {
    lacksGlyphs_ = true;
    return false;
  }
  SelectDrawCall({}, Blend::Normal).IsSpecial = true;
  return true;
}

void QuadBatch::Add(const Glyph& glyph, const Corner (&corners)[4], const TextLook& look, const Rectangle* clip) {
  if (PrepareGlyph(glyph)) AddLetter(glyph, corners, Outline(look), clip);
}

void QuadBatch::Add(const TextLayout& text, const Placement& placement, const TextLook& look, const Rectangle* clip) {
  float size = text.GetFontSize();
  uint32_t face = MultiplyAlpha(PackColor(look.Face), look.Alpha);
  uint32_t bottom = look.Bottom ? MultiplyAlpha(PackColor(*look.Bottom), look.Alpha) : face;
  Outline outline(look);
  for (auto& character : text.GetCharacters()) {
    auto& glyph = *character.Glyph;
    if (!PrepareGlyph(glyph)) continue;
    uint32_t topColor = face, bottomColor = bottom;
    if (character.HasColor) topColor = bottomColor = MultiplyAlpha(character.Color, look.Alpha);
    auto corner = placement(character.Pen + Vector2{glyph.Field.X, glyph.Field.Y} * size);
    auto across = placement.XAxis * (glyph.Field.Width * size), up = placement.YAxis * (glyph.Field.Height * size);
    AddLetter(glyph,
              {{corner + up, {0, 1}, topColor},
               {corner, {0, 0}, bottomColor},
               {corner + across + up, {1, 1}, topColor},
               {corner + across, {1, 0}, bottomColor}},
              outline, clip);
  }
}

void QuadBatch::AddLetter(const Glyph& glyph, const Corner (&corners)[4], const Outline& outline,
                          const Rectangle* clip) {
  Vertex quad[4];
  for (int i = 0; i < 4; ++i) {
    auto& [position, uv, color] = corners[i];
    quad[i] = {.X = position.X,
               .Y = position.Y,
               .U = glyph.Uv.X + uv.X * glyph.Uv.Width,
               .V = glyph.Uv.Y + uv.Y * glyph.Uv.Height,
               .Color = color,
               .Outline = outline.FaceEdge == outline.OuterEdge ? color : outline.Color,
               .Layer = uint8_t(glyph.Layer),
               .Kind = uint8_t(Letter | glyph.Channel),
               .Face = outline.FaceEdge,
               .Edge = outline.OuterEdge};
  }
  Add(quad, clip);
}

void QuadBatch::Add(const Vertex (&quad)[4], const Rectangle* clip) {
  auto isInside = [&](const Vertex& vertex) { return clip->Contains({vertex.X, vertex.Y}); };
  if (!clip || std::all_of(quad, quad + 4, isInside)) vertices_.insert(vertices_.end(), quad, quad + 4);
  else {
    AddClipped({quad[2], quad[1], quad[0]}, *clip);
    AddClipped({quad[2], quad[3], quad[1]}, *clip);
  }
}

namespace {

template <class Vertex>
Vertex Mix(const Vertex& a, const Vertex& b, float fraction) {
  auto mix = [&](float from, float to) { return from + (to - from) * fraction; };
  auto color = [&](uint32_t from, uint32_t to) {
    if (from == to) return from;
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
      result |= uint32_t(mix(float(from >> shift & 255), float(to >> shift & 255)) + 0.5f) << shift;
    return result;
  };
  Vertex vertex = a;
  vertex.X = mix(a.X, b.X);
  vertex.Y = mix(a.Y, b.Y);
  vertex.U = mix(a.U, b.U);
  vertex.V = mix(a.V, b.V);
  vertex.Color = color(a.Color, b.Color);
  vertex.Outline = color(a.Outline, b.Outline);
  return vertex;
}

}  // namespace

/// Adds the part of a triangle that is within the clip rectangle, by cutting it along the four sides in turn.
void QuadBatch::AddClipped(std::initializer_list<Vertex> triangle, const Rectangle& clip) {
  static std::vector<Vertex> shape, cut;
  shape = triangle;
  for (int side = 0; side < 4; ++side) {
    auto getDistance = [&](const Vertex& vertex) {
      return side == 0   ? vertex.X - clip.X
             : side == 1 ? clip.X + clip.Width - vertex.X
             : side == 2 ? vertex.Y - clip.Y
                         : clip.Y + clip.Height - vertex.Y;
    };
    cut.clear();
    for (size_t i = 0; i < shape.size(); ++i) {
      auto &from = shape[i], &to = shape[(i + 1) % shape.size()];
      float fromDistance = getDistance(from), toDistance = getDistance(to);
      if (fromDistance >= 0) cut.push_back(from);
      if ((fromDistance < 0) != (toDistance < 0))
        cut.push_back(Mix(from, to, fromDistance / (fromDistance - toDistance)));
    }
    std::swap(shape, cut);
  }
  // The index list reads the vertices 2, 1, 0 and 2, 3, 1.
  for (size_t i = 1; i + 1 < shape.size(); i += 2) {
    auto& last = shape[std::min(i + 2, shape.size() - 1)];
    for (auto& vertex : {shape[i], shape[0], shape[i + 1], last}) vertices_.push_back(vertex);
  }
}

void QuadBatch::Draw(const Rectangle& view) {
  if (drawCalls_.empty()) return;
  if (!array_) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &buffer_);
  }
  unsigned pages = TexturePages::GetGpuName();
  glBindVertexArray(array_);
  BindIndexes(vertices_.size() / 4);
  glBindBuffer(GL_ARRAY_BUFFER, buffer_);
  if (!std::exchange(isUploaded_, true))
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(Vertex)), vertices_.data(), GL_STREAM_DRAW);
  auto attribute = [](unsigned location, int count, GLenum type, bool isNormalized, size_t offset) {
    glEnableVertexAttribArray(location);
    glVertexAttribPointer(location, count, type, isNormalized, sizeof(Vertex), reinterpret_cast<void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, X));
  attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, U));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Color));
  attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Outline));
  attribute(4, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, Layer));
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glActiveTexture(GL_TEXTURE0);
  for (size_t i = 0; i < drawCalls_.size(); ++i) {
    auto& call = drawCalls_[i];
    size_t end = i + 1 < drawCalls_.size() ? drawCalls_[i + 1].First : vertices_.size();
    if (end == call.First) continue;
    auto& program = GetProgram(bool(call.OwnTexture), call.IsSpecial);
    program.Use();
    glUniform4f(program.GetLocation("uView"), 2 / view.Width, 2 / view.Height, -2 * view.X / view.Width - 1,
                -2 * view.Y / view.Height - 1);
    if (call.OwnTexture) glBindTexture(GL_TEXTURE_2D, call.OwnTexture.GetGpuName());
    else glBindTexture(GL_TEXTURE_2D_ARRAY, pages);
    if (call.Repeats) glBindSampler(0, Material::GetSampler(true, false));
    SetBlend(call.Blend);
    glDrawElements(GL_TRIANGLES, GLsizei((end - call.First) / 4 * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(call.First / 4 * 6 * 4));
    if (call.Repeats) glBindSampler(0, 0);
  }
  glBindVertexArray(0);
}

}  // namespace Kas
