#include <fmt/format.h>

#include <cmath>

#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Scene.h"

/// Components that only templates use. Clips drive their fields, which are copied to materials in each frame.
namespace Kas {

/// A value over time, written "0: 0; 2.5: 1". After the last point it starts over.
struct ValueCurve {
  std::vector<Vector2> Points;

  float Get(double time) const {
    if (Points.empty()) return 0;
    float length = Points.back().X, loopTime = length > 0 ? float(std::fmod(time, length)) : 0;
    auto next = std::find_if(Points.begin(), Points.end(), [&](Vector2 point) { return point.X > loopTime; });
    if (next == Points.begin() || next == Points.end()) return Points[0].Y;
    return std::lerp(next[-1].Y, next->Y, (loopTime - next[-1].X) / (next->X - next[-1].X));
  }
};
const Type& TypeOf(const ValueCurve*) {
  static const Type type{"curve",
                         [](void* value, std::string_view text, const Object& from) {
                           auto& points = static_cast<ValueCurve*>(value)->Points;
                           points.clear();
                           for (auto point : SplitList(text, ';')) {
                             auto parts = SplitList(point, ':');
                             if (parts.size() != 2)
                               throw std::invalid_argument(fmt::format("'{}' isn't like '0.5: 1'", point));
                             auto& newPoint = points.emplace_back();
                             TypeOf(&newPoint.X).Read(&newPoint.X, parts[0], from);
                             TypeOf(&newPoint.Y).Read(&newPoint.Y, parts[1], from);
                           }
                         },
                         CopyValue<ValueCurve>};
  return type;
}

namespace {

/// Copies of renderers' materials, so that changes reach no other renderer.
class OwnMaterials {
 public:
  void Add(const Object& object, size_t count = 1) {
    auto renderer = object.Get<MeshRenderer>();
    if (!renderer || renderer->Materials.size() < count)
      throw std::runtime_error(
          fmt::format("'{}' needs a MeshRenderer with {} or more materials", object.GetPath(), count));
    for (size_t i = 0; i < count; ++i) {
      renderer->GetOwnMaterial(i);
      all_.push_back(renderer->Materials[i]);
    }
  }
  void Add(const std::vector<Ref<Object>>& objects) {
    for (auto& object : objects) Add(*object);
  }
  /// Sets one value per material. With more materials than values, the values repeat.
  void Set(const std::string& property, std::initializer_list<float> values) const {
    for (size_t i = 0; i < all_.size(); ++i) all_[i]->Set(property, values.begin()[i % values.size()]);
  }

 private:
  std::vector<std::shared_ptr<Material>> all_;
};

class AnimationProperty : public Component {
 protected:
  void SetUv(std::initializer_list<float> u, std::initializer_list<float> v) const {
    materials_.Set("_U", u);
    materials_.Set("_V", v);
  }

  OwnMaterials materials_;
};

class PropertyOfList : public AnimationProperty {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects);

  void Start() override { materials_.Add(GameObjects); }
};

class PropertyOfFive : public AnimationProperty {
 public:
  FIELD(Ref<Object>, SceneObject1);
  FIELD(Ref<Object>, SceneObject2);
  FIELD(Ref<Object>, SceneObject3);
  FIELD(Ref<Object>, SceneObject4);
  FIELD(Ref<Object>, SceneObject5);

  void Start() override { materials_.Add({SceneObject1, SceneObject2, SceneObject3, SceneObject4, SceneObject5}); }
};

/// Drives the first materials of one object.
template <size_t Count>
class PropertyOfMaterials : public AnimationProperty {
 public:
  FIELD(Ref<Object>, TargetObject);

  void Start() override { materials_.Add(*TargetObject, Count); }
};

}  // namespace

// ---- One value for several objects

class AnimationPropertyAlpha : public PropertyOfList {
 public:
  FIELD(float, Alpha, 1);

  void LateUpdate() override { materials_.Set("_Alpha", {Alpha}); }
};

class AnimationPropertyAlpha2 : public PropertyOfList {
 public:
  FIELD(float, Alpha2, 0);

  void LateUpdate() override { materials_.Set("_Alpha2", {Alpha2}); }
};

class AnimationPropertyIndex : public PropertyOfList {
 public:
  FIELD(float, Index, 0);

  void LateUpdate() override { materials_.Set("_Index", {Index}); }
};

class AnimationPropertyIndexUzu : public AnimationPropertyIndex {};

class AnimationPropertyBg160p10a10t1 : public AnimationProperty {
 public:
  FIELD(std::vector<Ref<Object>>, SceneObjects);
  FIELD(float, Smoke, 0);

  void Start() override { materials_.Add(SceneObjects); }
  void LateUpdate() override { materials_.Set("_Index", {Smoke}); }
};

class AnimationPropertyIndex2Group : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects1);
  FIELD(std::vector<Ref<Object>>, GameObjects2);
  FIELD(float, Index1, 0);
  FIELD(float, Index2, 0);

  void Start() override {
    materials1_.Add(GameObjects1);
    materials2_.Add(GameObjects2);
  }
  void LateUpdate() override {
    materials1_.Set("_Index", {Index1});
    materials2_.Set("_Index", {Index2});
  }

 private:
  OwnMaterials materials1_, materials2_;
};

class AnimationPropertyBg086p00a0 : public PropertyOfFive {
 public:
  FIELD(float, Index, 0);

  void LateUpdate() override { materials_.Set("_Index", {Index}); }
};

class AnimationPropertyBg096p08a0 : public AnimationProperty {
 public:
  FIELD(Ref<Object>, SceneObject1);
  FIELD(Ref<Object>, SceneObject2);
  FIELD(Ref<Object>, SceneObject3);
  FIELD(Ref<Object>, SceneObject4);
  FIELD(float, Lamp1, 0);
  FIELD(float, Lamp2, 0);
  FIELD(float, Lamp3, 0);
  FIELD(float, Lamp4, 0);

  void Start() override { materials_.Add({SceneObject1, SceneObject2, SceneObject3, SceneObject4}); }
  void LateUpdate() override { materials_.Set("_Index", {Lamp1, Lamp2, Lamp3, Lamp4}); }
};

class AnimationPropertyBg221p01a0 : public PropertyOfFive {
 public:
  FIELD(float, U, 0);
  FIELD(float, V, 0);

  void LateUpdate() override { SetUv({U}, {V}); }
};

// ---- Moving textures of one object's materials

class AnimationPropertyU1Material : public PropertyOfMaterials<1> {
 public:
  FIELD(float, U101, 0);

  void LateUpdate() override { materials_.Set("_U", {U101}); }
};

class AnimationPropertyV1Material : public PropertyOfMaterials<1> {
 public:
  FIELD(float, V101, 0);

  void LateUpdate() override { materials_.Set("_V", {V101}); }
};

class AnimationPropertyUv1Material : public PropertyOfMaterials<1> {
 public:
  FIELD(float, U101, 0);
  FIELD(float, V101, 0);

  void LateUpdate() override { SetUv({U101}, {V101}); }
};

class AnimationPropertyUv2Material : public PropertyOfMaterials<2> {
 public:
  FIELD(float, U201, 0);
  FIELD(float, V201, 0);
  FIELD(float, U202, 0);
  FIELD(float, V202, 0);

  void LateUpdate() override { SetUv({U201, U202}, {V201, V202}); }
};

class AnimationPropertyUv3Material : public PropertyOfMaterials<3> {
 public:
  FIELD(float, U301, 0);
  FIELD(float, V301, 0);
  FIELD(float, U302, 0);
  FIELD(float, V302, 0);
  FIELD(float, U303, 0);
  FIELD(float, V303, 0);

  void LateUpdate() override { SetUv({U301, U302, U303}, {V301, V302, V303}); }
};

class AnimationPropertyUv6Material : public PropertyOfMaterials<6> {
 public:
  FIELD(float, U601, 0);
  FIELD(float, V601, 0);
  FIELD(float, U602, 0);
  FIELD(float, V602, 0);
  FIELD(float, U603, 0);
  FIELD(float, V603, 0);
  FIELD(float, U604, 0);
  FIELD(float, V604, 0);
  FIELD(float, U605, 0);
  FIELD(float, V605, 0);
  FIELD(float, U606, 0);
  FIELD(float, V606, 0);

  void LateUpdate() override { SetUv({U601, U602, U603, U604, U605, U606}, {V601, V602, V603, V604, V605, V606}); }
};

class AnimationPropertyUv8Material : public PropertyOfMaterials<8> {
 public:
  FIELD(float, U801, 0);
  FIELD(float, V801, 0);
  FIELD(float, U802, 0);
  FIELD(float, V802, 0);
  FIELD(float, U803, 0);
  FIELD(float, V803, 0);
  FIELD(float, U804, 0);
  FIELD(float, V804, 0);
  FIELD(float, U805, 0);
  FIELD(float, V805, 0);
  FIELD(float, U806, 0);
  FIELD(float, V806, 0);
  FIELD(float, U807, 0);
  FIELD(float, V807, 0);
  FIELD(float, U808, 0);
  FIELD(float, V808, 0);

  void LateUpdate() override {
    SetUv({U801, U802, U803, U804, U805, U806, U807, U808}, {V801, V802, V803, V804, V805, V806, V807, V808});
  }
};

class AnimationPropertyUv4PairMaterial : public AnimationProperty {
 public:
  FIELD(Ref<Object>, TargetObject1);
  FIELD(Ref<Object>, TargetObject2);
  FIELD(float, U401, 0);
  FIELD(float, V401, 0);
  FIELD(float, U402, 0);
  FIELD(float, V402, 0);
  FIELD(float, U403, 0);
  FIELD(float, V403, 0);
  FIELD(float, U404, 0);
  FIELD(float, V404, 0);

  void Start() override {
    materials_.Add(*TargetObject1, 4);
    materials_.Add(*TargetObject2, 4);
  }
  void LateUpdate() override { SetUv({U401, U402, U403, U404}, {V401, V402, V403, V404}); }
};

class AnimationPropertyU1MaterialCurve : public PropertyOfMaterials<1> {
 public:
  FIELD(ValueCurve, Vcurve);

  void LateUpdate() override { materials_.Set("_U", {Vcurve.Get(Time::Game)}); }
};

class AnimationPropertyV1MaterialCurve : public PropertyOfMaterials<1> {
 public:
  FIELD(ValueCurve, Vcurve);

  void LateUpdate() override { materials_.Set("_V", {Vcurve.Get(Time::Game)}); }
};

class AnimationPropertyUvAutoScroll : public AnimationProperty {
 public:
  FIELD(std::vector<Ref<Object>>, SceneObjects);
  FIELD(float, ScrollSpeedU, 0);
  FIELD(float, ScrollSpeedV, 0);

  void Start() override { materials_.Add(SceneObjects); }
  void LateUpdate() override { SetUv({float(Time::Game * ScrollSpeedU)}, {float(Time::Game * ScrollSpeedV)}); }
};

// ---- Colours that are added

/// Adds its colour to all materials below its object whose shaders support it.
class AnimationPropertyPomeliZakoColor : public Component {
 public:
  FIELD(Color, AdditiveColor, 0, 0, 0, 0);

  void Start() override {
    for (auto& child : GetObject().GetChildren())
      for (auto& renderer : child->GetAllInChildren<MeshRenderer>())
        for (size_t i = 0; i < renderer->Materials.size(); ++i)
          if (renderer->Materials[i]->HasProperty("_AdditiveColor")) {
            renderer->GetOwnMaterial(i);
            materials_.push_back(renderer->Materials[i]);
          }
  }
  void LateUpdate() override {
    for (auto& material : materials_) material->Set("_AdditiveColor", AdditiveColor);
  }

 private:
  std::vector<std::shared_ptr<Material>> materials_;
};

/// Adds its colour to all materials of the world whose shaders support it.
class AnimationPropertyPomeliDefaultColor : public Component {
 public:
  FIELD(bool, Active, false);
  FIELD(Color, AdditiveColor, 0, 0, 0, 0);

  void LateUpdate() override {
    Material::SetGlobal("_BossAdditiveColorVal", float(Active));
    Material::SetGlobal("_BossAdditiveColor",
                        Vector4{AdditiveColor.R, AdditiveColor.G, AdditiveColor.B, AdditiveColor.A});
  }
};

REGISTER(AnimationPropertyAlpha);
REGISTER(AnimationPropertyAlpha2);
REGISTER(AnimationPropertyIndex);
REGISTER(AnimationPropertyIndexUzu);
REGISTER(AnimationPropertyBg160p10a10t1);
REGISTER(AnimationPropertyIndex2Group);
REGISTER(AnimationPropertyBg086p00a0);
REGISTER(AnimationPropertyBg096p08a0);
REGISTER(AnimationPropertyBg221p01a0);
REGISTER(AnimationPropertyU1Material);
REGISTER(AnimationPropertyV1Material);
REGISTER(AnimationPropertyUv1Material);
REGISTER(AnimationPropertyUv2Material);
REGISTER(AnimationPropertyUv3Material);
REGISTER(AnimationPropertyUv6Material);
REGISTER(AnimationPropertyUv8Material);
REGISTER(AnimationPropertyUv4PairMaterial);
REGISTER(AnimationPropertyU1MaterialCurve);
REGISTER(AnimationPropertyV1MaterialCurve);
REGISTER(AnimationPropertyUvAutoScroll);
REGISTER(AnimationPropertyPomeliZakoColor);
REGISTER(AnimationPropertyPomeliDefaultColor);

}  // namespace Kas
