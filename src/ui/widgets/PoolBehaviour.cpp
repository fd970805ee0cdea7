#include "ui/widgets/PoolBehaviour.h"

#include "engine/animation/Animator.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(PoolBehaviour);

void SceneObjectPool::Check() const {
  if (isDisposed_) throw std::logic_error("Already disposed");
}

Object& SceneObjectPool::Create(Ref<Object> parent) {
  Check();
  auto& newParent = parent ? *parent : *original_->GetParent();
  while (!unused_.empty() && !unused_.back()) unused_.pop_back();
  if (unused_.empty()) used_.push_back(original_->Copy(newParent));
  else {
    used_.push_back(unused_.back());
    unused_.pop_back();
    used_.back()->SetParent(newParent);
  }
  auto& object = *used_.back();
  object.SetActive(true);
  return object;
}

void SceneObjectPool::Release(Object& object) {
  Check();
  bool wasSelected = EventSystem::GetSelected() == Ref<Object>(object);
  EventSystem::ReleaseFocus(object);
  if (auto animator = object.Get<Animator>(); animator && wasSelected) animator->Refresh();  // else it looks selected
  std::erase(used_, Ref<Object>(object));
  unused_.push_back(object);
  object.SetParent(*original_);
}

void SceneObjectPool::ReleaseAll() {
  Check();
  for (auto& object : std::vector(used_))
    if (object) Release(*object);
  used_.clear();
}

void SceneObjectPool::DestroyAll() {
  Check();
  for (auto& object : used_)
    if (object) object->Destroy();
  used_.clear();
}

void SceneObjectPool::Dispose() {
  if (std::exchange(isDisposed_, true)) return;
  for (auto& object : unused_)
    if (object) object->Destroy();
}

SceneObjectPool& PoolBehaviour::GetPool() {
  if (!pool_) {
    pool_.emplace(GetObject());
    if (std::exchange(DisableOnCreate, false)) GetObject().SetActive(false);
  }
  return *pool_;
}

}  // namespace Kas
