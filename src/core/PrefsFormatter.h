#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>

namespace Kas {

/// The table of "PlayerPrefs.txt" in memory, and its form as a string:
///   key : value : S ; other key : 3 : I
/// S is a string, I an integer, B true or false, F a number. PlayerSlot reads and writes the file.
class PrefsFormatter {
 public:
  static std::string Serialize();
  /// Adds the entries of a string. Invalid ones are logged and left out.
  static void Deserialize(std::string_view text);

  /// Call this once the file has been read: no change is pending then.
  static void InitializedOk();
  /// Empties the table, as it was before the file was read.
  static void EndOk();
  static bool Initialized() { return initialized; }  // whether the file has been read
  static bool IsChanged() { return isChanged; }

  static bool HasKey(const std::string& key) { return values.contains(key); }
  static void SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }
  static void SetInt(const std::string& key, int32_t value) { Set(key, value); }
  static void SetFloat(const std::string& key, float value) { Set(key, value); }
  static void SetBool(const std::string& key, bool value) { Set(key, value); }

  /// These return the fallback for a missing key, and also store it.
  static std::string GetString(const std::string& key, std::string fallback) { return Get(key, std::move(fallback)); }
  static int32_t GetInt(const std::string& key, int32_t fallback) { return Get(key, fallback); }
  static float GetFloat(const std::string& key, float fallback) { return Get(key, fallback); }
  static bool GetBool(const std::string& key, bool fallback) { return Get(key, fallback); }

  /// Without a fallback, a missing key reads as an empty string, 0 or false.
  static std::string GetString(const std::string& key);
  static int32_t GetInt(const std::string& key) { return Find<int32_t>(key); }
  static float GetFloat(const std::string& key) { return Find<float>(key); }
  static bool GetBool(const std::string& key) { return Find<bool>(key); }

  static void DeleteKey(const std::string& key);
  static void DeleteAll();

 private:
  using Value = std::variant<std::string, int32_t, bool, float>;
  static std::string ToText(const Value& value);
  static void Set(const std::string& key, Value value);
  template <class T>
  static T Find(const std::string& key, T fallback = {}) {
    auto found = values.find(key);
    auto* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
  }
  template <class T>
  static T Get(const std::string& key, T fallback) {
    if (!HasKey(key)) Set(key, fallback);
    return Find<T>(key, fallback);
  }

  static inline std::map<std::string, Value> values;
  static inline bool isChanged = false, initialized = false;
};

}  // namespace Kas
