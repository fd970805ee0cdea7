#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/video/MediaFile.h"

namespace Kas {
namespace {

/// Makes a file with FFmpeg's tool, and returns its bytes.
std::string MakeMedia(const std::string& ending, const std::string& arguments) {
  auto file = std::filesystem::path(testing::TempDir()) / fmt::format("media-{}.{}", getpid(), ending);
  auto command = fmt::format("ffmpeg -nostdin -y -loglevel error {} -threads 1 '{}'", arguments, file.string());
  EXPECT_EQ(std::system(command.c_str()), 0) << command;
  auto bytes = ReadFile(file);
  std::filesystem::remove(file);
  return bytes;
}

std::string MakeMovie(int width, int height, const std::string& color, const std::string& options = "") {
  return MakeMedia("mp4", fmt::format("-f lavfi -i color=0x{}:s={}x{}:r=10:d=0.4 -c:v libx264 -preset ultrafast {}",
                                      color, width, height, options));
}

/// The converter writes whole blocks of pixels, which most of these widths aren't made of. The movies are so small that
/// anything written beyond a picture would damage memory in use, which ends the program.
TEST(MediaFileTest, PicturesOfAnyWidthAreCompleteAndStayInTheirMemory) {
  for (auto [width, height] : {std::pair(202, 36), {214, 20}, {32, 32}, {426, 24}, {606, 18}, {854, 18}, {2, 2}}) {
    SCOPED_TRACE(fmt::format("{} x {}", width, height));
    auto movie = MakeMovie(width, height, "FFFFFF");
    MediaFile file(movie, MediaFile::Tracks::SoundAndPicture);
    std::vector<MediaFile::Piece> pieces;
    while (auto piece = file.Read()) pieces.push_back(std::move(*piece));
    ASSERT_EQ(pieces.size(), 4u);
    for (auto& piece : pieces) {
      auto& picture = piece.Picture;
      ASSERT_EQ(std::pair(picture.Width, picture.Height), std::pair(width, height));
      size_t dark = 0;
      for (auto byte : picture.Bytes) dark += byte < 250;
      EXPECT_EQ(dark, 0u);
    }
  }
}

/// The same colour, in movies with different colour spaces.
TEST(MediaFileTest, ColoursFollowTheMoviesColourSpace) {
  constexpr const char* rows[] = {
      "-pix_fmt yuv420p",
      "-vf scale=out_color_matrix=bt601 -pix_fmt yuv420p -colorspace smpte170m",
      "-vf scale=out_color_matrix=bt709 -pix_fmt yuv420p -colorspace bt709",
      "-vf scale=out_color_matrix=bt709:out_range=full -pix_fmt yuv420p -colorspace bt709 -color_range pc",
      "-vf scale=out_color_matrix=bt709 -pix_fmt yuv444p -colorspace bt709",
  };
  for (auto options : rows) {
    SCOPED_TRACE(options);
    auto movie = MakeMovie(64, 32, "20A060", options);
    auto picture = MediaFile(movie, MediaFile::Tracks::SoundAndPicture).Read().value().Picture;
    int red = *picture.At(32, 16), green = picture.At(32, 16)[1], blue = picture.At(32, 16)[2];
    EXPECT_NEAR(red, 0x20, 8);  // each processor rounds in its own way
    EXPECT_NEAR(green, 0xA0, 8);
    EXPECT_NEAR(blue, 0x60, 8);
  }
}

/// A phone's movie records how the phone was held.
TEST(MediaFileTest, MoviesAreUpright) {
  auto film = MakeMedia("mp4", "-f lavfi -i color=white:s=32x16:r=10:d=0.1,drawbox=w=8:c=black:t=fill -c:v libx264");
  auto matrix = film.find("tkhd") + 44;
  for (auto [row, rotation, width, corner] :
       {std::tuple(0, std::string("\0\0\0\0\0\x01\0\0\0\0\0\0\xFF\xFF\0\0\0\0\0\0", 20), 16, std::pair(8, 30)),
        {1, std::string("\xFF\xFF\0\0\0\0\0\0\0\0\0\0\0\0\0\0\xFF\xFF\0\0", 20), 32, std::pair(30, 8)},
        {2, std::string("\0\0\0\0\xFF\xFF\0\0\0\0\0\0\0\x01\0\0\0\0\0\0", 20), 16, std::pair(8, 1)}}) {
    film.replace(matrix, rotation.size(), rotation);
    auto picture = MediaFile(film, MediaFile::Tracks::SoundAndPicture).Read().value().Picture;
    EXPECT_EQ(picture.Width, width) << row;
    EXPECT_LT(*picture.At(corner.first, corner.second), 50) << row;
  }
}

/// FFmpeg also reads playlists, and would open the files that they name.
TEST(MediaFileTest, OnlyTheKnownFormatsAreOpened) {
  auto sound = MakeMedia("wav", "-f lavfi -i sine=d=0.1");
  EXPECT_NO_THROW(MediaFile{std::string_view(sound)});
  auto neighbour = std::filesystem::path(testing::TempDir()) / fmt::format("neighbour-{}.wav", getpid());
  ReplaceFile(neighbour, sound);
  std::string unknownFormats[] = {
      fmt::format("ffconcat version 1.0\nfile {}\n", neighbour.string()),
      fmt::format("#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n{}\n#EXT-X-ENDLIST\n", neighbour.string()),
      "v=0\no=- 0 0 IN IP4 127.0.0.1\ns=x\nc=IN IP4 127.0.0.1\nt=0 0\nm=audio 5004 RTP/AVP 0\n",
      "<?xml version=\"1.0\"?><MPD xmlns=\"urn:mpeg:dash:schema:mpd:2011\" "
      "profiles=\"urn:mpeg:dash:profile:full:2011\">",
      MakeMedia("flac", "-f lavfi -i sine=d=0.1"),
      "no sound at all",
  };
  for (auto& file : unknownFormats) {
    SCOPED_TRACE(file.substr(0, 30));
    EXPECT_THROW(MediaFile{std::string_view(file)}, std::runtime_error);
  }
  std::filesystem::remove(neighbour);
}

TEST(MediaFileTest, TooLargeMoviesAreRefused) {
  auto small = MakeMovie(64, 64, "000000"), large = MakeMovie(4400, 2400, "000000");
  EXPECT_NO_THROW(MediaFile(small, MediaFile::Tracks::SoundAndPicture));
  EXPECT_THROW(MediaFile(large, MediaFile::Tracks::SoundAndPicture), std::runtime_error);
}

}  // namespace
}  // namespace Kas
