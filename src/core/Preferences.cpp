#include "core/Preferences.h"

#include "engine/Log.h"
#include "engine/assets/ValueFile.h"
#include "engine/platform/Platform.h"

namespace Kas {

/// The preferences in the data folder, read when they are first asked for.
static ValueFile& GetFile() {
  static std::unique_ptr<ValueFile> file;
  auto path = (Platform::Get().GetDataFolder() / "preferences.json").string();
  if (file && file->GetPath() == path) return *file;
  file = std::make_unique<ValueFile>(path);
  if (!file->GetProblem().empty()) Log::Error("{}", file->GetProblem());
  return *file;
}

/// If the disk refuses a change, it still counts for this run, and is written with the next one.
static void Write() try { GetFile().Write(); } catch (const std::system_error& error) {
  Log::Exception(error);
}

std::string Preferences::GetText(const std::string& key, const std::string& fallback) {
  auto* text = GetFile().FindText(key);
  return text ? *text : fallback;
}

int Preferences::GetInt(const std::string& key, int fallback) { return GetFile().GetInt(key).value_or(fallback); }
bool Preferences::Has(const std::string& key) { return GetFile().GetInt(key) || GetFile().FindText(key); }

void Preferences::SetText(const std::string& key, const std::string& value) {
  GetFile().Set(key, value);
  Write();
}

void Preferences::SetInt(const std::string& key, int value) {
  GetFile().Set(key, value);
  Write();
}

void Preferences::Delete(const std::string& key) {
  GetFile().Delete(key);
  Write();
}

}  // namespace Kas
