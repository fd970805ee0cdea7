#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct ExtraModeInitialState : Message<ExtraModeInitialState> {
  enum class Gallery { None, Event = 13, Movie, ArtWorks, Bgm };
  struct Item : Message<Item> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Flag);
  };
  WIRE(1, Gallery, Target);
  WIRE(2, std::vector<Item>, Items);
};

struct UpdateExtraModeItem : Message<UpdateExtraModeItem> {
  WIRE(1, ExtraModeInitialState::Gallery, Target);
  WIRE(2, ExtraModeInitialState::Item, Item);
};

/// The gallery of friendship events.
struct ShinmitsuEventGallery : Message<ShinmitsuEventGallery> {
  WIRE(1, int32_t, Mode);
};

struct FriendshipGalleryRequest : Message<FriendshipGalleryRequest> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Value);
};

struct SuperArtGalleryRequest : Message<SuperArtGalleryRequest> {
  enum class BuyType { NotBuy, Buy };
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Value);
};

struct PayMedalRequest : Message<PayMedalRequest> {
  WIRE(1, int32_t, Value);
};

/// Sets the medals, for the debug menu.
struct MedalRequest : Message<MedalRequest> {
  WIRE(1, int32_t, Value);
};

struct Ka1EventGalleryRequest : Message<Ka1EventGalleryRequest> {
  WIRE(1, bool, UnlockAll);
};

struct Ka1MovieGalleryRequest : Message<Ka1MovieGalleryRequest> {
  WIRE(1, bool, UnlockAll);
};

}  // namespace Kas::Game
