#pragma once

#include "engine/scene/Template.h"
#include "ui/Browser.h"

namespace Kas {

/// A developer's display over all pages, made when it is first wanted.
class Overlay {
 public:
  explicit Overlay(const char* name) : name_(name) {}
  void Toggle() {
    if (object_) object_->SetActive(!object_->IsActive());
    else object_ = Templates::Get(name_).Copy(*Browser::Instance->PageTop);
  }

 private:
  const char* name_;
  Ref<Object> object_;
};

}  // namespace Kas
