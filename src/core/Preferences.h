#pragma once

#include <string>

namespace Kas {

/// The player's choices that outlast the program, by name: strings and integers. Each change is stored at once.
struct Preferences {
  static std::string GetText(const std::string& key, const std::string& fallback = "");
  static int GetInt(const std::string& key, int fallback = 0);
  static bool Has(const std::string& key);
  static void SetText(const std::string& key, const std::string& value);
  static void SetInt(const std::string& key, int value);
  static void Delete(const std::string& key);
};

}  // namespace Kas
