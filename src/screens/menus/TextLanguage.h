#pragma once

#include <array>

#include "protocol/master/Master.h"

/// The language of all texts. A change takes effect with the next start.
namespace Kas::TextLanguage {

/// All languages, in the order in which both titles' dialogs list them.
inline constexpr std::array All{Master::LangType::En, Master::LangType::Ja, Master::LangType::ZhTw};

/// Returns the index in All of the stored language, or of the current one if the player has never chosen.
size_t Get();
/// Stores the language at this index in All. Also stores the current language of the voices, which would change with
/// the texts if the player has never chosen it.
void Store(size_t index);
/// Opens a notice that the new language needs a restart. Its button quits the program.
void ShowRestartNotice();

}  // namespace Kas::TextLanguage
