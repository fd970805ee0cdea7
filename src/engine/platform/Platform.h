#pragma once

#include <filesystem>
#include <memory>
#include <string>

namespace Kas {

/// Room at the screen's edges, in pixels, that a notch or rounded corners take.
struct ScreenEdges {
  int Left = 0, Top = 0, Right = 0, Bottom = 0;
};

/// Information and services of the device that the program runs on. Tests replace it with their own.
class Platform {
 public:
  virtual ~Platform() = default;
  static Platform& Get() { return *current; }
  /// Uses another platform from now on. Returns the previous one.
  static std::unique_ptr<Platform> Replace(std::unique_ptr<Platform> platform);

  /// Language and, where it is known, country: "ja", "zh-TW", "en-GB".
  virtual std::string GetLanguage() const;
  /// 32 hexadecimal digits that stay the same on this device.
  virtual std::string GetUniqueId() const;
  /// Its name, kind and model, for people to recognise: "study/Desktop/Linux x86_64".
  virtual std::string GetDescription() const;
  /// The link that opened the program, or nothing.
  virtual std::string GetLaunchLink() const { return LaunchLink; }
  virtual ScreenEdges GetUnsafeEdges() const { return {}; }
  /// Returns the folder for saves, preferences and downloads. It exists, unless the system refuses to make it.
  virtual std::filesystem::path GetDataFolder() const;
  /// Whether some network can be reached; a server may still not respond.
  virtual bool IsOnline() const;
  virtual void LetScreenSleep(bool maySleep);

  static inline std::string LaunchLink;  // from the command line

 private:
  static std::unique_ptr<Platform> current;
};

}  // namespace Kas
