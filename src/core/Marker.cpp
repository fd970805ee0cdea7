#include "core/Marker.h"

#include "core/Logger.h"

namespace Kas {

TextMarker TextMarker::Format(std::vector<FormatValue> values) const {
  auto marker = *this;
  marker.Params.insert(marker.Params.end(), values.begin(), values.end());
  return marker;
}

std::string TextMarker::Text() const {
  auto text = Resolve(OriginalText, Variant);
  if (Params.empty()) return text;
  try {
    return FormatText(text, Params);
  } catch (const FormatError& error) {
    Game::Logger::Error("'" + text + "': " + error.what());
    return text;
  }
}

}  // namespace Kas
