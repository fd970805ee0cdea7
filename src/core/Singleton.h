#pragma once

#include <atomic>
#include <memory>

#include "engine/scene/Component.h"

namespace Kas {

/// The base of a manager that exists only once, as a component in a template. A second instance destroys its own
/// object. Overrides of OnCreate and OnRemove must call the base's versions.
template <class T>
class MonoSingleton : public Component {
 public:
  static inline Ref<T> Instance;  // none before its template was loaded; only the hooks below set it

  static bool HasInstance() { return Instance && !Instance->GetObject().IsDestroyed(); }
  /// Like HasInstance, but any thread may call it. Stays true until the end of the frame in which the manager is
  /// destroyed.
  static bool IsAlive() { return isAlive; }

 protected:
  virtual void OnCreate() {
    if (HasInstance() && &*Instance != this) return GetObject().Destroy();
    Instance = static_cast<T&>(*this);
    isAlive = true;
    GetObject().SetPersistent();
  }
  virtual void OnRemove() {
    if (Instance != Ref<T>(static_cast<T&>(*this))) return;
    Instance = None;
    isAlive = false;
  }

 private:
  void Created() final { OnCreate(); }
  void Destroyed() final { OnRemove(); }
  static inline std::atomic<bool> isAlive = false;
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
