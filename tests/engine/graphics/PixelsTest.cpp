#include <gtest/gtest.h>
#include <jpeglib.h>

#include <cstdio>

#include "engine/graphics/Pixels.h"

namespace Kas {

static Pixels MakePicture() {
  Pixels pixels(40, 30);
  for (int y = 0; y < 30; ++y)
    for (int x = 0; x < 40; ++x) {
      uint8_t color[] = {uint8_t(x < 20 ? 255 : 0), uint8_t(y < 15 ? 255 : 0), 128, 255};
      std::copy(color, color + 4, pixels.At(x, y));
    }
  return pixels;
}

static std::string EncodeJpeg(const Pixels& pixels) {
  jpeg_compress_struct jpeg{};
  jpeg_error_mgr errors;
  jpeg.err = jpeg_std_error(&errors);
  jpeg_create_compress(&jpeg);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&jpeg, &bytes, &size);
  jpeg.image_width = JDIMENSION(pixels.Width);
  jpeg.image_height = JDIMENSION(pixels.Height);
  jpeg.input_components = 4;
  jpeg.in_color_space = JCS_EXT_RGBA;
  jpeg_set_defaults(&jpeg);
  jpeg_start_compress(&jpeg, TRUE);
  for (int y = pixels.Height - 1; y >= 0; --y) {
    auto* row = const_cast<uint8_t*>(pixels.At(0, y));
    jpeg_write_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_compress(&jpeg);
  jpeg_destroy_compress(&jpeg);
  std::string file(reinterpret_cast<char*>(bytes), size);
  std::free(bytes);
  return file;
}

TEST(Pixels, ReadsPicturesWithTheirFirstRowAtTheBottom) {
  auto picture = MakePicture();
  EXPECT_EQ(Pixels::Decode(picture.EncodePng()).Bytes, picture.Bytes);
  auto jpeg = Pixels::Decode(EncodeJpeg(picture));
  for (auto& file : {picture.EncodePng(), EncodeJpeg(picture)}) {
    auto size = Pixels::Measure(file);
    EXPECT_EQ(std::pair(size.Width, size.Height), std::pair(40, 30));
  }
  ASSERT_EQ(jpeg.Bytes.size(), picture.Bytes.size());
  for (auto [x, y] : {std::pair(5, 5), {35, 5}, {5, 25}, {35, 25}})
    for (int channel = 0; channel < 4; ++channel)
      EXPECT_NEAR(jpeg.At(x, y)[channel], picture.At(x, y)[channel], 8) << x << "," << y << "," << channel;
}

/// Photos record how the camera was held, and thus where their first row and first column belong.
TEST(Pixels, PhotosStandUpright) {
  enum Corner { TopLeft, TopRight, BottomLeft, BottomRight };
  constexpr Corner firstAndSecond[][2] = {// the places of the photo's first two corners, by orientation
                                          {TopLeft, TopRight},       {TopRight, TopLeft},   {BottomRight, BottomLeft},
                                          {BottomLeft, BottomRight}, {TopLeft, BottomLeft}, {TopRight, BottomRight},
                                          {BottomRight, TopRight},   {BottomLeft, TopLeft}};
  auto photo = EncodeJpeg(MakePicture());
  for (bool isBigEndian : {false, true})
    for (char orientation = 1; orientation <= 8; ++orientation) {
      std::string exif("Exif\0\0", 6);
      exif += isBigEndian ? std::string("MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0", 19) + orientation
                          : std::string("II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0", 18) + orientation;
      exif.resize(6 + 26);
      auto file = photo.substr(0, 2) + std::string("\xFF\xE1\0", 3) + char(exif.size() + 2) + exif + photo.substr(2);
      auto upright = Pixels::Decode(file), size = Pixels::Measure(file);
      EXPECT_EQ(std::pair(upright.Width, upright.Height), orientation < 5 ? std::pair(40, 30) : std::pair(30, 40));
      EXPECT_EQ(std::pair(size.Width, size.Height), std::pair(upright.Width, upright.Height));
      auto getRed = [&](Corner corner) {
        return *upright.At(corner % 2 ? upright.Width - 3 : 2, corner < 2 ? upright.Height - 3 : 2);
      };
      auto getGreen = [&](Corner corner) {
        return upright.At(corner % 2 ? upright.Width - 3 : 2, corner < 2 ? upright.Height - 3 : 2)[1];
      };
      auto [first, second] = firstAndSecond[orientation - 1];
      EXPECT_TRUE(getRed(first) > 200 && getGreen(first) < 50) << int(orientation);
      EXPECT_TRUE(getRed(second) < 50 && getGreen(second) < 50) << int(orientation);
    }
}

TEST(Pixels, RefusesPicturesAboveTheLimit) {
  auto picture = MakePicture();
  for (auto& file : {picture.EncodePng(), EncodeJpeg(picture)}) {
    EXPECT_EQ(Pixels::Decode(file, 40 * 30).Width, 40);
    EXPECT_THROW(Pixels::Decode(file, 40 * 30 - 1), std::runtime_error);
  }
}

/// A damaged file is either refused, or gives a picture of the right size.
TEST(Pixels, SurvivesDamagedFiles) {
  auto picture = MakePicture();
  for (auto& file : {picture.EncodePng(), EncodeJpeg(picture)}) {
    auto attempt = [](const std::string& damaged) {
      try {
        auto pixels = Pixels::Decode(damaged);
        EXPECT_EQ(pixels.Bytes.size(), size_t(pixels.Width) * size_t(pixels.Height) * 4);
      } catch (const std::runtime_error&) {
      }
    };
    for (size_t size = 0; size < file.size(); size += 7) attempt(file.substr(0, size));
    for (size_t at = 0; at < file.size(); at += 3) {
      auto damaged = file;
      damaged[at] = char(damaged[at] ^ 0xFF);
      attempt(damaged);
    }
  }
  EXPECT_THROW(Pixels::Decode("GIF89a"), std::runtime_error);
}

}  // namespace Kas
