#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>

/// Names of the bundles with the media that the core requests by number. The title is "ka1" or "ka2"; the language is
/// given by the name of its folder.
namespace Kas::MediaNames {

inline std::string GetMusic(std::string_view title, int number) {
  return fmt::format("{0}/all/bgm/{0}_bgm_hca_{1:05}", title, number);
}

/// Only title 1's banks have variants.
inline std::string GetSounds(std::string_view title, int bank, int variant) {
  return title == "ka1" ? fmt::format("ka1/all/se/se{}_{:03}", bank, variant) : fmt::format("ka2/all/se/se{}_0", bank);
}

inline std::string GetVoice(std::string_view title, std::string_view language, int number) {
  return fmt::format("{0}/data/{1}/voice/{0}_voice_hca.{2:05}", title, language, number);
}

/// Returns a movie's folder. Movies that show words have a folder for each language; all others share one.
inline std::string_view GetMovieFolder(std::string_view title, std::string_view language, int number) {
  constexpr int translatedKa1[] = {0, 1, 3, 5, 7, 9, 11, 13, 15, 22, 31, 33},
                translatedKa2[] = {0, 1, 6, 8, 23, 24, 25, 26, 27};
  auto isIn = [number](auto& list) { return std::find(std::begin(list), std::end(list), number) != std::end(list); };
  return (title == "ka1" ? isIn(translatedKa1) : isIn(translatedKa2)) ? language : "all";
}
inline std::string GetMovie(std::string_view title, std::string_view language, int number) {
  return fmt::format("{}/{}/movie/movie_{:02}", title, GetMovieFolder(title, language, number), number);
}

}  // namespace Kas::MediaNames
