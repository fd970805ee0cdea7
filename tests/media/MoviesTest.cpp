#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "engine/assets/PackFileSystem.h"
#include "engine/video/MediaFile.h"

namespace Kas {

/// Returns the percentage of a row that looks quite different in the next picture.
static int GetJump(const Pixels& previous, const Pixels& picture, int y) {
  int changed = 0;
  for (int x = 0; x < picture.Width; ++x) {
    auto *old = previous.At(x, y), *pixel = picture.At(x, y);
    changed += std::abs(pixel[0] - old[0]) + std::abs(pixel[1] - old[1]) + std::abs(pixel[2] - old[2]) > 90;
  }
  return 100 * changed / picture.Width;
}

static int GetLargestJumpAtTheEdges(MediaFile film) {
  int largest = 0;
  Pixels previous;
  while (auto piece = film.Read()) {
    auto& picture = piece->Picture;
    if (picture.Width == 0) continue;  // sound
    if (previous.Width > 0)
      largest = std::max({largest, GetJump(previous, picture, 0), GetJump(previous, picture, picture.Height - 1)});
    previous = std::move(picture);
  }
  return largest;
}

/// On tall screens, a movie's top and bottom edges are continued. Whatever crosses an edge would suddenly shoot up or
/// down as a bar.
TEST(MoviesTest, NothingWideCrossesTheEdgesThatTallScreensExtend) {
  int films = 0;
  auto packs = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs";
  for (auto& entry : std::filesystem::recursive_directory_iterator(packs)) {
    if (!entry.is_regular_file()) continue;
    PackFileSystem pack(entry.path());
    for (auto& bundle : pack.GetFiles()) {
      if (bundle.find("/movie/movie_") == bundle.npos) continue;
      PackFileSystem files(*pack.GetRange(bundle));
      for (auto& name : files.GetFiles()) {
        if (!name.ends_with(".mp4")) continue;
        EXPECT_LT(GetLargestJumpAtTheEdges(MediaFile(*files.GetRange(name), MediaFile::Tracks::SoundAndPicture)), 5)
            << name;
        ++films;
      }
    }
  }
  EXPECT_GE(films, 5);
}

}  // namespace Kas
