#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>

/// The bundles of what the core asks for by number. A title is "ka1" or "ka2", a language its folder.
namespace Kas::MediaNames {

inline std::string GetMusic(std::string_view title, int number) {
  return fmt::format("{0}/all/bgm/{0}_bgm_hca_{1:05}", title, number);
}

/// Only the first title's banks have variants.
inline std::string GetSounds(std::string_view title, int bank, int variant) {
  return title == "ka1" ? fmt::format("ka1/all/se/se{}_{:03}", bank, variant) : fmt::format("ka2/all/se/se{}_0", bank);
}

inline std::string GetVoice(std::string_view title, std::string_view language, int number) {
  return fmt::format("{0}/data/{1}/voice/{0}_voice_hca.{2:05}", title, language, number);
}

/// Movies with words in them lie in a folder for each language, the others in one for all.
inline std::string_view GetMovieFolder(std::string_view title, std::string_view language, int number) {
  constexpr int ofFirst[] = {0, 1, 3, 5, 7, 9, 11, 13, 15, 22, 31, 33}, ofSecond[] = {0, 1, 6, 8, 23, 24, 25, 26, 27};
  auto isIn = [number](auto& list) { return std::find(std::begin(list), std::end(list), number) != std::end(list); };
  return (title == "ka1" ? isIn(ofFirst) : isIn(ofSecond)) ? language : "all";
}
inline std::string GetMovie(std::string_view title, std::string_view language, int number) {
  return fmt::format("{}/{}/movie/movie_{:02}", title, GetMovieFolder(title, language, number), number);
}

}  // namespace Kas::MediaNames
