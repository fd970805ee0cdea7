#pragma once

#include "engine/animation/Animator.h"

namespace Kas {

/// Keeps a bool parameter of the nearest animator above true as long as this object is active.
class ActiveFlag : public Component {
 public:
  FIELD(std::string, Parameter, "On");
  void Enabled() override { Set(true); }
  void Disabled() override { Set(false); }

 private:
  void Set(bool isActive) {
    if (auto animator = GetObject().GetInParent<Animator>()) animator->SetBool(Parameter, isActive);
  }
};

}  // namespace Kas
