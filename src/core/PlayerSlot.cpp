#include "core/PlayerSlot.h"

#include "core/PlayerFile.h"
#include "core/PrefsFormatter.h"
#include "engine/platform/Platform.h"

namespace Kas {

REGISTER(PlayerSlot);

static std::filesystem::path GetFile() { return Platform::Now().GetDataFolder() / "PlayerPrefs.txt"; }

void PlayerSlot::Start() {
  PrefsFormatter::Deserialize(ReadPlayerFile(GetFile()));
  PrefsFormatter::InitializedOk();
}

void PlayerSlot::Flush() {
  if (PrefsFormatter::IsChanged()) WritePlayerFile(GetFile(), PrefsFormatter::Serialize());
}

void PlayerSlot::DeleteFile() { std::filesystem::remove(GetFile()); }

}  // namespace Kas
