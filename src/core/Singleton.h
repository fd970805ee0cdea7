#pragma once

#include <atomic>
#include <memory>

#include "engine/scene/Component.h"

namespace Kas {

/// The base of a manager that exists once, as a component that a template brings. A second copy destroys its object.
/// A manager that overrides a hook calls the base's.
template <class T>
class MonoSingleton : public Component {
 public:
  static inline Ref<T> Instance;  // none before its template was loaded; only the hooks below set it

  static bool HasInstance() { return Instance && !Instance->GetObject().IsDestroyed(); }
  /// For threads other than the main one. Stays true until the end of the frame in which the manager goes.
  static bool IsThere() { return isThere; }

 protected:
  virtual void OnCreate() {
    if (HasInstance() && &*Instance != this) return GetObject().Destroy();
    Instance = static_cast<T&>(*this);
    isThere = true;
    GetObject().SetLasting();
  }
  virtual void OnRemove() {
    if (Instance != Ref<T>(static_cast<T&>(*this))) return;
    Instance = None;
    isThere = false;
  }

 private:
  void Created() final { OnCreate(); }
  void Destroyed() final { OnRemove(); }
  static inline std::atomic<bool> isThere = false;
};

/// The base of a plain object that is made when it is first asked for, and lasts as long as the program.
template <class T>
class Singleton {
 public:
  static T& Instance() {
    if (instance) return *instance;
    instance = std::make_unique<T>();
    static_cast<Singleton&>(*instance).Initialize();
    return *instance;
  }
  static bool HasInstance() { return bool(instance); }
  virtual ~Singleton() = default;

 protected:
  virtual void Initialize() {}

 private:
  static inline std::unique_ptr<T> instance;
};

}  // namespace Kas
