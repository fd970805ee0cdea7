#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct ExtraModeInitialState {
  MESSAGE(ExtraModeInitialState);
  enum class Gallery { None, Event = 13, Movie, ArtWorks, Bgm };
  struct Item {
    MESSAGE(Item);
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Flag);
  };
  WIRE(1, Gallery, Target);
  WIRE(2, std::vector<Item>, Items);
};

struct UpdateExtraModeItem {
  MESSAGE(UpdateExtraModeItem);
  WIRE(1, ExtraModeInitialState::Gallery, Target);
  WIRE(2, ExtraModeInitialState::Item, Item);
};

/// The gallery of friendship events.
struct ShinmitsuEventGallery {
  MESSAGE(ShinmitsuEventGallery);
  WIRE(1, int32_t, Mode);
};

struct FriendshipGalleryRequest {
  MESSAGE(FriendshipGalleryRequest);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Value);
};

struct SuperArtGalleryRequest {
  MESSAGE(SuperArtGalleryRequest);
  enum class BuyType { NotBuy, Buy };
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Value);
};

struct PayMedalRequest {
  MESSAGE(PayMedalRequest);
  WIRE(1, int32_t, Value);
};

/// Sets the medals, for the debug menu.
struct MedalRequest {
  MESSAGE(MedalRequest);
  WIRE(1, int32_t, Value);
};

struct Ka1EventGalleryRequest {
  MESSAGE(Ka1EventGalleryRequest);
  WIRE(1, bool, UnlockAll);
};

struct Ka1MovieGalleryRequest {
  MESSAGE(Ka1MovieGalleryRequest);
  WIRE(1, bool, UnlockAll);
};

}  // namespace Kas::Game
