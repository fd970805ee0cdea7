#pragma once

#include <array>

#include "protocol/master/Master.h"

/// The language of all texts, which counts from the next start on.
namespace Kas::TextLanguage {

/// As both titles' windows list them.
inline constexpr std::array All{Master::LangType::En, Master::LangType::Ja, Master::LangType::ZhTw};

/// The place of the stored one. Before the player has ever chosen, the one that the program found for itself counts.
size_t Get();
/// The voices stay as they are, even if they were never chosen and followed the texts so far.
void Store(size_t place);
/// That what was chosen waits for the next start.
void TellChange();

}  // namespace Kas::TextLanguage
