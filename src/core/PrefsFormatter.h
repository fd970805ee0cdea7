#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>

namespace Kas {

/// The table of "PlayerPrefs.txt" in memory, and its form as a text:
///   key : value : S ; other key : 3 : I
/// S is a text, I a whole number, B true or false, F a number. PlayerSlot reads and writes the file.
class PrefsFormatter {
 public:
  static std::string Serialize();
  /// Adds the entries of a text. One that is wrong is logged and left out.
  static void Deserialize(std::string_view text);

  static void InitializedOk();
  static void EndOk();
  static bool Initialized() { return initialized; }  // the file has been read
  static bool IsChanged() { return isChanged; }

  static bool HasKey(const std::string& key) { return values.contains(key); }
  static void SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }
  static void SetInt(const std::string& key, int32_t value) { Set(key, value); }
  static void SetFloat(const std::string& key, float value) { Set(key, value); }
  static void SetBool(const std::string& key, bool value) { Set(key, value); }

  /// A fallback is stored as well when the key is missing.
  static std::string GetString(const std::string& key, std::string fallback) { return Get(key, std::move(fallback)); }
  static int32_t GetInt(const std::string& key, int32_t fallback) { return Get(key, fallback); }
  static float GetFloat(const std::string& key, float fallback) { return Get(key, fallback); }
  static bool GetBool(const std::string& key, bool fallback) { return Get(key, fallback); }

  /// Without one, a missing key reads as nothing: an empty text, 0 or false.
  static std::string GetString(const std::string& key);
  static int32_t GetInt(const std::string& key) { return Find<int32_t>(key); }
  static float GetFloat(const std::string& key) { return Find<float>(key); }
  static bool GetBool(const std::string& key) { return Find<bool>(key); }

  static void DeleteKey(const std::string& key);
  static void DeleteAll();

 private:
  using Value = std::variant<std::string, int32_t, bool, float>;
  static std::string Show(const Value& value);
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
