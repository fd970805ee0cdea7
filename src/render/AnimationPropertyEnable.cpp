#include "core/Random.h"
#include "engine/scene/Scene.h"

/// Components that only templates use: they show objects when a clip, the time or another component says so.
namespace Kas {

namespace {

void Show(const std::vector<Ref<Object>>& objects, bool isShown) {
  for (auto& object : objects)
    if (object) object->SetActive(isShown);
}

}  // namespace

class AnimationPropertyEnable : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects);
  FIELD(bool, ActiveFlag, false);

  void LateUpdate() override { Show(GameObjects, ActiveFlag); }
};

/// Shows its objects for good once its flag has been set.
class AnimationPropertyEnableOne : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects);
  FIELD(bool, ActiveFlag, false);

  void LateUpdate() override { Show(GameObjects, enableFlag_ |= ActiveFlag); }

 private:
  bool enableFlag_ = false;
};

class AnimationPropertyEnableTime : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects);
  FIELD(float, ActivateTime, 0);  // seconds after its first frame

  void LateUpdate() override { Show(GameObjects, (timeCounter_ += Time::Step) >= ActivateTime); }

 private:
  double timeCounter_ = 0;
};

/// Remembers that a clip has set its flag.
class AnimationPropertySetFlag : public Component {
 public:
  FIELD(bool, Flag, false);

  void LateUpdate() override { internalFlag_ |= Flag; }
  bool IsOn() const { return internalFlag_; }

 private:
  bool internalFlag_ = false;
};

/// Shows its objects for good once the AnimationPropertySetFlag of an object elsewhere in the scene has been set.
class AnimationPropertyEnableFlag : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, GameObjects);
  FIELD(std::string, SurveillanceName);

  void LateUpdate() override {
    if (!enableFlag_) {
      if (!targetObject_) targetObject_ = Scene::Find(SurveillanceName);
      enableFlag_ = targetObject_ && targetObject_->Get<AnimationPropertySetFlag>()->IsOn();
    }
    Show(GameObjects, enableFlag_);
  }

 private:
  Ref<Object> targetObject_;
  bool enableFlag_ = false;
};

/// A lamp that flickers after a while.
class AnimationBg260p02 : public Component {
 public:
  FIELD(Ref<Object>, TargetObject);
  FIELD(float, Timer, 5);
  FIELD(float, ThresholdMin, 0.1f);
  FIELD(float, ThresholdMax, 1);

  void Update() override {
    Timer -= float(Time::Step);
    if (Timer > 0) return;
    Timer += ThresholdMin + (ThresholdMax - ThresholdMin) * float(random_.RangeInt(0, 1001)) / 1000;
    TargetObject->SetActive(random_.RangeInt(0, 2) == 0);
  }

 private:
  RandomXS random_{Utility::NewSeed()};
};

REGISTER(AnimationPropertyEnable);
REGISTER(AnimationPropertyEnableOne);
REGISTER(AnimationPropertyEnableTime);
REGISTER(AnimationPropertySetFlag);
REGISTER(AnimationPropertyEnableFlag);
REGISTER(AnimationBg260p02);

}  // namespace Kas
