#include "render/GmoInfo.h"

#include <fmt/format.h>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/Text.h"

namespace Kas {

REGISTER(AnimationClipHolder);
REGISTER(GmoInfo);

/// Whether a part is shown within its model. The model's own parents don't count.
static bool IsShownIn(const Object& model, const Object& part) {
  for (auto* object = &part; object != &model; object = &*object->GetParent())
    if (!object->IsActive()) return false;
  return model.IsActive();
}

void GmoInfo::Fill(const Object& model, const Asset<Clip>& extraClip) {
  auto& copy = model.Copy(GetObject());
  copy.Name = Model = model.Name;
  AllModels = parts_ = copy.GetAllInChildren<MeshRenderer>();
  std::erase_if(AllModels, [&](auto& part) { return !IsShownIn(copy, part->GetObject()); });
  if (auto animation = copy.GetInChildren<ClipAnimation>()) {
    auto mainClip = animation->Clips.empty() ? Asset<Clip>() : animation->Clips[0];
    animation->PlaysOnEnable = mainClip && mainClip->Loops;
    if (extraClip) animation->GetObject().Add<AnimationClipHolder>().Clips = {mainClip, extraClip};
  }
  Localize();
}

/// Returns the number in a background's name, such as 86 for "bg_086p00a0", and 0 for all other names.
static int GetBackgroundNumber(std::string_view name) {
  if (!name.starts_with("bg_") || name.size() < 6) return 0;
  return std::max(ToNumber<int>(name.substr(3, 3)).value_or(0), 0);
}

/// Backgrounds with writing on them have translated textures, in a bundle for each language.
void GmoInfo::Localize() {
  int number = GetBackgroundNumber(Model);
  if (GameSetting::Lang == Master::LangType::Ja || number == 0) return;
  auto path = fmt::format("{}/data/{}/bgtexture/bg_{:03}", AppUtil::GetTitleDir(),
                          AppUtil::LangToDir(GameSetting::Lang), number);
  auto bundle = ResourceCache::GetBundle(path);
  if (!bundle->IsLoaded) return Log::Warning("{} not yet loaded", path);
  for (auto& renderer : parts_)
    for (size_t i = 0; i < renderer->Materials.size(); ++i) {
      auto* texture = renderer->Materials[i]->Find<Texture>("_MainTex");
      if (!texture || !*texture) continue;
      auto& name = texture->GetName();
      if (auto translated = bundle->LoadAsset<Texture>(name.substr(name.rfind('/') + 1)))
        renderer->GetOwnMaterial(i).SetTexture(*translated);
    }
}

void GmoInfo::SetLook(const Look& look, const Asset<Shader>& keptShader) {
  if (look_ == look) return;
  look_ = look;
  for (auto& renderer : parts_) {
    if (!renderer) continue;
    renderer->Layer = look.Layer;
    if (look.Order) renderer->SortingOrder = *look.Order;
    for (size_t i = 0; i < renderer->Materials.size(); ++i) {
      auto& material = renderer->GetOwnMaterial(i);
      if (look.Background && renderer->Materials.size() == 1) material.Shader = look.Background;
      if (material.Shader != keptShader) material.SetColor(look.Col);
      material.Set("_Shadow", float(look.HasShadow));
      if (look.OffColor.A != 0) material.Set("_OffColor", look.OffColor);
    }
  }
}

}  // namespace Kas
