#include "render/ModelManager.h"

#include <glm/gtc/quaternion.hpp>

#include "content/PkgResourceManager.h"
#include "core/GameExtension.h"
#include "core/LogOnce.h"
#include "protocol/Handlers.h"
#include "render/AnimationOneshotPlay.h"
#include "render/BillboardManager.h"
#include "render/CameraManager.h"
#include "render/StandGlitchManager.h"

namespace Kas {

REGISTER(ModelManager);

// ---- Files

Game::LoadModelResult ModelManager::LoadModel(int64_t address, int fileNo) {
  auto info = PkgResourceManager::Instance->FindByAddress(address, true);
  if (LogEnabled) Log::Info("LoadModel ModelFileNo:{}", info->ToString());
  auto* element = info->PkgObject;
  if (info->Kind == PkgResourceManager::AddressKind::File) {
    auto& elements = info->AsPack()->Objects;
    element = elements.empty() ? nullptr : &elements[0];
  }
  if (!element) {
    Log::Error("Load model failed, obj is null. no:{}, pack:{}", fileNo, info->ToString());
    return {};
  }
  auto model = element->Obj.As<Object>();
  if (!model) {
    Log::Error("Load model failed, no:{}, pack:{}", fileNo, info->ToString());
    return {};
  }
  gmoFileList_[fileNo] = {RcObject<Object>(info->Resource, model), element->AnimationClip.As<Clip>()};
  return {};
}

void ModelManager::UnloadModel(const Game::UnloadModel& request) {
  if (!gmoFileList_.erase(request.FileNo)) return Log::Warning("GmoFile not found, FileNo={}", request.FileNo);
  if (LogEnabled) Log::Info("UnloadModel ModelFileNo:{}", request.FileNo);
}

// ---- Models in the world

Ref<GmoInfo> ModelManager::FindModel(int modelNo, bool throwIfNotFound) const {
  auto found = modelList_.find(modelNo);
  if (found != modelList_.end()) return found->second;
  if (throwIfNotFound) throw std::out_of_range(fmt::format("Model not found, model no = {}", modelNo));
  return None;
}

Game::GmoLoadResult ModelManager::GmoLoad(const Game::GmoLoad& request) {
  if (LogEnabled) Log::Info("GmoLoad {} {}", request.No, request.FileNo);
  if (auto old = FindModel(request.No, false)) {
    Log::Error("Gmo already exists, modelNo={}", request.No);
    old->GetObject().Destroy();
    modelList_.erase(request.No);
  }
  auto file = gmoFileList_.find(request.FileNo);
  if (file == gmoFileList_.end()) {
    Log::Error("GmoFile not found, FileNo={}", request.FileNo);
    return {.Error = true};
  }
  auto& root = GetObject().AddChild(fmt::format("model:{}", request.No));
  root.SetActive(false);  // until the core lists it
  root.Add<Transform>();
  auto& model = root.Add<GmoInfo>();
  modelList_[request.No] = model;
  model.Fill(*file->second.Pack.GetValue(), file->second.Animation);
  return {};
}

Game::GmoUnloadResult ModelManager::GmoUnload(const Game::GmoUnload& request) {
  FindModel(request.No, true)->GetObject().Destroy();
  modelList_.erase(request.No);
  return {};
}

void ModelManager::Clear() {
  for (auto& [number, model] : modelList_)
    if (model) model->GetObject().Destroy();
  modelList_.clear();
  gmoFileList_.clear();
  if (StandGlitchManager::HasInstance()) StandGlitchManager::Instance->EndAll();
}

void ModelManager::ReplaceModelTexture(const Game::ReplaceModelTexture& request) {
  if (LogEnabled) Log::Info("ReplaceModelTexture [{}] <- [{}]", request.ModelNo, request.ModelNoSrc);
  auto target = FindModel(request.ModelNo, false), source = FindModel(request.ModelNoSrc, false);
  if (!target || !source) return;
  if (LogEnabled) Log::Info("[{}]{} <- [{}]{}", request.ModelNo, target->Model, request.ModelNoSrc, source->Model);
  auto* texture = source->AllModels.at(0)->Materials.at(0)->Find<Texture>("_MainTex");
  target->AllModels.at(0)->GetOwnMaterial().SetTexture(texture ? *texture : Texture());
}

// ---- Clips

/// Returns a model's clip by its number, or none if the model has no such clip.
static Asset<Clip> FindClip(const GmoInfo& model, int number) {
  auto holder = model.GetObject().GetInChildren<AnimationClipHolder>();
  if (number < 0) throw std::out_of_range(fmt::format("there is no clip {}", number));
  return holder && size_t(number) < holder->Clips.size() ? holder->Clips[size_t(number)] : Asset<Clip>();
}

void ModelManager::GmoAnimStartDelay(const Game::GmoAnimeStartDelay& request) {
  auto model = FindModel(request.ModelNo, false);
  if (model && FindClip(*model, request.SrcNo)) model->ClipToStart = request;
}

/// Starts the clip that the core asked for, once the model is visible.
void ModelManager::StartClip(GmoInfo& model) {
  if (!model.ClipToStart) return;
  auto& object = model.GetObject();
  auto& request = *model.ClipToStart;
  bool isVisible = object.IsActiveInScene();
  if (LogEnabled)
    Log::Info("AnimeStartDelay {}{} {} {} {}", isVisible ? "" : "wait model ", object.Name, request.ModelNo,
              request.SrcNo, request.Delay);
  if (!isVisible) return;
  auto clip = FindClip(model, request.SrcNo);
  auto animation = object.GetInChildren<ClipAnimation>();
  animation->CrossFade(clip, request.Delay);
  animation->PlaysOnEnable = clip->Loops;
  model.ClipToStart.reset();
}

Game::GmoAnimeEndGetResult ModelManager::GmoAnimeEndGet(int modelNo, int clipNo) {
  constexpr double framesPerSecond = 30;
  auto clip = FindClip(*FindModel(modelNo, true), clipNo);
  return {.Frame = clip ? int(clip->Length * framesPerSecond + 1e-6) : 0};
}

// ---- The frame's models

Layer ModelManager::GetLayerFromOffscreenType(int type) {
  switch (type) {
    case 0:
      return Layer::ColorOnly;
    case 1:
    case 2:
      return Layer::Default;
    case 3:
    case 4:
      return Layer::OffscreenOnly;
    case 101:
      return Layer::Sprite3D;
  }
  throw std::runtime_error(fmt::format("Unkonwn OffscrType {}", type));
}

static Vector3 GetCameraPosition() {
  return CameraManager::Instance->GetCamera3d().GetObject().Get<Transform>()->GetWorldPosition();
}

void ModelManager::TurnToCamera(Transform& transform) {
  auto camera = GetCameraPosition();
  transform.LookAt({camera.X, transform.GetWorldPosition().Y, camera.Z}, {0, 1, 0});
}

static void Turn(Transform& transform, const Game::DrawFrame::GmoInfo& entry) {
  using RotType = enum Game::DrawFrame::RotType;
  auto rotation = Quaternion::FromDegrees(RequireFinite(GameExtension::ToRawVector3(entry.Rot) * -1));
  if (entry.RotType == RotType::Billboard2) return transform.LookAt(GetCameraPosition(), {0, 1, 0});
  if (entry.RotType != RotType::Billboard) {
    transform.Rotation = rotation;
    return;
  }
  ModelManager::TurnToCamera(transform);
  // Its own rotation only makes it lean a little, a degree at most.
  auto toCamera = GetCameraPosition() - transform.GetWorldPosition();
  auto lean = [&](float degrees, glm::vec3 axis) {
    if (degrees == 0 || glm::length(axis) == 0) return;
    auto& [x, y, z, w] = transform.Rotation;
    auto turned = glm::rotate(glm::quat(w, x, y, z), glm::radians(degrees), glm::normalize(axis));
    transform.Rotation = {turned.x, turned.y, turned.z, turned.w};
  };
  lean(rotation.Z, {toCamera.X, 0, toCamera.Z});
  lean(-rotation.X, {toCamera.Z, 0, -toCamera.X});
}

void ModelManager::Place(const Entry& entry) {
  auto& model = *FindModel(entry.GmoNo, true);
  auto layer = GetLayerFromOffscreenType(entry.OffscrType);
  auto& transform = *model.GetObject().Get<Transform>();
  transform.Position = RequireFinite(GameExtension::ToEngineVector3(entry.Pos) * 0.1f);
  transform.Scale = RequireFinite(GameExtension::ToRawVector3(entry.Scale) * 10);
  Turn(transform, entry);
  SetLook(model, entry, layer);
  model.Updated = true;
  auto& glitch = *StandGlitchManager::Instance;
  if (layer != Layer::ColorOnly || !glitch.IsTarget(model.Model)) return;
  StartGlitch(model);
  glitch.EndTarget(model.Model);
}

void ModelManager::SetLook(GmoInfo& model, const Entry& entry, Layer layer) const {
  model.OffCol = GameExtension::ToColorVec3(entry.OffColor);
  GmoInfo::Look look;
  look.Layer = layer;
  look.Col = GameExtension::ToColor(entry.Col);
  look.HasShadow = entry.EazyShadow != 0;
  constexpr Vector3 none{0, 0, 255};
  look.OffColor = model.OffCol == none ? Color{0, 0, 0, 0} : GameExtension::ToColor(entry.OffColor);
  if (entry.OffscrType == 4 && look.OffColor.A != 0) look.Order = -std::clamp(entry.Pri, -32767, 32767);

  constexpr std::string_view dayAndNightModels[] = {"bg_140_p12a0t3", "bg_140_p13a0t3", "bg_141_p12a0t3",
                                                    "bg_141_p13a0t3"};
  if (std::find(std::begin(dayAndNightModels), std::end(dayAndNightModels), model.Model) != std::end(dayAndNightModels))
    if (int mode = GetTimeMode()) look.Background = mode == 1 ? BgModelShader : BgModelNightShader;
  model.SetLook(look, UnlitColorShader);
}

/// Lets a model that is no longer listed play backwards, if it can. Returns whether it stays for that.
static bool PlayExit(const GmoInfo& model, bool isPictureEmpty) {
  if (model.Updated || !model.GetObject().IsActiveInScene()) return false;
  auto play = model.GetObject().GetInChildren<AnimationOneshotPlay>();
  if (!play || !play->IsReverse) return false;
  if (play->IsShowFlag() && !isPictureEmpty) {
    play->ReversePlay();
    return true;
  }
  play->ResetPlay();
  return !isPictureEmpty;
}

void ModelManager::DrawModel(const Game::DrawFrame& frame) {
  for (auto& [number, model] : modelList_) model->Updated = false;
  bool isEmpty = true;
  DrawEach(frame.Gmos, [&](const Entry& entry) {
    if (!entry.Disp) return;
    isEmpty = false;
    Place(entry);
  });
  for (auto& [number, model] : modelList_) {
    if (!PlayExit(*model, isEmpty)) model->GetObject().SetActive(model->Updated);
    StartClip(*model);
  }
}

// ---- Glitches

void ModelManager::StartGlitch(const GmoInfo& model) {
  auto glitch = Asset<Shader>::Get("Kas/Glitch");
  for (auto& renderer : model.AllModels)
    for (size_t i = 0; i < renderer->Materials.size(); ++i) {
      auto& material = renderer->GetOwnMaterial(i);
      auto nameContains = [&](std::string_view name) { return material.Name.find(name) != std::string::npos; };
      bool canGlitch = (nameContains("stand_08_00") && !nameContains("stand_08_00s")) || nameContains("stand_16_00");
      if (!canGlitch || material.Shader == glitch) continue;
      shaderBackupList_.emplace_back(renderer->Materials[i], material.Shader);
      material.Shader = glitch;
    }
}

void ModelManager::ResetGlitchShader() {
  for (auto& [weakMaterial, shader] : std::exchange(shaderBackupList_, {}))
    if (auto material = weakMaterial.lock()) material->Shader = shader;
}

// ---- Touching

TouchHit ModelManager::HitCheck(Vector3 color) const {
  if (color == Vector3()) return {};
  for (auto& [number, model] : modelList_)
    if (model->OffCol == color) return {1, model->GetHitColorNo()};
  if (BillboardManager::HasInstance() && BillboardManager::Instance->HasColor(color))
    return {2, BillboardManager::GetHitColorNo(color)};
  return {};
}

// ---- Messages

static const bool onLoad = Handlers::Answer<Game::LoadModel>(
    [](auto& request) { return ModelManager::Instance->LoadModel(request.Address, request.ModelNo); },
    Game::LoadModelResult{});
static const bool onUnload =
    Handlers::On<Game::UnloadModel>([](auto& request) { ModelManager::Instance->UnloadModel(request); });
static const bool onGmoLoad = Handlers::Answer<Game::GmoLoad>(
    [](auto& request) { return ModelManager::Instance->GmoLoad(request); }, Game::GmoLoadResult{.Error = true});
static const bool onGmoUnload = Handlers::Answer<Game::GmoUnload>(
    [](auto& request) { return ModelManager::Instance->GmoUnload(request); }, Game::GmoUnloadResult{.Error = true});
static const bool onReplaceTexture = Handlers::On<Game::ReplaceModelTexture>(
    [](auto& request) { ModelManager::Instance->ReplaceModelTexture(request); });
static const bool onAnimeStart =
    Handlers::On<Game::GmoAnimeStartDelay>([](auto& request) { ModelManager::Instance->GmoAnimStartDelay(request); });
static const bool onAnimeEndGet = Handlers::Answer<Game::GmoAnimeEndGet>(
    [](auto& request) -> Game::GmoAnimeEndGetResult {
      try {
        return ModelManager::Instance->GmoAnimeEndGet(request.ModelNo, request.SrcNo);
      } catch (const std::exception&) {
        Log::Warning("cannot get anim_end_get, ModelNo = {}", request.ModelNo);
        return {};
      }
    },
    Game::GmoAnimeEndGetResult{});

}  // namespace Kas
