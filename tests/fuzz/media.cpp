#include "engine/video/MediaFile.h"

using Kas::MediaFile;

/// Reads any bytes as a sound and as a movie, up to its tenth piece.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  for (auto want : {MediaFile::Want::Sound, MediaFile::Want::SoundAndPicture}) try {
      MediaFile file(std::string_view(data, size), want);
      for (int i = 0; i < 10 && file.Read();) ++i;
    } catch (const std::exception&) {
    }
  return 0;
}
