#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include "engine/assets/Bundle.h"

namespace Kas {

// ---- files

namespace {
/// An Asset's object is constant, but a mesh changes when it is uploaded: so the asset only holds a pointer to it.
struct FixedMesh {
  std::shared_ptr<Mesh> Shared;
  static FixedMesh Load(const std::string& name) {
    return {std::make_shared<Mesh>(MeshData::Read(Files::Read("meshes/" + name + ".mesh")))};
  }
};
}  // namespace
static const AssetKind meshes(".mesh", [](const std::string& name, const FileRange& file) -> AssetKind::Finish {
  auto mesh = std::make_shared<Mesh>(MeshData::Read(file.Read()));
  return [=](Bundle& bundle) { bundle.Add({name, std::make_shared<const FixedMesh>(FixedMesh{mesh})}); };
});

std::shared_ptr<Mesh> Mesh::Get(std::string_view name) { return Asset<FixedMesh>::Get(name)->Shared; }

const Type& TypeOf(const std::shared_ptr<Mesh>*) {
  static const Type type{"mesh",
                         [](void* value, std::string_view text, const Object&) {
                           *static_cast<std::shared_ptr<Mesh>*>(value) = Mesh::Get(text);
                         },
                         CopyValue<std::shared_ptr<Mesh>>};
  return type;
}

Mesh::Mesh(MeshData data) : MeshData(std::move(data)), isFixed_(true) {
  GetBounds();
  for (size_t i = 0; i < Bones.size(); ++i) boneBounds_.push_back(MeshData::GetBounds(i));
}

const Bounds& Mesh::GetBounds() const {
  if (!std::exchange(hasBounds_, true)) bounds_ = MeshData::GetBounds();
  return bounds_;
}

// ---- drawing

Mesh::~Mesh() {
  if (!array_) return;
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(1, &buffer_);
}

void Mesh::Upload() {
  if (!array_) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &buffer_);
  }
  auto file = Write();
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, buffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer_);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(file.size()), file.data(), isFixed_ ? GL_STATIC_DRAW : GL_DYNAMIC_DRAW);
  constexpr struct {
    int Count;
    GLenum Type;
    bool IsNormalized;
  } kinds[] = {{3, GL_FLOAT, false}, {4, GL_UNSIGNED_BYTE, true},  {2, GL_FLOAT, false},       {2, GL_FLOAT, false},
               {3, GL_FLOAT, false}, {4, GL_UNSIGNED_BYTE, false}, {4, GL_UNSIGNED_BYTE, true}};
  size_t offset = HeaderSize;
  ForEachList(*this, [&, location = 0u](auto& list) mutable {
    auto [count, type, isNormalized] = kinds[location];
    if (HasList(list)) {
      glEnableVertexAttribArray(location);
      glVertexAttribPointer(location, count, type, isNormalized, 0, reinterpret_cast<void*>(offset));
      offset += list.size() * sizeof(list[0]);
    } else {
      glDisableVertexAttribArray(location);
    }
    ++location;
  });
  size_ = file.size();
  firstIndex_ = offset;
  indexCount_ = Indexes.size();
  isUploaded_ = true;
  if (!isFixed_) return;
  ForEachList(*this, [](auto& list) { list = {}; });
  Indexes = {};
}

MeshData Mesh::Copy() const {
  if (!isFixed_ || !isUploaded_) return *this;
  glBindBuffer(GL_ARRAY_BUFFER, buffer_);
  auto* file = glMapBufferRange(GL_ARRAY_BUFFER, 0, GLsizeiptr(size_), GL_MAP_READ_BIT);
  if (!file) throw std::runtime_error("a mesh can't be read back from the GPU");
  auto data = MeshData::Read({static_cast<const char*>(file), size_});
  glUnmapBuffer(GL_ARRAY_BUFFER);
  return data;
}

void Mesh::Draw(size_t part) {
  if (isUploaded_) glBindVertexArray(array_);
  else Upload();
  Part range{0, uint32_t(indexCount_)};
  if (part < Parts.size()) range = Parts[part];
  glVertexAttrib4f(1, 1, 1, 1, 1);      // white, if the mesh has no colours
  glVertexAttrib4f(3, 0.5, 0.5, 0, 1);  // without SecondUvs, textures turn about their middle
  glDrawElements(IsLines ? GL_LINES : GL_TRIANGLES, GLsizei(range.Count), GL_UNSIGNED_SHORT,
                 reinterpret_cast<void*>(firstIndex_ + size_t(range.First) * 2));
  glBindVertexArray(0);
}

}  // namespace Kas
