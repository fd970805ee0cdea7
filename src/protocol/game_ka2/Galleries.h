#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2GalleryItem : Message<Ka2GalleryItem> {
  WIRE(1, int32_t, Id);
  WIRE(2, std::vector<int32_t>, Name);
  WIRE(3, int32_t, Flag);
  WIRE(4, int32_t, Price);
  WIRE(5, int32_t, ItemNo);
};

struct Ka2ArtworkGallery : Message<Ka2ArtworkGallery> {
  enum class Mode {
    EartworkGalleryStateInit,
    EartworkGalleryStateFrameInInit,
    EartworkGalleryStateFrameIn,
    EartworkGalleryStateArtworkSelect,
    EartworkGalleryStateBuyWindow,
    EartworkGalleryStateArtworkCheck,
    EartworkGalleryStateFrameOut,
    EartworkGalleryStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
};

struct Ka2EventGallery : Message<Ka2EventGallery> {
  enum class Mode {
    EeventGalleryStateInit,
    EeventGalleryStateFrameInInit,
    EeventGalleryStateFrameIn,
    EeventGalleryStateEventSelect,
    EeventGalleryStateBuyWindow,
    EeventGalleryStateEventCheck,
    EeventGalleryStateFrameOut,
    EeventGalleryStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
};

struct Ka2MovieGallery : Message<Ka2MovieGallery> {
  enum class Mode {
    EmovieGalleryStateInit,
    EmovieGalleryStateFrameInInit,
    EmovieGalleryStateFrameIn,
    EmovieGalleryStateMovieSelect,
    EmovieGalleryStateBuyWindow,
    EmovieGalleryStateMovieCheck,
    EmovieGalleryStateFrameOut,
    EmovieGalleryStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
};

struct Ka2SoundGallery : Message<Ka2SoundGallery> {
  enum class Mode {
    EsoundGalleryStateInit,
    EsoundGalleryStateFrameInInit,
    EsoundGalleryStateFrameIn,
    EsoundGalleryStateBgmSelect,
    EsoundGalleryStateBuyWindow,
    EsoundGalleryStateFrameOut,
    EsoundGalleryStateMax
  };
  enum class BgmType { EsoundPlayTypeStop, EsoundPlayTypePlay, EsoundPlayTypePause, EsoundPlayTypeMax };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
  WIRE(3, int32_t, PlayType);
  WIRE(4, int32_t, NowPlayBgm);
  WIRE(5, BgmType, NowPlayBgmType);
};

struct Ka2CharacterGallery : Message<Ka2CharacterGallery> {
  WIRE(1, bool, Active);
};

struct Ka2FriendshipGallery : Message<Ka2FriendshipGallery> {
  WIRE(1, bool, Active);
  WIRE(2, int32_t, Mode);
};

struct Ka2UltimateGallery : Message<Ka2UltimateGallery> {
  WIRE(1, bool, Active);
  WIRE(2, bool, OpenDialog);
};

struct Ka2UpdateArtworkGalleryRequest : Message<Ka2UpdateArtworkGalleryRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2UpdateEventGalleryRequest : Message<Ka2UpdateEventGalleryRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2UpdateMovieGalleryRequest : Message<Ka2UpdateMovieGalleryRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2UpdateSoundGalleryRequest : Message<Ka2UpdateSoundGalleryRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2UpdateCharacterGalleryRequest : Message<Ka2UpdateCharacterGalleryRequest> {
  WIRE(1, bool, Exit);
};

struct Ka2UpdateFriendshipGalleryRequest : Message<Ka2UpdateFriendshipGalleryRequest> {
  WIRE(1, bool, Exit);
};

struct Ka2FriendshipGalleryRequest : Message<Ka2FriendshipGalleryRequest> {
  WIRE(1, int32_t, Id);
};

struct Ka2UpdateUltimateGalleryRequest : Message<Ka2UpdateUltimateGalleryRequest> {
  WIRE(1, bool, Exit);
  WIRE(2, int32_t, Id);
  WIRE(3, int32_t, Price);
};

struct Ka2SuperArtGalleryRequest : Message<Ka2SuperArtGalleryRequest> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Flag);
};

}  // namespace Kas::GameKa2
