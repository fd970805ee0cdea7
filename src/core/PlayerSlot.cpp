#include "core/PlayerSlot.h"

#include <fstream>
#include <iterator>

#include "core/PrefsFormatter.h"
#include "engine/assets/Files.h"
#include "engine/platform/Platform.h"

namespace Kas {

REGISTER(PlayerSlot);

static std::filesystem::path GetFile() { return Platform::Now().GetDataFolder() / "PlayerPrefs.txt"; }

void PlayerSlot::Start() {
  std::ifstream file(GetFile(), std::ios::binary);
  PrefsFormatter::Deserialize(std::string(std::istreambuf_iterator<char>(file), {}));
  PrefsFormatter::InitializedOk();
}

void PlayerSlot::Flush() {
  if (PrefsFormatter::IsChanged()) ReplaceFile(GetFile(), PrefsFormatter::Serialize());
}

void PlayerSlot::DeleteFile() { std::filesystem::remove(GetFile()); }

}  // namespace Kas
