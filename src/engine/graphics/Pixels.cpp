#include "engine/graphics/Pixels.h"

#include <fmt/format.h>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <stdexcept>

#include "engine/assets/Files.h"
#include "engine/graphics/Orientation.h"

namespace Kas {

namespace {

/// The parts of a file to read. Sizes that no GPU can show are refused: only damaged files ask for that much memory.
struct ReadOptions {
  bool ReadsPixels;
  size_t MaxPixels;

  bool Allows(uint64_t width, uint64_t height) const {
    constexpr uint64_t largestSide = 16384;
    return width > 0 && height > 0 && width <= largestSide && height <= largestSide && width * height <= MaxPixels;
  }
  void Check(uint64_t width, uint64_t height) const {
    if (!Allows(width, height))
      throw std::runtime_error(fmt::format("a picture of {} x {} pixels is empty or too large", width, height));
  }
};

Pixels DecodePng(std::string_view file, ReadOptions options) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
    throw std::runtime_error(fmt::format("damaged PNG: {}", image.message));
  image.format = PNG_FORMAT_RGBA;
  if (!options.ReadsPixels || !options.Allows(image.width, image.height)) png_image_free(&image);
  options.Check(image.width, image.height);
  if (!options.ReadsPixels) return Pixels(int(image.width), int(image.height), 0);
  Pixels pixels(int(image.width), int(image.height));
  // A negative row length puts the first row of the file last.
  if (!png_image_finish_read(&image, nullptr, pixels.Bytes.data(), -int(image.width) * 4, nullptr))
    throw std::runtime_error(fmt::format("damaged PNG: {}", image.message));
  return pixels;
}

struct JpegState {
  jpeg_error_mgr Base;
  std::jmp_buf Return;
  char Message[JMSG_LENGTH_MAX];
  bool IsTruncated = false;
  int Orientation = 1;
};

/// libjpeg reports errors by longjmp, so nothing here may need a destructor.
bool ReadJpeg(std::string_view file, ReadOptions options, JpegState& state, Pixels& pixels) {
  jpeg_decompress_struct jpeg{};
  jpeg.err = jpeg_std_error(&state.Base);
  state.Base.output_message = [](j_common_ptr) {};
  state.Base.emit_message = [](j_common_ptr common, int) {
    if (common->err->msg_code == JWRN_JPEG_EOF) reinterpret_cast<JpegState*>(common->err)->IsTruncated = true;
  };
  state.Base.error_exit = [](j_common_ptr common) {
    auto* self = reinterpret_cast<JpegState*>(common->err);
    common->err->format_message(common, self->Message);
    std::longjmp(self->Return, 1);
  };
  if (setjmp(state.Return)) {
    jpeg_destroy_decompress(&jpeg);
    return false;
  }
  jpeg_create_decompress(&jpeg);
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_save_markers(&jpeg, JPEG_APP0 + 1, 0xFFFF);
  jpeg_read_header(&jpeg, TRUE);
  for (auto* marker = jpeg.marker_list; marker && state.Orientation == 1; marker = marker->next)
    state.Orientation = Orientation::Read({reinterpret_cast<const char*>(marker->data), marker->data_length});
  jpeg.out_color_space = JCS_EXT_RGBA;
  bool readsPixels = options.ReadsPixels && options.Allows(jpeg.image_width, jpeg.image_height);
  readsPixels ? void(jpeg_start_decompress(&jpeg)) : jpeg_calc_output_dimensions(&jpeg);
  pixels.Width = int(jpeg.output_width);
  pixels.Height = int(jpeg.output_height);
  if (readsPixels) {
    pixels.Bytes.resize(size_t(pixels.Width) * size_t(pixels.Height) * 4);
    while (jpeg.output_scanline < jpeg.output_height) {
      JSAMPROW row = pixels.At(0, pixels.Height - 1 - int(jpeg.output_scanline));
      jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
  }
  jpeg_destroy_decompress(&jpeg);
  return true;
}

Pixels DecodeJpeg(std::string_view file, ReadOptions options) {
  Pixels pixels;
  JpegState state;
  if (!ReadJpeg(file, options, state, pixels))
    throw std::runtime_error(fmt::format("this JPEG can't be read: {}", state.Message));
  options.Check(uint64_t(pixels.Width), uint64_t(pixels.Height));
  pixels.IsTruncated = state.IsTruncated;
  Orientation::MakeUpright(pixels, state.Orientation);
  return pixels;
}

Pixels Read(std::string_view file, ReadOptions options) {
  if (file.starts_with("\x89PNG")) return DecodePng(file, options);
  if (file.starts_with("\xFF\xD8")) return DecodeJpeg(file, options);
  throw std::runtime_error("a picture must be PNG or JPEG");
}

png_image DescribePng(const Pixels& pixels) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(pixels.Width);
  image.height = png_uint_32(pixels.Height);
  image.format = pixels.Channels == 1 ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  return image;
}

}  // namespace

Pixels::Pixels(int width, int height, int channels)
    : Width(width), Height(height), Channels(channels), Bytes(size_t(width) * size_t(height) * size_t(channels)) {}

Pixels Pixels::Decode(std::string_view file, size_t maxPixels) { return Read(file, {true, maxPixels}); }
Pixels Pixels::Measure(std::string_view file) { return Read(file, {false, MaxPixels}); }

std::string Pixels::EncodePng() const {
  auto image = DescribePng(*this);
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string file(size, '\0');
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, Bytes.data(), -Width * Channels, nullptr))
    throw std::runtime_error(fmt::format("can't write a PNG: {}", image.message));
  file.resize(size);
  return file;
}

void Pixels::Save(const std::filesystem::path& pngFile) const { ReplaceFile(pngFile, EncodePng()); }

uint32_t Pixels::GetColor(int x, int y) const {
  uint32_t color = 0xFF000000;
  std::memcpy(&color, At(x, y), size_t(Channels));
  return color;
}

void Pixels::MultiplyByAlpha() {
  if (Channels != 4 || std::exchange(IsPremultiplied, true)) return;
  for (auto* pixel = Bytes.data(); pixel != Bytes.data() + Bytes.size(); pixel += 4)
    for (int i = 0; i < 3 && pixel[3] < 255; ++i) pixel[i] = uint8_t((pixel[i] * pixel[3] + 127) / 255);
}

void Pixels::DivideByAlpha() {
  for (auto* pixel = Bytes.data(); Channels == 4 && pixel != Bytes.data() + Bytes.size(); pixel += 4)
    for (int i = 0; i < 3 && pixel[3]; ++i) pixel[i] = uint8_t(std::min(pixel[i] * 255 / pixel[3], 255));
}

}  // namespace Kas
