#pragma once

namespace Kas {

/// Says why an evening with somebody can't be seen yet.
void TellOfFriendship(int characterId);

}  // namespace Kas
