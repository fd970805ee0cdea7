#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include "engine/assets/Bundle.h"

namespace Kas {

// ---- files

namespace {
/// Assets never change, and a mesh out of a file doesn't either: what is shared is the pointer to it.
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
    bool IsShare;
  } kinds[] = {{3, GL_FLOAT, false}, {4, GL_UNSIGNED_BYTE, true},  {2, GL_FLOAT, false},       {2, GL_FLOAT, false},
               {3, GL_FLOAT, false}, {4, GL_UNSIGNED_BYTE, false}, {4, GL_UNSIGNED_BYTE, true}};
  size_t at = FirstList;
  ForEachList(*this, [&, place = 0u](auto& list) mutable {
    auto [count, type, isShare] = kinds[place];
    if (HasList(list)) {
      glEnableVertexAttribArray(place);
      glVertexAttribPointer(place, count, type, isShare, 0, reinterpret_cast<void*>(at));
      at += list.size() * sizeof(list[0]);
    } else {
      glDisableVertexAttribArray(place);
    }
    ++place;
  });
  size_ = file.size();
  firstIndex_ = at;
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
  if (!file) throw std::runtime_error("a mesh can't be had back from the GPU");
  auto data = MeshData::Read({static_cast<const char*>(file), size_});
  glUnmapBuffer(GL_ARRAY_BUFFER);
  return data;
}

void Mesh::Draw(size_t part) {
  if (isUploaded_) glBindVertexArray(array_);
  else Upload();
  Part shown{0, uint32_t(indexCount_)};
  if (part < Parts.size()) shown = Parts[part];
  glVertexAttrib4f(1, 1, 1, 1, 1);      // without colours
  glVertexAttrib4f(3, 0.5, 0.5, 0, 1);  // without a second place in the texture, things turn around its middle
  glDrawElements(IsLines ? GL_LINES : GL_TRIANGLES, GLsizei(shown.Count), GL_UNSIGNED_SHORT,
                 reinterpret_cast<void*>(firstIndex_ + size_t(shown.First) * 2));
  glBindVertexArray(0);
}

}  // namespace Kas
