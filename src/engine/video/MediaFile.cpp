#include "engine/video/MediaFile.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <stdexcept>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/avstring.h>
#include <libavutil/display.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "engine/graphics/Orientation.h"

namespace Kas {
namespace {

template <auto Free>
struct Deleter {
  template <class T>
  void operator()(T* value) const {
    Free(&value);
  }
};
void CloseIo(AVIOContext** io) {
  av_freep(&(*io)->buffer);
  avio_context_free(io);
}
template <class T, auto Free>
using Owned = std::unique_ptr<T, Deleter<Free>>;

constexpr int64_t maxPixels = 4096 * 2304;  // the usual limit of hardware decoders

int Check(int result) {
  char text[AV_ERROR_MAX_STRING_SIZE];
  if (result < 0) throw std::runtime_error(av_make_error_string(text, sizeof text, result));
  return result;
}

/// Finds out the format, and refuses all but a few. Some that FFmpeg knows are lists of other files or addresses, which
/// it would open.
const AVInputFormat* FindFormat(AVIOContext& io) {
  constexpr const char* acceptedFormats = "mov,matroska,ogg,wav";  // MP4 and WebM are among them
  const AVInputFormat* format = nullptr;
  Check(av_probe_input_buffer2(&io, &format, "", nullptr, 0, 0));
  if (!av_match_list(format->name, acceptedFormats, ',')) throw std::runtime_error("it must be MP4, WebM, Ogg or WAV");
  return format;
}

/// Shows FFmpeg a part of a file, or of memory, as a file of its own.
struct Reader {
  Reader(const FileRange& range) : Range(range), File(std::fopen(range.GetPath().c_str(), "rb")) {
    if (!File) throw std::runtime_error("'" + range.File.string() + "' can't be read: " + std::strerror(errno));
  }
  Reader(std::string_view bytes)
      : Range{{}, 0, bytes.size()},
        File(bytes.empty() ? nullptr : fmemopen(const_cast<char*>(bytes.data()), bytes.size(), "rb")) {
    if (!File) throw std::runtime_error("the file is empty");
  }
  ~Reader() { std::fclose(File); }

  static int Read(void* self, uint8_t* bytes, int count) {
    auto& reader = *static_cast<Reader*>(self);
    auto size = std::min<uint64_t>(uint64_t(count), reader.Range.Size - reader.Position);
    if (size == 0 || std::fseek(reader.File, long(reader.Range.Offset + reader.Position), SEEK_SET)) return AVERROR_EOF;
    size = std::fread(bytes, 1, size, reader.File);
    reader.Position += size;
    return size ? int(size) : AVERROR_EOF;
  }
  static int64_t Seek(void* self, int64_t offset, int whence) {
    auto& reader = *static_cast<Reader*>(self);
    if (whence & AVSEEK_SIZE) return int64_t(reader.Range.Size);
    auto from = whence == SEEK_CUR ? reader.Position : whence == SEEK_END ? reader.Range.Size : 0;
    auto to = int64_t(from) + offset;
    if (to < 0 || uint64_t(to) > reader.Range.Size) return AVERROR(EINVAL);
    return int64_t(reader.Position = uint64_t(to));
  }

  const FileRange Range;
  std::FILE* const File;
  uint64_t Position = 0;
};

}  // namespace

/// Makes FFmpeg log only fatal errors, since errors are thrown, and limits how much memory a damaged file can ask for
/// at once.
static bool SetUpLibrary() {
  constexpr size_t maxBytesAtOnce = size_t(256) << 20;
  av_log_set_level(AV_LOG_FATAL);
  av_max_alloc(maxBytesAtOnce);
  return true;
}

struct MediaFile::State {
  struct Track {
    AVStream* Stream = nullptr;
    Owned<AVCodecContext, avcodec_free_context> Codec;
  };

  State(const auto& source) : Source(source) {}

  void Open(Tracks tracks) {
    [[maybe_unused]] static const bool isSet = SetUpLibrary();
    constexpr int bufferSize = 32768;
    Io.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, &Source, Reader::Read,
                                nullptr, Reader::Seek));
    auto* inputFormat = FindFormat(*Io);
    auto* format = avformat_alloc_context();
    format->pb = Io.get();
    format->io_open = [](auto...) { return AVERROR(EPERM); };       // refuses to open other files that this one names
    Check(avformat_open_input(&format, "", inputFormat, nullptr));  // frees it when it fails
    Format.reset(format);
#if LIBAVFORMAT_VERSION_MAJOR < 61              // later ones do it anyway
    av_format_inject_global_side_data(format);  // pictures then carry the movie's rotation
#endif
    FindTracks();
    Sound = OpenTrack(AVMEDIA_TYPE_AUDIO);
    if (tracks == Tracks::SoundAndPicture) Picture = OpenTrack(AVMEDIA_TYPE_VIDEO);
    if (tracks == Tracks::SoundAndPicture && !Picture.Codec) throw std::runtime_error("there is no picture in it");
    if (tracks == Tracks::Sound && !Sound.Codec) throw std::runtime_error("there is no sound in it");
    if (Sound.Codec) Channels = std::clamp(Sound.Codec->ch_layout.nb_channels, 1, 2);
  }

  /// This may already decode the first picture, so that the largest size has to be set here, too.
  void FindTracks() {
    std::vector<AVDictionary*> options(Format->nb_streams);
    for (auto*& each : options) av_dict_set_int(&each, "max_pixels", maxPixels, 0);
    int result = avformat_find_stream_info(Format.get(), options.data());
    for (auto*& each : options) av_dict_free(&each);
    Check(result);
  }

  Track OpenTrack(AVMediaType type) {
    const AVCodec* codec = nullptr;
    int index = av_find_best_stream(Format.get(), type, -1, -1, &codec, 0);
    if (index < 0) return {};
    Track track{Format->streams[index], Owned<AVCodecContext, avcodec_free_context>(avcodec_alloc_context3(codec))};
    Check(avcodec_parameters_to_context(track.Codec.get(), track.Stream->codecpar));
    track.Codec->pkt_timebase = track.Stream->time_base;
    track.Codec->max_pixels = maxPixels;  // pictures may get larger within a file
    auto pixels = int64_t(track.Stream->codecpar->width) * track.Stream->codecpar->height;
    if (type == AVMEDIA_TYPE_VIDEO && (pixels <= 0 || pixels > maxPixels))
      throw std::runtime_error("its pictures are larger than 4096 x 2304, or damaged");
    Check(avcodec_open2(track.Codec.get(), codec, nullptr));
    return track;
  }

  /// Returns when the first track begins, in units of AV_TIME_BASE.
  int64_t GetStart() const { return Format->start_time == AV_NOPTS_VALUE ? 0 : Format->start_time; }
  double GetTime(const Track& track) const {
    if (Frame->best_effort_timestamp == AV_NOPTS_VALUE) return 0;
    return double(Frame->best_effort_timestamp) * av_q2d(track.Stream->time_base) - double(GetStart()) / AV_TIME_BASE;
  }

  /// Returns how the phone was held while it filmed, as an EXIF orientation.
  int GetOrientation() const {
    auto* matrix = av_frame_get_side_data(Frame.get(), AV_FRAME_DATA_DISPLAYMATRIX);
    if (!matrix || matrix->size < 9 * sizeof(int32_t)) return 1;
    constexpr int turns[] = {1, 6, 3, 8};  // clockwise
    double degrees = av_display_rotation_get(reinterpret_cast<const int32_t*>(matrix->data));
    return std::isnan(degrees) ? 1 : turns[std::lround(-degrees / 90) & 3];
  }

  /// Decodes the next frame of either track into Frame. Returns its track, or none at the end.
  const Track* Decode() {
    for (;;) {
      for (auto* track : {&Sound, &Picture})
        if (track->Codec && avcodec_receive_frame(track->Codec.get(), Frame.get()) >= 0) return track;
      if (IsAtEnd) return nullptr;
      if (av_read_frame(Format.get(), Packet.get()) < 0) {
        IsAtEnd = true;
        for (auto* track : {&Sound, &Picture})
          if (track->Codec) avcodec_send_packet(track->Codec.get(), nullptr);
        continue;
      }
      for (auto* track : {&Sound, &Picture})  // a damaged packet is left out
        if (track->Codec && Packet->stream_index == track->Stream->index)
          avcodec_send_packet(track->Codec.get(), Packet.get());
      av_packet_unref(Packet.get());
    }
  }

  std::vector<int16_t> GetSamples() {
    // The format of the sound may change within a damaged file.
    std::array format{Frame->format, Frame->sample_rate, Frame->ch_layout.nb_channels};
    if (std::exchange(SoundFormat, format) != format) {
      AVChannelLayout layout;
      av_channel_layout_default(&layout, Channels);
      SwrContext* resampler = nullptr;
      Check(swr_alloc_set_opts2(&resampler, &layout, AV_SAMPLE_FMT_S16, Frame->sample_rate, &Frame->ch_layout,
                                AVSampleFormat(Frame->format), Frame->sample_rate, 0, nullptr));
      Resampler.reset(resampler);
      Check(swr_init(resampler));
    }
    std::vector<int16_t> samples(size_t(Frame->nb_samples * Channels));
    auto* out = reinterpret_cast<uint8_t*>(samples.data());
    int count = Check(swr_convert(Resampler.get(), &out, Frame->nb_samples,
                                  const_cast<const uint8_t**>(Frame->extended_data), Frame->nb_samples));
    samples.resize(size_t(count * Channels));
    return samples;
  }

  /// Returns a frame whose rows have extra room, since the converter writes whole blocks of pixels.
  AVFrame& GetPaddedFrame() {
    if (Padded->width == Frame->width && Padded->height == Frame->height) return *Padded;
    av_frame_unref(Padded.get());
    Padded->format = AV_PIX_FMT_RGBA;
    Padded->width = Frame->width;
    Padded->height = Frame->height;
    Check(av_frame_get_buffer(Padded.get(), 0));
    return *Padded;
  }

  /// Uses the colour space that the movie names: that of most HD movies differs from others.
  void SetColors() {
    int *from, *to, fromRange, toRange, brightness, contrast, saturation;
    if (sws_getColorspaceDetails(Scaler, &from, &fromRange, &to, &toRange, &brightness, &contrast, &saturation) < 0)
      return;
    if (Frame->color_range != AVCOL_RANGE_UNSPECIFIED) fromRange = Frame->color_range == AVCOL_RANGE_JPEG;
    sws_setColorspaceDetails(Scaler, sws_getCoefficients(Frame->colorspace), fromRange, to, toRange, brightness,
                             contrast, saturation);
  }

  Pixels GetPicture() {
    int width = Frame->width, height = Frame->height;
    Scaler = sws_getCachedContext(Scaler, width, height, AVPixelFormat(Frame->format), width, height, AV_PIX_FMT_RGBA,
                                  SWS_FAST_BILINEAR, nullptr, nullptr, nullptr);
    if (!Scaler) throw std::runtime_error("the movie's pixel format isn't supported");
    SetColors();
    auto& padded = GetPaddedFrame();
    sws_scale(Scaler, Frame->data, Frame->linesize, 0, height, padded.data, padded.linesize);
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y)  // the first row is the lowest
      std::copy_n(padded.data[0] + ptrdiff_t(height - 1 - y) * padded.linesize[0], size_t(width) * 4, pixels.At(0, y));
    pixels.IsPremultiplied = true;
    Orientation::MakeUpright(pixels, GetOrientation());
    return pixels;
  }

  ~State() { sws_freeContext(Scaler); }

  Reader Source;
  Owned<AVIOContext, CloseIo> Io;
  Owned<AVFormatContext, avformat_close_input> Format;
  Track Sound, Picture;
  Owned<AVFrame, av_frame_free> Frame{av_frame_alloc()}, Padded{av_frame_alloc()};
  Owned<AVPacket, av_packet_free> Packet{av_packet_alloc()};
  Owned<SwrContext, swr_free> Resampler;
  std::array<int, 3> SoundFormat{};
  SwsContext* Scaler = nullptr;
  int Channels = 0;
  bool IsAtEnd = false;
};

MediaFile::MediaFile(const FileRange& file, Tracks tracks) : state_(std::make_unique<State>(file)) {
  state_->Open(tracks);
}
MediaFile::MediaFile(std::string_view file, Tracks tracks) : state_(std::make_unique<State>(file)) {
  state_->Open(tracks);
}
MediaFile::~MediaFile() = default;

std::optional<MediaFile::Piece> MediaFile::Read() {
  auto* track = state_->Decode();
  if (!track) return std::nullopt;
  Piece piece{.Time = state_->GetTime(*track), .Samples = {}, .Picture = {}};
  if (track == &state_->Sound) piece.Samples = state_->GetSamples();
  else piece.Picture = state_->GetPicture();
  av_frame_unref(state_->Frame.get());
  return piece;
}

void MediaFile::Seek(double seconds) {
  Check(av_seek_frame(state_->Format.get(), -1, state_->GetStart() + int64_t(seconds * AV_TIME_BASE),
                      AVSEEK_FLAG_BACKWARD));
  for (auto* track : {&state_->Sound, &state_->Picture})
    if (track->Codec) avcodec_flush_buffers(track->Codec.get());
  state_->IsAtEnd = false;
}

int MediaFile::GetChannels() const { return state_->Channels; }
int MediaFile::GetRate() const { return state_->Sound.Codec ? state_->Sound.Codec->sample_rate : 0; }
size_t MediaFile::GetSampleCount() const {
  auto& stream = *state_->Sound.Stream;
  return size_t(std::max<int64_t>(av_rescale_q(stream.duration, stream.time_base, {1, std::max(GetRate(), 1)}), 0));
}
int MediaFile::GetWidth() const { return state_->Picture.Codec->width; }
int MediaFile::GetHeight() const { return state_->Picture.Codec->height; }
double MediaFile::GetFrameRate() const {
  double rate = av_q2d(av_guess_frame_rate(state_->Format.get(), state_->Picture.Stream, nullptr));
  return rate > 0 ? rate : 30;
}
int64_t MediaFile::GetFrameCount() const {
  if (state_->Picture.Stream->nb_frames > 0) return state_->Picture.Stream->nb_frames;
  return int64_t(std::lround(double(state_->Format->duration) / AV_TIME_BASE * GetFrameRate()));
}

}  // namespace Kas
