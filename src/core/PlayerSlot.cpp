#include "core/PlayerSlot.h"

#include "core/PlayerFile.h"
#include "core/PrefsFormatter.h"
#include "engine/platform/Platform.h"

namespace Kas {

REGISTER(PlayerSlot);

static std::filesystem::path GetPath() { return Platform::Get().GetDataFolder() / "PlayerPrefs.txt"; }

void PlayerSlot::Start() {
  PrefsFormatter::Deserialize(ReadPlayerFile(GetPath()));
  PrefsFormatter::InitializedOk();
}

void PlayerSlot::Flush() {
  if (PrefsFormatter::IsChanged()) WritePlayerFile(GetPath(), PrefsFormatter::Serialize());
}

void PlayerSlot::DeleteFile() { std::filesystem::remove(GetPath()); }

}  // namespace Kas
