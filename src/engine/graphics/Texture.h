#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/assets/Files.h"
#include "engine/graphics/Geometry.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

enum class Sampling { Smooth, Exact };

/// A picture to draw with. Copies of this handle share it, and it lives as long as one of them. It goes to the GPU when
/// it is first drawn; there its colours are multiplied by their alpha. A file's picture that wasn't drawn for a minute
/// leaves the GPU, and is read again when it is needed.
class Texture {
 public:
  Texture() = default;  // none
  Texture(std::string name, Pixels pixels, Sampling sampling = Sampling::Smooth);

  /// Loads a picture: "ka1/story/river" is the file pictures/ka1/story/river.png or .jpg. If it is already in use, it
  /// isn't read again.
  static Texture Load(const std::string& name);
  static Texture LoadFile(const std::string& name, const std::string& path);
  /// Opens a picture's file. The picture is decoded when it is first drawn. Throws if the file isn't a picture.
  static Texture Open(std::string name, const FileRange& file);
  /// Makes a texture whose picture can change, as in a movie. All copies of the handle show the next picture, which
  /// must have the same size.
  static Texture MakeDynamic(std::string name, Pixels first);
  void Change(Pixels next) const;
  /// Returns a texture of one white pixel.
  static const Texture& GetWhite();

  explicit operator bool() const { return bool(state_); }
  bool operator==(const Texture&) const = default;
  const std::string& GetName() const;
  int GetWidth() const;
  int GetHeight() const;
  bool IsSmooth() const;  // whether colours are blended between pixels
  /// Returns the colour of a pixel, with red in the lowest byte. y counts from the bottom.
  uint32_t ReadColor(int x, int y) const;

  /// Starts to decode a picture that will be drawn, on another thread. True once that is done.
  bool Prepare() const;
  /// The OpenGL name of a texture that holds only this picture, with mipmaps if they are wanted.
  unsigned GetGpuName(bool hasMipmaps = false) const;

  /// The position of a small picture in the texture array that all small pictures share, so that one draw call can show
  /// many of them. Other pictures have none.
  struct Spot {
    int Layer = -1;
    Rectangle Uv;  // the area of the whole picture
    explicit operator bool() const { return Layer >= 0; }
  };
  const Spot& GetSpot() const;

 private:
  friend class RenderTarget;
  struct State;
  Texture(std::string name, int width, int height, unsigned gpuName, Sampling sampling);
  static void FreeUnused();
  std::shared_ptr<State> state_;
  static inline std::map<std::string, std::weak_ptr<State>> files;  // by file and offset
  static const bool isAdded;
};

}  // namespace Kas
