#pragma once

#include "engine/animation/Animator.h"

namespace Kas {

/// Sets a bool of the nearest animator above as long as its object is active.
class ActiveFlag : public Component {
 public:
  FIELD(std::string, Parameter, "On");
  void Enabled() override { Set(true); }
  void Disabled() override { Set(false); }

 private:
  void Set(bool isActive) {
    if (auto animator = GetObject().GetAbove<Animator>()) animator->SetBool(Parameter, isActive);
  }
};

}  // namespace Kas
