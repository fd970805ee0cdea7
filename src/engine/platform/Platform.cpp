#include "engine/platform/Platform.h"

#include <SDL.h>
#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <random>
#include <stdexcept>

namespace Kas {

std::unique_ptr<Platform> Platform::current = std::make_unique<Platform>();

std::unique_ptr<Platform> Platform::Replace(std::unique_ptr<Platform> platform) {
  current.swap(platform);
  return platform;
}

static std::string GetVariable(const char* name) {
  auto* value = std::getenv(name);
  return value ? value : "";
}

/// Reads the environment variables that set the system's language, the most important one first. "ja_JP.UTF-8" becomes
/// "ja-JP".
std::string Platform::GetLanguage() const {
  for (auto* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    auto value = GetVariable(name);
    if (value.empty()) continue;
    value.resize(std::min(value.find_first_of(".@"), value.size()));
    if (value == "C" || value == "POSIX") return "en";
    std::replace(value.begin(), value.end(), '_', '-');
    return value;
  }
  return "en";
}

std::filesystem::path Platform::GetDataFolder() const {
  std::filesystem::path base = GetVariable("XDG_DATA_HOME");
  if (!base.is_absolute()) {  // a relative one has to be ignored
    base = "/" / std::filesystem::path(GetVariable("HOME")) / ".local/share";
  }
  auto folder = base / "kasplayer";
  std::error_code error;  // writing there will report the failure
  std::filesystem::create_directories(folder, error);
  return folder;
}

std::string Platform::GetUniqueId() const {
  auto file = GetDataFolder() / "device-id";
  std::string id;
  if (std::getline(std::ifstream(file), id) && id.size() == 32) return id;
  std::random_device random;
  id = fmt::format("{:08X}{:08X}{:08X}{:08X}", random(), random(), random(), random());
  if (std::ofstream stream(file); !(stream << id << std::endl))
    throw std::runtime_error(fmt::format("'{}' can't be written: {}", file.string(), std::strerror(errno)));
  return id;
}

std::string Platform::GetDescription() const {
  utsname system{};
  uname(&system);
  return fmt::format("{}/Desktop/{} {}", system.nodename, system.sysname, system.machine);
}

bool Platform::IsOnline() const {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return false;
  bool isOnline = false;
  for (auto* address = first; address; address = address->ifa_next) {
    bool isInternet =
        address->ifa_addr && (address->ifa_addr->sa_family == AF_INET || address->ifa_addr->sa_family == AF_INET6);
    isOnline |= isInternet && (address->ifa_flags & IFF_RUNNING) && !(address->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(first);
  return isOnline;
}

void Platform::LetScreenSleep(bool maySleep) { maySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver(); }

}  // namespace Kas
