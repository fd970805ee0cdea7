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

  /// "ka1/story/river" is the file pictures/ka1/story/river.png or .jpg. What is in use isn't read again.
  static Texture Load(const std::string& name);
  static Texture LoadFile(const std::string& name, const std::string& path);
  /// A picture's file, which is decoded when it is first drawn. Throws when it is none.
  static Texture Open(std::string name, const FileRange& file);
  /// One that changes, as a movie's picture does: all copies of the handle show the next one, which has the same size.
  static Texture MakeMoving(std::string name, Pixels first);
  void Change(Pixels next) const;
  /// One white pixel.
  static const Texture& GetWhite();

  explicit operator bool() const { return bool(state_); }
  bool operator==(const Texture&) const = default;
  const std::string& GetName() const;
  int GetWidth() const;
  int GetHeight() const;
  bool IsSmooth() const;  // between its pixels
  /// Red in the lowest byte; y from the bottom.
  uint32_t ReadColor(int x, int y) const;

  /// Has the file of a picture that will be drawn decoded beside the main thread. True once that is done.
  bool Prepare() const;
  /// The GPU's name of a texture that holds nothing but this picture, and smaller versions of it if they are wanted.
  unsigned GetGpuName(bool hasSmaller = false) const;

  /// Small pictures share an array, so that drawing can go from one to the other. None for others.
  struct Spot {
    int Layer = -1;
    Rectangle Uv;  // the whole picture there
    explicit operator bool() const { return Layer >= 0; }
  };
  const Spot& GetSpot() const;

 private:
  friend class RenderTarget;
  struct State;
  Texture(std::string name, int width, int height, unsigned gpuName, Sampling sampling);
  static void ForgetUnseen();
  std::shared_ptr<State> state_;
  static inline std::map<std::string, std::weak_ptr<State>> files;  // by their place on the disk
  static const bool joined;
};

}  // namespace Kas
