#include "Model.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <set>

#include "ModelMesh.h"
#include "Surface.h"

namespace Kas {
namespace {

bool IsNameCharacter(char letter) {
  return std::isalnum(uint8_t(letter)) || std::string_view("-_.@").find(letter) != std::string_view::npos;
}

/// Makes a name that fits into lists and paths, and that nothing else has, so that things can be found by it.
std::string MakeName(std::string name, const std::string& fallback, std::set<std::string>& taken) {
  if (name.empty()) name = fallback;
  for (auto& letter : name)
    if (!IsNameCharacter(letter)) letter = '_';
  auto base = name;
  for (int i = 2; !taken.insert(name).second; ++i) name = fmt::format("{}_{}", base, i);
  return name;
}

std::string Write(glm::vec3 v) { return fmt::format("{:g} {:g} {:g}", v.x + 0.f, v.y + 0.f, v.z + 0.f); }
std::string Write(glm::quat q) {
  return fmt::format("{:g} {:g} {:g} {:g}", q.x + 0.f, q.y + 0.f, q.z + 0.f, q.w + 0.f);
}

std::string Escape(std::string_view text) {
  std::string escaped;
  for (char letter : text)
    if (letter == '&' || letter == '<' || letter == '"') escaped += fmt::format("&#{};", int(letter));
    else escaped += letter;
  return escaped;
}

/// Writes a value of a file's `extras` as an attribute.
std::string Write(const tinygltf::Value& value) {
  if (value.IsBool()) return value.Get<bool>() ? "true" : "false";
  if (value.IsNumber()) return fmt::format("{:g}", value.GetNumberAsDouble());
  if (value.IsString()) return Escape(value.Get<std::string>());
  throw std::runtime_error("extras are numbers, words, true or false");
}

void AddWord(std::string& list, const std::string& word) { list += (list.empty() ? "" : ", ") + word; }

class Converter {
 public:
  Converter(const std::string& file, std::string_view content) : folder_(file), gltf_(content) {}

  Source Convert() {
    for (size_t i = 0; i < gltf_.nodes.size(); ++i)
      names_.push_back(MakeName(gltf_.nodes[i].name, fmt::format("node{}", i), taken_));
    for (size_t i = 0; i < gltf_.images.size(); ++i) ConvertImage(gltf_.images[i], i);
    for (size_t i = 0; i < gltf_.materials.size(); ++i) ConvertMaterial(gltf_.materials[i], i);
    auto& top = gltf_.scenes[size_t(std::max(gltf_.defaultScene, 0))].nodes;
    std::map<int, int> skeletons;  // by the skeleton's top node: the top node of the model that it moves
    for (int node : top) FindSkeletons(node, node, top, skeletons);
    for (int node : top) {
      if (skeletons.contains(node)) continue;
      std::vector<int> nodes{node};
      for (auto [skeleton, owner] : skeletons)
        if (owner == node) nodes.push_back(skeleton);
      ConvertNodes(nodes);
    }
    for (int node : top) ListCamera(node);
    Add("stories/" + folder_, list_);
    return {folder_, std::move(products_), std::move(elements_)};
  }

 private:
  void Add(const std::string& name, std::string content) { products_.push_back({name, std::move(content)}); }
  std::string InFolder(const std::string& name) const { return folder_ + "/" + name; }

  // ---- how it looks

  void ConvertImage(const tinygltf::Image& image, size_t number) {
    if (image.image.empty()) throw std::runtime_error("a picture is missing: it must be inside the file");
    images_.push_back(MakeName(image.name, fmt::format("picture{}", number), takenImages_));
    Add("pictures/" + InFolder(images_.back()) + (image.mimeType == "image/jpeg" ? ".jpg" : ".png"),
        {image.image.begin(), image.image.end()});
  }

  void ConvertMaterial(const tinygltf::Material& material, size_t number) {
    materials_.push_back(MakeName(material.name, fmt::format("material{}", number), takenMaterials_));
    std::map<std::string, std::string> attributes{{"Culling", material.doubleSided ? "None" : "Back"},
                                                  {"Queue", material.alphaMode == "BLEND"  ? "SeeThrough"
                                                            : material.alphaMode == "MASK" ? "CutOut"
                                                                                           : "Solid"}};
    auto& look = material.pbrMetallicRoughness;
    if (look.baseColorTexture.index >= 0) {
      auto& texture = gltf_.textures.at(size_t(look.baseColorTexture.index));
      attributes["Texture"] = InFolder(images_.at(size_t(texture.source)));
      auto sampler = texture.sampler < 0 ? tinygltf::Sampler() : gltf_.samplers.at(size_t(texture.sampler));
      if (sampler.wrapS == TINYGLTF_TEXTURE_WRAP_REPEAT) attributes["Repeats"] = "true";
      if (sampler.minFilter >= TINYGLTF_TEXTURE_FILTER_NEAREST_MIPMAP_NEAREST) attributes["HasSmaller"] = "true";
    }
    std::map<std::string, std::string> values;
    auto& color = look.baseColorFactor;
    if (std::any_of(color.begin(), color.end(), [](double part) { return part != 1; }))
      values["_Color"] = fmt::format("{:g} {:g} {:g} {:g}", ToSrgb(float(color[0])), ToSrgb(float(color[1])),
                                     ToSrgb(float(color[2])), color[3]);
    ForEachExtra(material.extras, [&](const std::string& name, const tinygltf::Value& value) {
      (name.starts_with('_') ? values : attributes)[name] = Write(value);
    });
    std::string text = "<material";
    for (auto& [name, value] : attributes) text += fmt::format(" {}=\"{}\"", name, value);
    text += ">\n";
    for (auto& [name, value] : values) text += fmt::format("  <value of=\"{}\" is=\"{}\"/>\n", name, value);
    Add("materials/" + InFolder(materials_.back()) + ".xml", text + "</material>\n");
  }

  /// Calls `call` for each extra whose name could be one of ours. Others belong to the modelling tool.
  template <class Call>
  static void ForEachExtra(const tinygltf::Value& extras, Call call) {
    if (!extras.IsObject()) return;
    for (auto& name : extras.Keys())
      if (std::isalpha(uint8_t(name[0])) || name[0] == '_')
        if (std::all_of(name.begin(), name.end(), IsNameCharacter)) call(name, extras.Get(name));
  }

  // ---- models

  /// The skeleton that moves a mesh may be a top node of its own. It still belongs to the mesh's model.
  void FindSkeletons(int node, int model, const std::vector<int>& top, std::map<int, int>& skeletons) {
    auto& source = gltf_.nodes.at(size_t(node));
    if (source.mesh >= 0 && source.skin >= 0)
      for (int other : top)
        if (other != model && Contains(other, gltf_.skins.at(size_t(source.skin)).joints.at(0)))
          skeletons[other] = model;
    for (int child : source.children) FindSkeletons(child, model, top, skeletons);
  }

  bool Contains(int ancestor, int node) const {
    auto& children = gltf_.nodes.at(size_t(ancestor)).children;
    return ancestor == node ||
           std::any_of(children.begin(), children.end(), [&](int child) { return Contains(child, node); });
  }

  void ConvertNodes(const std::vector<int>& nodes) {
    auto& name = names_[size_t(nodes[0])];
    bounds_ = solidBounds_ = {};
    surface_ = {};
    std::string inner;
    for (size_t i = 1; i < nodes.size(); ++i) inner += WriteNode(nodes[i], glm::mat4(1), "");
    auto clips = ConvertClips(nodes);
    auto text = WriteNode(nodes[0], glm::mat4(1), clips.Component + inner);
    if (!bounds_.HasSize()) return;  // nothing to see: a camera, perhaps
    Add("templates/" + InFolder(name) + ".xml", text);
    elements_.push_back(clips.Extra.empty() ? name : name + " " + clips.Extra);
    auto& [min, max] = solidBounds_.HasSize() ? solidBounds_ : bounds_;
    auto size = (max - min) * 10.f;  // the core's units
    auto middle = surface_.IsEmpty() ? (min + max) * 5.f : surface_.GetMiddle() * 10.f;
    list_ += fmt::format("model {} {:.4g} {:.4g} {:.4g} {:.4g} {:.4g} {:.4g}\n", name, middle.x, middle.y, middle.z,
                         size.x, size.y, size.z);
  }

  std::string WriteNode(int number, const glm::mat4& parentMatrix, const std::string& inner) {
    auto& node = gltf_.nodes.at(size_t(number));
    auto transform = gltf_.GetTransform(number);
    auto matrix = parentMatrix * transform.GetMatrix();
    bool isSkinned = node.mesh >= 0 && node.skin >= 0;  // then, only its bones say where it is
    auto text = fmt::format("<object name=\"{}\">\n", names_[size_t(number)]);
    if (!isSkinned)
      text += fmt::format("<Transform Position=\"{}\" Rotation=\"{}\" Scale=\"{}\"/>\n",
                          Write(Gltf::Mirror(transform.Position)), Write(Gltf::Mirror(transform.Rotation)),
                          Write(transform.Scale));
    if (node.mesh >= 0) text += WriteMeshes(node, matrix);
    ForEachExtra(node.extras, [&](const std::string& component, const tinygltf::Value& fields) {
      if (!fields.IsObject()) return;  // what a modelling tool keeps for itself
      text += "<" + component;
      ForEachExtra(fields, [&](auto& name, auto& value) { text += fmt::format(" {}=\"{}\"", name, Write(value)); });
      text += "/>\n";
    });
    text += inner;
    for (int child : node.children) text += WriteNode(child, matrix, "");
    return text + "</object>\n";
  }

  /// Puts the first mesh on the object itself, and what didn't fit into it on further objects.
  std::string WriteMeshes(const tinygltf::Node& node, const glm::mat4& matrix) {
    auto& meshes = meshes_[{node.mesh, node.skin}];
    if (meshes.empty()) {
      auto name = MakeName(gltf_.meshes.at(size_t(node.mesh)).name, fmt::format("mesh{}", node.mesh), takenMeshes_);
      for (auto& mesh : ConvertMesh(gltf_, node.mesh, node.skin)) {
        meshes.push_back({meshes.empty() ? name : fmt::format("{}_{}", name, meshes.size() + 1), mesh});
        auto content = mesh.Mesh.Write();
        MeshData::Read(content);  // what the game would refuse is refused here
        Add("meshes/" + InFolder(meshes.back().Name) + ".mesh", std::move(content));
      }
    }
    auto transform = node.skin < 0 ? matrix : GetRestTransform(node.skin);
    std::string text;
    for (auto& [name, mesh] : meshes) {
      std::string materials, bones;
      for (int material : mesh.Materials) AddWord(materials, InFolder(GetMaterial(material)));
      if (node.skin >= 0)
        for (int joint : gltf_.skins.at(size_t(node.skin)).joints) AddWord(bones, names_.at(size_t(joint)));
      auto renderer = fmt::format("<MeshRenderer Mesh=\"{}\" Materials=\"{}\"{}/>\n", InFolder(name), materials,
                                  bones.empty() ? "" : fmt::format(" Bones=\"{}\"", bones));
      text += text.empty() ? renderer : fmt::format("<object name=\"{}\">{}</object>\n", name, renderer);
      Measure(mesh.Mesh, transform);
    }
    return text;
  }

  void Measure(const MeshData& mesh, const glm::mat4& transform) {
    std::vector<glm::vec3> points;
    auto isSolid = [&](size_t corner) { return mesh.Colors.empty() || mesh.Colors[corner] >> 24 > 127; };
    for (auto& [x, y, z] : mesh.Positions) {
      points.emplace_back(transform * glm::vec4(-x, y, z, 1));
      bounds_.Add(points.back());
      if (isSolid(points.size() - 1)) solidBounds_.Add(points.back());
    }
    if (mesh.IsLines) return;
    for (size_t i = 0; i + 2 < mesh.Indexes.size(); i += 3) {
      size_t a = mesh.Indexes[i], b = mesh.Indexes[i + 1], c = mesh.Indexes[i + 2];
      if (isSolid(a) && isSolid(b) && isSolid(c)) surface_.Add(points[a], points[b], points[c]);
    }
  }

  const std::string& GetMaterial(int number) {
    if (number >= 0) return materials_.at(size_t(number));
    static const std::string plain = "plain";
    if (takenMaterials_.insert(plain).second)
      Add("materials/" + InFolder(plain) + ".xml", "<material Queue=\"Solid\" Culling=\"Back\"/>\n");
    return plain;
  }

  /// Returns where a mesh that follows bones is while they are at rest.
  glm::mat4 GetRestTransform(int skin) const {
    auto& source = gltf_.skins.at(size_t(skin));
    glm::mat4 transform(1), fromMesh(1);
    if (source.inverseBindMatrices >= 0) {
      auto matrices = gltf_.Read(source.inverseBindMatrices, 16);
      fromMesh = glm::make_mat4(matrices[0].data());
    }
    for (int node = source.joints.at(0); node >= 0; node = GetParent(node))
      transform = gltf_.GetTransform(node).GetMatrix() * transform;
    return transform * fromMesh;
  }

  int GetParent(int node) const {
    for (size_t i = 0; i < gltf_.nodes.size(); ++i)
      if (auto& children = gltf_.nodes[i].children; std::find(children.begin(), children.end(), node) != children.end())
        return int(i);
    return -1;
  }

  // ---- the core's list

  void ListCamera(int number) {
    auto& node = gltf_.nodes.at(size_t(number));
    if (node.camera < 0) return;
    auto transform = gltf_.GetTransform(number);
    auto eye = transform.Position * 10.f, target = eye + transform.Rotation * glm::vec3(0, 0, -10);
    auto name = MakeName(node.name, fmt::format("camera{}", node.camera), takenCameras_);
    list_ += fmt::format("camera {} {} {} {:.4g}\n", name, Write(eye), Write(target),
                         glm::degrees(gltf_.cameras.at(size_t(node.camera)).perspective.yfov));
  }

  // ---- movement

  struct Clips {
    std::string Component, Extra;
  };
  /// Animations belong to the whole file; each model gets a clip with what moves in it.
  Clips ConvertClips(const std::vector<int>& nodes) {
    Clips clips;
    std::string names;
    for (auto& animation : gltf_.animations) {
      std::string tracks;
      float length = 0;
      for (auto& channel : animation.channels) {
        auto& sampler = animation.samplers.at(size_t(channel.sampler));
        auto times = gltf_.Read(sampler.input).Numbers;
        if (times.empty()) continue;
        length = std::max(length, times.back());
        if (std::any_of(nodes.begin(), nodes.end(), [&](int top) { return Contains(top, channel.target_node); }))
          tracks += WriteTrack(channel, sampler, channel.target_node == nodes[0]);
      }
      if (tracks.empty()) continue;
      bool isOnce = animation.extras.Has("once") && animation.extras.Get("once").Get<bool>();
      auto name = MakeName(names_[size_t(nodes[0])] + "-" + animation.name, "", takenClips_);
      Add("clips/" + InFolder(name) + ".xml",
          fmt::format("<clip length=\"{:g}\" loop=\"{}\">\n{}</clip>\n", length, !isOnce, tracks));
      if (isOnce) clips.Extra = name;
      else AddWord(names, InFolder(name));
    }
    if (!names.empty() || !clips.Extra.empty()) clips.Component = fmt::format("<ClipAnimation Clips=\"{}\"/>\n", names);
    return clips;
  }

  std::string WriteTrack(const tinygltf::AnimationChannel& channel, const tinygltf::AnimationSampler& sampler,
                         bool isRoot) {
    static const std::map<std::string, std::string> fields{
        {"translation", "Position"}, {"rotation", "Rotation"}, {"scale", "Scale"}};
    auto field = fields.find(channel.target_path);
    if (field == fields.end()) return "";
    bool isRotation = field->second == "Rotation";
    auto times = gltf_.Read(sampler.input), values = gltf_.Read(sampler.output, isRotation ? 4 : 3);
    if (sampler.interpolation == "CUBICSPLINE")
      throw std::runtime_error("its clips have curves: export them with a key for each frame");
    std::string keys;
    for (size_t i = 0; i < times.GetCount(); ++i) {
      auto row = values[i];
      keys += fmt::format("{}{:g}: ", keys.empty() ? "" : "; ", times[i][0]);
      if (isRotation) keys += Write(Gltf::Mirror(glm::quat(row[3], row[0], row[1], row[2])));
      else if (field->second == "Scale") keys += Write(glm::vec3(row[0], row[1], row[2]));
      else keys += Write(Gltf::Mirror(glm::vec3(row[0], row[1], row[2])));
    }
    return fmt::format("<track of=\"{}Transform.{}\" keys=\"{}\"{}/>\n",
                       isRoot ? "" : names_.at(size_t(channel.target_node)) + "/", field->second, keys,
                       sampler.interpolation == "STEP" ? " curve=\"Step\"" : "");
  }

  struct Named {
    std::string Name;
    ModelMesh Mesh;
  };
  struct Bounds {
    glm::vec3 Min{INFINITY}, Max{-INFINITY};
    void Add(const glm::vec3& point) { Min = glm::min(Min, point), Max = glm::max(Max, point); }
    bool HasSize() const { return Min.x <= Max.x && Min != Max; }
  };

  const std::string folder_;
  const Gltf gltf_;
  std::vector<Product> products_;
  std::vector<std::string> names_, images_, materials_, elements_;
  std::set<std::string> taken_, takenImages_, takenMaterials_, takenMeshes_, takenCameras_, takenClips_;
  std::map<std::pair<int, int>, std::vector<Named>> meshes_;  // by mesh and skin
  std::string list_;                                          // for the core
  Bounds bounds_, solidBounds_;  // of the current model, with and without its shadow, which can't be touched
  Surface surface_;              // of the current model, without its shadow
};

}  // namespace

Source ConvertModel(const std::string& file, std::string_view content) { return Converter(file, content).Convert(); }

}  // namespace Kas
