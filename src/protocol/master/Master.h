#pragma once

#include "protocol/Message.h"

/// The rows of the master data tables.
namespace Kas::Master {

enum class LangType { Ja, ZhTw, En };

/// One localised text.
struct I18nMessage : Message<I18nMessage> {
  WIRE(1, std::string, Id);  // shared by the rows of all languages and variants
  WIRE(2, std::string, Text);
  WIRE(3, std::string, Tag);      // the group of texts: "T" for the UI
  WIRE(4, std::string, Variant);  // empty for the default one
  WIRE(5, LangType, Lang);
};

/// A scene of the story, for the debug tools.
struct SceneSummary : Message<SceneSummary> {
  WIRE(1, int32_t, Id);
  WIRE(2, std::string, OriginalFilename);
  WIRE(3, int32_t, Chapter);
  WIRE(4, int32_t, Scene);
  WIRE(5, int32_t, Subscene);
  WIRE(6, std::string, SceneName);
  WIRE(7, std::string, Desc);
};

struct ChapterDesc : Message<ChapterDesc> {
  WIRE(1, int32_t, Chapter);
  WIRE(2, std::string, Name);
};

struct SceneDesc : Message<SceneDesc> {
  WIRE(1, int32_t, Chapter);
  WIRE(2, int32_t, Scene);
  WIRE(3, std::string, Name);
};

struct DebugMenuInfo : Message<DebugMenuInfo> {
  WIRE(1, std::string, Name);
  WIRE(2, std::string, Action);
  WIRE(4, std::string, Shortcut);
};

/// A place of the fast-travel map. At some points of the story, the player arrives there by a door: in chapter 1, bit i
/// of Flag1a stands for story progress i, and bit i of Flag1b for progress 30 + i in title 1, or 100 + i in title 2.
struct FastTravelDesc : Message<FastTravelDesc> {
  WIRE(1, int32_t, Id);
  WIRE(2, bool, Permanent);  // listed even if nobody is there
  WIRE(3, int32_t, Order);
  WIRE(4, int32_t, Parent);  // above 0, the place that it belongs to
  WIRE(5, int32_t, From);    // these three describe the door
  WIRE(6, int32_t, Door);
  WIRE(7, int32_t, Start);
  WIRE(8, int32_t, Flag1a);
  WIRE(9, int32_t, Flag1b);
  WIRE(10, int32_t, Flag2a);
  WIRE(11, int32_t, Flag2b);
  WIRE(12, int32_t, Flag3a);
  WIRE(13, int32_t, Flag3b);
  WIRE(14, int32_t, Flag4a);
  WIRE(15, int32_t, Flag4b);
  WIRE(16, int32_t, Flag5a);
  WIRE(17, int32_t, Flag5b);
  WIRE(18, int32_t, Flag6a);
  WIRE(19, int32_t, Flag6b);
};

struct CharacterGallery : Message<CharacterGallery> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, CharacterId);
  WIRE(3, int32_t, Chapter);
  WIRE(4, std::string, ImageName);
  WIRE(5, int32_t, VoiceMessageId);  // of the CharacterGalleryVoiceMessage
  WIRE(6, std::string, VoiceName);
  WIRE(7, int32_t, SortId);
};

struct CharacterGalleryVoiceMessage : Message<CharacterGalleryVoiceMessage> {
  WIRE(1, int32_t, Id);
  WIRE(2, std::string, Ja);
  WIRE(3, std::string, En);
  WIRE(4, std::string, ZhTw);
};

struct Character : Message<Character> {
  WIRE(1, int32_t, Id);
  WIRE(2, std::string, Name);  // Japanese
  WIRE(3, std::string, NameEn);
  WIRE(4, std::string, NameZhTw);
};

struct ShinmitsuGallery : Message<ShinmitsuGallery> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, CharacterId);
  WIRE(3, std::vector<int32_t>, ScriptIds);  // the character's events, in order
  WIRE(4, int32_t, ImageY);
  WIRE(5, int32_t, ImageX);
};

struct SuperArtGallery : Message<SuperArtGallery> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, MessageId);  // of the SuperArtGalleryMessage
  WIRE(3, std::string, ImageName);
  WIRE(4, int32_t, Price);  // in beads or tokens
};

struct SuperArtGalleryMessage : Message<SuperArtGalleryMessage> {
  WIRE(1, int32_t, Id);
  WIRE(2, std::string, Ja);
  WIRE(3, std::string, En);
  WIRE(4, std::string, ZhTw);
};

}  // namespace Kas::Master
