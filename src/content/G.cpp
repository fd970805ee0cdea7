#include "content/G.h"

#include <fmt/format.h>

#include <set>
#include <unordered_map>

#include "content/PbFile.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "engine/Log.h"
#include "engine/scene/Template.h"

namespace Kas {
namespace {

template <class Member>
struct MemberOf;
template <class RowType, class KeyType>
struct MemberOf<KeyType RowType::*> {
  using Row = RowType;
  using Key = KeyType;
};

/// "Character" for Master::Character.
template <class Row>
std::string_view GetTypeName() {
  return std::string_view(Row::GetMessageType().Name).substr(sizeof("Master.") - 1);
}

/// The rows of a table by one of their fields.
template <auto Field>
struct Index {
  using Row = typename MemberOf<decltype(Field)>::Row;
  using Key = typename MemberOf<decltype(Field)>::Key;
  static inline std::unordered_map<Key, G::List<Row>> Rows;

  static const G::List<Row>& FindAll(const Key& key, bool errorIfNotFound, std::string_view name) {
    static const G::List<Row> none;
    auto found = Rows.find(key);
    if (found != Rows.end()) return found->second;
    if (errorIfNotFound)
      throw std::out_of_range(fmt::format("{} が見つかりません。 {} = {}", GetTypeName<Row>(), name, key));
    return none;
  }
  static const Row* Find(const Key& key, bool errorIfNotFound, std::string_view name) {
    auto& rows = FindAll(key, errorIfNotFound, name);
    return rows.empty() ? nullptr : rows[0];
  }

  static void Build() {
    Rows.clear();
    for (auto& row : G::Table<Row>) Rows[row.*Field].push_back(&row);
  }
  static void BuildUnique(std::string_view name) {
    Rows.clear();
    for (auto& row : G::Table<Row>) {
      auto& rows = Rows[row.*Field];
      if (!rows.empty()) {
        auto message = fmt::format("{}がかぶっています, Type={}, ID={}", name, GetTypeName<Row>(), row.*Field);
        Log::Error("{}", message);
        throw std::invalid_argument(message);
      }
      rows.push_back(&row);
    }
  }
};

/// The files of each table: "any/folder/ka1_Character.pb" belongs to Character.
std::unordered_map<std::string, std::vector<std::string>> FindFiles(const IFileSystem& files) {
  std::unordered_map<std::string, std::vector<std::string>> filesByTable;
  for (auto& path : files.GetFiles()) {
    if (!path.ends_with(".pb") || !files.Exists(path)) continue;
    auto start = path.rfind('_') + 1, end = path.size() - 3;
    if (start == 0 || start >= end || path.find('.', start) != end) continue;
    filesByTable[path.substr(start, end - start)].push_back(path);
  }
  return filesByTable;
}

template <class Row, auto... Keys>
void Load(const std::unordered_map<std::string, std::vector<std::string>>& files) {
  auto& rows = G::Table<Row>;
  (Index<Keys>::Rows.clear(), ...);  // they point to the old rows
  rows.clear();
  auto found = files.find(std::string(GetTypeName<Row>()));
  if (found == files.end()) return;
  for (auto& path : found->second) {
    try {
      PbFile::ReadPbList(G::FileSystem->ReadAllBytes(path), rows);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
  }
  if (rows.empty()) Log::Error("no items found for {}", GetTypeName<Row>());
}

/// Adds the program's own texts where the content has none, those of the current title first.
void AddOwnTexts() {
  for (auto& name : {Templates::Look, std::string("common")}) {
    auto file = "texts/" + name + ".pb";
    if (!Files::Find(file)) continue;
    auto& texts = G::Table<Master::I18nMessage>;
    std::set<std::pair<std::string, Master::LangType>> existing;
    for (auto& text : texts)
      if (text.Tag == "T" && text.Variant.empty()) existing.emplace(text.Id, text.Lang);
    std::vector<Master::I18nMessage> ownTexts;
    PbFile::ReadPbList(Files::Read(file), ownTexts);
    for (auto& text : ownTexts)
      if (!existing.contains({text.Id, text.Lang})) texts.push_back(std::move(text));
  }
}

template <class Row>
std::string Translate(const Row* row, std::string Row::*japanese, std::string Row::*english,
                      std::string Row::*chinese) {
  if (!row) return "";
  switch (GameSetting::Lang) {
    case Master::LangType::Ja:
      return row->*japanese;
    case Master::LangType::En:
      return row->*english;
    case Master::LangType::ZhTw:
      return row->*chinese;
  }
  return "";
}

}  // namespace

using namespace Master;

void G::LoadAll() {
  auto files = FindFiles(*FileSystem);
  Load<SceneSummary, &SceneSummary::Id, &SceneSummary::Chapter>(files);
  Index<&SceneSummary::Id>::BuildUnique("Id");
  Index<&SceneSummary::Chapter>::Build();
  Load<ChapterDesc, &ChapterDesc::Chapter>(files);
  Index<&ChapterDesc::Chapter>::BuildUnique("Chapter");
  Load<SceneDesc, &SceneDesc::Chapter>(files);
  Index<&SceneDesc::Chapter>::Build();
  Load<DebugMenuInfo>(files);
  Load<FastTravelDesc, &FastTravelDesc::Id>(files);
  Index<&FastTravelDesc::Id>::BuildUnique("Id");
  Load<CharacterGallery, &CharacterGallery::Id>(files);
  Index<&CharacterGallery::Id>::BuildUnique("Id");
  Load<CharacterGalleryVoiceMessage, &CharacterGalleryVoiceMessage::Id>(files);
  Index<&CharacterGalleryVoiceMessage::Id>::BuildUnique("Id");
  Load<Character, &Character::Id>(files);
  Index<&Character::Id>::BuildUnique("Id");
  Load<ShinmitsuGallery, &ShinmitsuGallery::Id, &ShinmitsuGallery::CharacterId>(files);
  Index<&ShinmitsuGallery::Id>::BuildUnique("Id");
  Index<&ShinmitsuGallery::CharacterId>::BuildUnique("CharacterId");
  Load<SuperArtGallery, &SuperArtGallery::Id>(files);
  Index<&SuperArtGallery::Id>::BuildUnique("Id");
  Load<SuperArtGalleryMessage, &SuperArtGalleryMessage::Id>(files);
  Index<&SuperArtGalleryMessage::Id>::BuildUnique("Id");
  Load<I18nMessage, &I18nMessage::Id>(files);
  LoadOwnTexts();
}

void G::LoadOwnTexts() {
  AddOwnTexts();
  Index<&I18nMessage::Id>::Build();
  TextMarker::Resolve.Set(
      [](const std::string& id, const std::string& variant) { return *ResolveMessage("T", id, variant); });
}

const SceneSummary* G::FindSceneSummaryById(int id, bool errorIfNotFound) {
  return Index<&SceneSummary::Id>::Find(id, errorIfNotFound, "Id");
}
const ChapterDesc* G::FindChapterDescByChapter(int chapter, bool errorIfNotFound) {
  return Index<&ChapterDesc::Chapter>::Find(chapter, errorIfNotFound, "Chapter");
}
const FastTravelDesc* G::FindFastTravelDescById(int id, bool errorIfNotFound) {
  return Index<&FastTravelDesc::Id>::Find(id, errorIfNotFound, "Id");
}
const CharacterGallery* G::FindCharacterGalleryById(int id, bool errorIfNotFound) {
  return Index<&CharacterGallery::Id>::Find(id, errorIfNotFound, "Id");
}
const CharacterGalleryVoiceMessage* G::FindCharacterGalleryVoiceMessageById(int id, bool errorIfNotFound) {
  return Index<&CharacterGalleryVoiceMessage::Id>::Find(id, errorIfNotFound, "Id");
}
const Character* G::FindCharacterById(int id, bool errorIfNotFound) {
  return Index<&Character::Id>::Find(id, errorIfNotFound, "Id");
}
const ShinmitsuGallery* G::FindShinmitsuGalleryById(int id, bool errorIfNotFound) {
  return Index<&ShinmitsuGallery::Id>::Find(id, errorIfNotFound, "Id");
}
const ShinmitsuGallery* G::FindShinmitsuGalleryByCharacterId(int id, bool errorIfNotFound) {
  return Index<&ShinmitsuGallery::CharacterId>::Find(id, errorIfNotFound, "CharacterId");
}
const SuperArtGallery* G::FindSuperArtGalleryById(int id, bool errorIfNotFound) {
  return Index<&SuperArtGallery::Id>::Find(id, errorIfNotFound, "Id");
}
const SuperArtGalleryMessage* G::FindSuperArtGalleryMessageById(int id, bool errorIfNotFound) {
  return Index<&SuperArtGalleryMessage::Id>::Find(id, errorIfNotFound, "Id");
}
const G::List<SceneSummary>& G::FindSceneSummaryByChapter(int chapter, bool errorIfNotFound) {
  return Index<&SceneSummary::Chapter>::FindAll(chapter, errorIfNotFound, "Chapter");
}
const G::List<SceneDesc>& G::FindSceneDescByChapter(int chapter, bool errorIfNotFound) {
  return Index<&SceneDesc::Chapter>::FindAll(chapter, errorIfNotFound, "Chapter");
}
const G::List<I18nMessage>& G::FindI18nMessageById(const std::string& id, bool errorIfNotFound) {
  return Index<&I18nMessage::Id>::FindAll(id, errorIfNotFound, "Id");
}

std::string G::FindCharacterNameById(int id, bool errorIfNotFound) {
  return Translate(FindCharacterById(id, errorIfNotFound), &Character::Name, &Character::NameEn, &Character::NameZhTw);
}
std::string G::FindCharacterGalleryVoiceDescById(int id, bool errorIfNotFound) {
  using Row = CharacterGalleryVoiceMessage;
  return Translate(FindCharacterGalleryVoiceMessageById(id, errorIfNotFound), &Row::Ja, &Row::En, &Row::ZhTw);
}
std::string G::FindSuperArtGalleryDescById(int id, bool errorIfNotFound) {
  using Row = SuperArtGalleryMessage;
  return Translate(FindSuperArtGalleryMessageById(id, errorIfNotFound), &Row::Ja, &Row::En, &Row::ZhTw);
}

std::optional<std::string> G::ResolveMessage(std::string_view tag, std::string_view id, std::string_view variant,
                                             bool nullIfNotFound) {
  const I18nMessage* fallback = nullptr;
  std::string key(id);
  for (auto* row : FindI18nMessageById(key, false)) {
    if (row->Tag != tag || row->Lang != GameSetting::Lang) continue;
    if (row->Variant == variant) return row->Text;
    if (row->Variant.empty()) fallback = row;
  }
  if (fallback) return fallback->Text;
  return nullIfNotFound ? std::nullopt : std::optional(key);
}

}  // namespace Kas
