#include "engine/video/MediaFile.h"

using Kas::MediaFile;

/// Reads any bytes as a sound and as a movie, up to its tenth piece.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  for (auto tracks : {MediaFile::Tracks::Sound, MediaFile::Tracks::SoundAndPicture}) try {
      MediaFile file(std::string_view(data, size), tracks);
      for (int i = 0; i < 10 && file.Read();) ++i;
    } catch (const std::exception&) {
    }
  return 0;
}
