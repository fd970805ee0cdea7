#pragma once

#include <memory>

#include "engine/graphics/MeshData.h"
#include "engine/scene/Type.h"

namespace Kas {

/// A mesh on the GPU. To change it, fill its lists again and call MarkDirty. But a mesh from a file mustn't be
/// changed: all users of the file share it, and its lists are deleted from main memory when it is first drawn.
class Mesh : public MeshData {
 public:
  Mesh() = default;
  explicit Mesh(MeshData data);  // for one that never changes
  Mesh(const Mesh&) = delete;
  ~Mesh();

  /// Returns the mesh meshes/NAME.mesh or, while a bundle is being read, the bundle's mesh of that name.
  static std::shared_ptr<Mesh> Get(std::string_view name);

  void MarkDirty() { isUploaded_ = hasBounds_ = false; }
  const Kas::Bounds& GetBounds() const;
  const std::vector<Kas::Bounds>& GetBoneBounds() const { return boneBounds_; }

  size_t GetPartCount() const { return Parts.empty() ? 1 : Parts.size(); }
  void Draw(size_t part = 0);
  /// Returns a copy of all lists, even if they are only on the GPU now, so that another mesh can be made of them.
  MeshData Copy() const;

 private:
  void Upload();
  bool isFixed_ = false, isUploaded_ = false;
  std::vector<Kas::Bounds> boneBounds_;
  mutable Kas::Bounds bounds_;
  mutable bool hasBounds_ = false;
  size_t size_ = 0, firstIndex_ = 0, indexCount_ = 0;  // in the buffer, which is laid out like a file
  unsigned array_ = 0, buffer_ = 0;
};

/// Templates name the mesh's file.
const Type& TypeOf(const std::shared_ptr<Mesh>*);

}  // namespace Kas
