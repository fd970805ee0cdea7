#include "engine/graphics/Material.h"

#include <GLES3/gl3.h>

#include "engine/assets/XmlFile.h"
#include "engine/graphics/Program.h"
#include "engine/scene/Component.h"

namespace Kas {

// ---- files

template <class T>
static void ReadAttribute(const pugi::xml_node& node, const char* name, T& value) {
  if (auto attribute = node.attribute(name)) value = ReadAs<T>(attribute.value());
}

static Material::Value ReadValue(std::string_view text) {
  if (SplitList(text, ' ').size() == 4) return ReadAs<Vector4>(text);
  return ReadAs<float>(text);
}

Material Material::Load(const std::string& name) {
  XmlFile file("materials/" + name + ".xml");
  auto node = file.GetRoot();
  Material material(name, Asset<Kas::Shader>::Get(node.attribute("Shader").as_string("Model")));
  try {
    ReadAttribute(node, "Queue", material.Queue);
    ReadAttribute(node, "Culling", material.Culling);
    ReadAttribute(node, "Blend", material.Blend);
    ReadAttribute(node, "TestsDepth", material.TestsDepth);
    ReadAttribute(node, "Repeats", material.Repeats);
    ReadAttribute(node, "HasSmaller", material.HasMipmaps);
    if (auto texture = node.attribute("Texture")) material.SetTexture(*Asset<Texture>::Get(texture.value()));
    for (auto word : SplitList(node.attribute("Switches").value(), ' ')) material.SetSwitch(std::string(word), true);
    for (auto value : node.children("value"))
      material.Set(value.attribute("of").value(), ReadValue(value.attribute("is").value()));
  } catch (const std::invalid_argument& error) {
    file.Fail(node, error.what());
  }
  return material;
}

const Type& TypeOf(const std::shared_ptr<Material>*) {
  static const Type type{"material",
                         [](void* value, std::string_view text, const Object&) {
                           *static_cast<std::shared_ptr<Material>*>(value) =
                               std::const_pointer_cast<Material>(Asset<Material>::Get(text).GetShared());
                         },
                         CopyValue<std::shared_ptr<Material>>};
  return type;
}

// ---- drawing

void Material::SetSwitch(const std::string& name, bool isOn) {
  bool hasChanged = isOn ? switches_.insert(name).second : switches_.erase(name) > 0;
  if (hasChanged) variantShader_ = {};
}

bool Material::IsColorMap() {
  auto found = globals.find("_ColorMap");
  auto* value = found == globals.end() ? nullptr : std::get_if<float>(&found->second);
  return value && *value > 0;
}

void Material::SetState() const {
  bool isSolid = Queue <= DrawQueue::CutOut || IsColorMap();
  if (isSolid) glDisable(GL_BLEND);
  else SetBlend(Blend);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(isSolid);
  glDepthFunc(TestsDepth ? GL_LEQUAL : GL_ALWAYS);
  if (Culling == Culling::None) return glDisable(GL_CULL_FACE);
  glEnable(GL_CULL_FACE);
  glCullFace(Culling == Culling::Back ? GL_BACK : GL_FRONT);
}

/// The samplers replace the texture's own settings, so that materials can share a texture and read it differently.
unsigned Material::GetSampler(bool repeats, bool hasMipmaps) {
  static unsigned samplers[2][2];
  auto& sampler = samplers[repeats][hasMipmaps];
  if (sampler) return sampler;
  glGenSamplers(1, &sampler);
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  return sampler;
}

void Material::SetTexture(int location, const Texture& texture) const {
  bool hasMipmaps = HasMipmaps && texture && texture.IsSmooth();
  glActiveTexture(GLenum(GL_TEXTURE0 + textureCount));
  glBindTexture(GL_TEXTURE_2D, (texture ? texture : Texture::GetWhite()).GetGpuName(hasMipmaps));
  glBindSampler(GLuint(textureCount), Repeats || hasMipmaps ? GetSampler(Repeats, hasMipmaps) : 0);
  glUniform1i(location, textureCount++);
}

void Material::SetValue(int location, const Shader::Property& property) const {
  auto findValue = [&]<class T>(const T& fallback) {
    for (const auto* values : {&values_, &std::as_const(globals)})
      if (auto found = values->find(property.Name); found != values->end())
        if (auto* value = std::get_if<T>(&found->second)) return *value;
    return fallback;
  };
  using enum Shader::Kind;
  if (property.Kind == Number) glUniform1f(location, findValue(property.Default.X));
  else if (property.Kind == Texture) SetTexture(location, findValue(Kas::Texture()));
  else {
    auto vector = findValue(property.Default);
    glUniform4fv(location, 1, &vector.X);
  }
}

const Program& Material::Use(bool hasBones) const {
  if (variantShader_ != Shader) {
    variants_[0] = variants_[1] = nullptr;
    variantShader_ = Shader;
  }
  auto*& variant = variants_[hasBones];
  if (!variant) {
    auto switches = switches_;
    if (hasBones) switches.insert("BONES");
    if (Queue == DrawQueue::CutOut) switches.insert("CUT_OUT");
    variant = &Shader->GetVariant(std::move(switches));
  }
  variant->Program->Use();
  SetState();
  for (size_t i = 0; auto& property : Shader->GetProperties())
    if (int location = variant->Locations[i++]; location >= 0) SetValue(location, property);
  glActiveTexture(GL_TEXTURE0);
  return *variant->Program;
}

void Material::Unbind() {
  while (textureCount > 0) glBindSampler(GLuint(--textureCount), 0);
}

}  // namespace Kas
