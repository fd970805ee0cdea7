#pragma once

#include <memory>
#include <optional>

#include "engine/assets/UnionFileSystem.h"
#include "protocol/master/Master.h"

namespace Kas {

/// The master data: fixed tables of the current title, among them all texts of the screens. Loaded once, at start.
class G {
 public:
  static inline std::shared_ptr<const UnionFileSystem> FileSystem;  // where LoadAll reads
  /// Throws at the first error; the tables before it stay loaded.
  static void LoadAll();
  /// Loads only the program's own texts, for screens that appear before there is any content.
  static void LoadOwnTexts();

  // The tables, in the order of their files.
  template <class Row>
  static inline std::vector<Row> Table;
  static inline const auto& SceneSummaries = Table<Master::SceneSummary>;
  static inline const auto& ChapterDescs = Table<Master::ChapterDesc>;
  static inline const auto& SceneDescs = Table<Master::SceneDesc>;
  static inline const auto& DebugMenuInfos = Table<Master::DebugMenuInfo>;
  static inline const auto& FastTravelDescs = Table<Master::FastTravelDesc>;
  static inline const auto& CharacterGalleries = Table<Master::CharacterGallery>;
  static inline const auto& CharacterGalleryVoiceMessages = Table<Master::CharacterGalleryVoiceMessage>;
  static inline const auto& Characters = Table<Master::Character>;
  static inline const auto& ShinmitsuGalleries = Table<Master::ShinmitsuGallery>;
  static inline const auto& SuperArtGalleries = Table<Master::SuperArtGallery>;
  static inline const auto& SuperArtGalleryMessages = Table<Master::SuperArtGalleryMessage>;
  static inline const auto& I18nMessages = Table<Master::I18nMessage>;

  // One row. If there is none, they throw or, without errorIfNotFound, return null.
  static const Master::SceneSummary* FindSceneSummaryById(int id, bool errorIfNotFound);
  static const Master::ChapterDesc* FindChapterDescByChapter(int chapter, bool errorIfNotFound);
  static const Master::FastTravelDesc* FindFastTravelDescById(int id, bool errorIfNotFound);
  static const Master::CharacterGallery* FindCharacterGalleryById(int id, bool errorIfNotFound);
  static const Master::CharacterGalleryVoiceMessage* FindCharacterGalleryVoiceMessageById(int id, bool errorIfNotFound);
  static const Master::Character* FindCharacterById(int id, bool errorIfNotFound);
  static const Master::ShinmitsuGallery* FindShinmitsuGalleryById(int id, bool errorIfNotFound);
  static const Master::ShinmitsuGallery* FindShinmitsuGalleryByCharacterId(int id, bool errorIfNotFound);
  static const Master::SuperArtGallery* FindSuperArtGalleryById(int id, bool errorIfNotFound);
  static const Master::SuperArtGalleryMessage* FindSuperArtGalleryMessageById(int id, bool errorIfNotFound);

  // All rows with a key, in the order of their files.
  template <class Row>
  using List = std::vector<const Row*>;
  static const List<Master::SceneSummary>& FindSceneSummaryByChapter(int chapter, bool errorIfNotFound);
  static const List<Master::SceneDesc>& FindSceneDescByChapter(int chapter, bool errorIfNotFound);
  static const List<Master::I18nMessage>& FindI18nMessageById(const std::string& id, bool errorIfNotFound);

  // Texts in the current language. If there is none, they throw or, without errorIfNotFound, return an empty one.
  static std::string FindCharacterNameById(int id, bool errorIfNotFound = true);
  static std::string FindCharacterGalleryVoiceDescById(int id, bool errorIfNotFound = true);
  static std::string FindSuperArtGalleryDescById(int id, bool errorIfNotFound = true);

  /// The text with this variant, else the one without a variant, else the id itself or, with nullIfNotFound, none.
  static std::optional<std::string> ResolveMessage(std::string_view tag, std::string_view id,
                                                   std::string_view variant = "", bool nullIfNotFound = false);
};

}  // namespace Kas
