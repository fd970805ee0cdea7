#include "core/KasDll.h"

#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>

#include "engine/scene/Component.h"

namespace Kas {

REGISTER(KasDll);

static void* Open(const std::string& module) {
  if (module.find('/') != std::string::npos) return dlopen(module.c_str(), RTLD_NOW | RTLD_LOCAL);
  auto file = module + ".so";
  auto localLibrary = std::filesystem::read_symlink("/proc/self/exe").replace_filename(file);
  return dlopen(std::filesystem::exists(localLibrary) ? localLibrary.c_str() : file.c_str(), RTLD_NOW | RTLD_LOCAL);
}

/// The library is never unloaded: a core that didn't end in time may still run.
std::function<CoreEntry> KasDll::Find(const std::string& module, const char* entry) {
  auto* library = Open(module);
  auto* function = library ? dlsym(library, entry) : nullptr;
  if (!function) {
    std::string reason = dlerror();
    auto file = reason.substr(0, reason.find(": cannot open shared object file: No such file or directory"));
    std::error_code ignored;
    // A name without a folder may be a missing dependency's; exists() would look for it in the current folder.
    if (file.find('/') != file.npos && std::filesystem::exists(file, ignored))
      reason = file + ": this library is for another processor";
    throw std::runtime_error(reason);
  }
  return reinterpret_cast<CoreEntry*>(function);
}

int32_t KasDll::DllTest(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t), SpriteMem* sprites,
                        FontControlInfoMem* controls) {
  return Find(Module, "DllTest")(buffer, bufferSize, send, sprites, controls);
}

}  // namespace Kas
