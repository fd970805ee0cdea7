#include "engine/graphics/MeshRenderer.h"
#include "tests/SceneTest.h"

namespace Kas {

class AnimationPropertyTest : public SceneTest {
 protected:
  Object& model_ = Scene::GetRoot().AddChild("Model");

  Object& AddPart(const std::string& name, size_t materials = 1) {
    auto& part = model_.AddChild(name);
    auto& renderer = part.Add<MeshRenderer>();
    for (size_t i = 0; i < materials; ++i)
      renderer.Materials.push_back(std::make_shared<Material>("shared", Asset<Shader>::Get("Unlit")));
    return part;
  }

  /// Adds a component as a template would, with fields by name: `Alpha=0.5`.
  Component& AddComponent(std::string_view name, std::initializer_list<std::string_view> fields) {
    auto& component = model_.Add(*ClassEntry::Find(name));
    for (auto field : fields) Write(component, field);
    return component;
  }
  void Write(Component& component, std::string_view text) {
    auto equals = text.find('=');
    auto& field = component.GetClass().FindField(text.substr(0, equals));
    field.Type->Read(field.GetPointer(component), text.substr(equals + 1), model_);
  }

  float Get(const Object& part, size_t material, const std::string& property) {
    auto* value = part.Get<MeshRenderer>()->Materials[material]->Find<float>(property);
    return value ? *value : -1;
  }
};

TEST_F(AnimationPropertyTest, FieldsReachTheMaterialsOfTheirTargets) {
  auto &lamp = AddPart("Lamp"), &smoke = AddPart("Smoke"), &water = AddPart("Water", 2), &sky = AddPart("Sky");
  auto shared = lamp.Get<MeshRenderer>()->Materials[0];
  auto& alpha = AddComponent("AnimationPropertyAlpha", {"GameObjects=Lamp,Smoke", "Alpha=0.5"});
  AddComponent("AnimationPropertyIndex2Group", {"GameObjects1=Lamp", "GameObjects2=Smoke", "Index1=3", "Index2=4"});
  AddComponent("AnimationPropertyUv2Material", {"TargetObject=Water", "U201=1", "V201=2", "U202=3", "V202=4"});
  AddComponent("AnimationPropertyV1MaterialCurve", {"TargetObject=Sky", "Vcurve=0: 0; 4: 1"});
  Scene::Step(4 - std::fmod(Time::Game, 4) + 1);
  EXPECT_EQ(Get(lamp, 0, "_Alpha"), 0.5f);
  EXPECT_EQ(Get(smoke, 0, "_Alpha"), 0.5f);
  EXPECT_EQ(Get(lamp, 0, "_Index"), 3);
  EXPECT_EQ(Get(smoke, 0, "_Index"), 4);
  EXPECT_EQ(Get(water, 0, "_V"), 2);
  EXPECT_EQ(Get(water, 1, "_U"), 3);
  EXPECT_NEAR(Get(sky, 0, "_V"), 0.25f, 0.001f);
  EXPECT_FALSE(shared->Find<float>("_Alpha")) << "other copies of the model keep their values";
  Write(alpha, "Alpha=1");
  Scene::Step();
  EXPECT_EQ(Get(smoke, 0, "_Alpha"), 1);
}

TEST_F(AnimationPropertyTest, ObjectsAppearWhenTheirTimeHasCome) {
  auto &once = AddPart("Once"), &late = AddPart("Late"), &watching = AddPart("Watching");
  auto& enableOne = AddComponent("AnimationPropertyEnableOne", {"GameObjects=Once"});
  AddComponent("AnimationPropertyEnableTime", {"GameObjects=Late", "ActivateTime=1"});
  AddComponent("AnimationPropertyEnableFlag", {"GameObjects=Watching", "SurveillanceName=Far/Switch"});
  Scene::Step(0.5);
  EXPECT_FALSE(once.IsActive() || late.IsActive() || watching.IsActive());
  Write(enableOne, "ActiveFlag=true");
  auto& far = Scene::GetRoot().AddChild("Far").AddChild("Switch");
  auto& flag = far.Add(*ClassEntry::Find("AnimationPropertySetFlag"));
  Write(flag, "Flag=true");
  Scene::Step(0.5);
  Write(enableOne, "ActiveFlag=false");
  Write(flag, "Flag=false");
  Scene::Step(0.5);
  EXPECT_TRUE(once.IsActive() && late.IsActive() && watching.IsActive());
}

}  // namespace Kas
