#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "engine/assets/PackFileSystem.h"
#include "engine/video/MediaFile.h"

namespace Kas {

/// Per cent of a row that look quite different in the next picture.
static int GetJump(const Pixels& before, const Pixels& now, int y) {
  int changed = 0;
  for (int x = 0; x < now.Width; ++x) {
    auto *old = before.At(x, y), *pixel = now.At(x, y);
    changed += std::abs(pixel[0] - old[0]) + std::abs(pixel[1] - old[1]) + std::abs(pixel[2] - old[2]) > 90;
  }
  return 100 * changed / now.Width;
}

static int GetLargestJumpAtTheEdges(MediaFile film) {
  int largest = 0;
  Pixels before;
  while (auto piece = film.Read()) {
    auto& now = piece->Picture;
    if (now.Width == 0) continue;  // sound
    if (before.Width > 0) largest = std::max({largest, GetJump(before, now, 0), GetJump(before, now, now.Height - 1)});
    before = std::move(now);
  }
  return largest;
}

/// High screens draw out a film's upper and lower edge: what crosses it there shoots up or down as a bar, at once.
TEST(FilmsTest, NothingWideCrossesTheEdgesThatHighScreensDrawOut) {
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
        EXPECT_LT(GetLargestJumpAtTheEdges(MediaFile(*files.GetRange(name), MediaFile::Want::SoundAndPicture)), 5)
            << name;
        ++films;
      }
    }
  }
  EXPECT_GE(films, 5);
}

}  // namespace Kas
