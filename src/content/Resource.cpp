#include "content/Resource.h"

#include "content/ResourceCache.h"
#include "engine/Log.h"

namespace Kas {

REGISTER(ResourceRefcountBehaviour);

void Resource::IncRef() {
  RefCount++;
  if (ResourceCache::RefCountLogEnabled) Log::Info("Increment RefCount {} to {}", Name, RefCount);
}

void Resource::DecRef() {
  RefCount--;
  if (ResourceCache::RefCountLogEnabled) Log::Info("Decrement RefCount {} to {}", Name, RefCount);
}

}  // namespace Kas
