#include "content/Resource.h"

#include "content/ResourceCache.h"
#include "engine/Log.h"

namespace Kas {

REGISTER(ResourceRefcountBehaviour);

std::string ToLower(std::string_view name) {
  std::string lower(name);
  for (char& letter : lower)
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  return lower;
}

void Resource::IncRef() {
  RefCount++;
  if (ResourceCache::RefCountLogEnabled) Log::Info("Increment RefCount {} to {}", Name, RefCount);
}

void Resource::DecRef() {
  RefCount--;
  if (ResourceCache::RefCountLogEnabled) Log::Info("Decrement RefCount {} to {}", Name, RefCount);
}

}  // namespace Kas
