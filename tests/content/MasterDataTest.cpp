#include <gtest/gtest.h>

#include "content/PbFile.h"
#include "core/GameSetting.h"
#include "tests/SceneTest.h"
#include "tests/content/MasterTables.h"

namespace Kas {
namespace {

using namespace Master;

template <class Row>
std::string MakeTable(const std::vector<Row>& rows) {
  std::string file("C\3xyz", 5);
  for (auto& row : rows) {
    auto bytes = Dump(row);
    file += {char(bytes.size()), 0, 0, 0};
    file += bytes;
  }
  return file;
}

class MasterDataTest : public SceneTest {
 protected:
  ~MasterDataTest() override { MasterTables().Load(); }

  MasterTables tables_;
};

I18nMessage MakeText(std::string id, std::string text, std::string variant, LangType language, std::string tag = "T") {
  I18nMessage message;
  message.Id = id, message.Text = text, message.Variant = variant, message.Lang = language, message.Tag = tag;
  return message;
}

TEST_F(MasterDataTest, ATextIsFoundByLanguageAndVariant) {
  tables_.AddFile("a/x_I18nMessage.pb",
                  MakeTable<I18nMessage>(
                      {MakeText("A", "one", "", LangType::En), MakeText("A", "two", "f", LangType::En),
                       MakeText("B", "日本語", "", LangType::Ja), MakeText("閉じる", "Shut", "f", LangType::En)}));
  tables_.AddFile("b/y_I18nMessage.pb", MakeTable<I18nMessage>({MakeText("A", "other", "", LangType::En, "U"),
                                                                MakeText("A", "three", "", LangType::En)}));
  tables_.Load();
  Set(GameSetting::Lang, LangType::En);
  EXPECT_EQ(G::ResolveMessage("T", "A", "f"), "two");
  EXPECT_EQ(G::ResolveMessage("T", "A", "m"), "three");
  EXPECT_EQ(G::ResolveMessage("T", "A"), "one");
  EXPECT_EQ(G::ResolveMessage("T", "B"), "B");
  EXPECT_EQ(G::ResolveMessage("T", "閉じる", "f"), "Shut");
  EXPECT_EQ(G::ResolveMessage("T", "閉じる"), "Close") << "the program's own text is found";
  EXPECT_EQ(G::ResolveMessage("T", "B", "", true), std::nullopt);
}

TEST_F(MasterDataTest, RowsAreFoundByKey) {
  SceneDesc first, second;
  first.Chapter = second.Chapter = 3;
  first.Name = "first", second.Name = "second";
  Character nao;
  nao.Id = 7, nao.Name = "ナオ", nao.NameEn = "Nao";
  tables_.AddFile("x_SceneDesc.pb", MakeTable<SceneDesc>({first, second}));
  tables_.AddFile("x_Character.pb", MakeTable<Character>({nao}));
  tables_.AddFile("x_Scene_Summary.pb", "not read");
  tables_.AddFile("static_x/SceneSummary.pb", "not read");
  tables_.Load();
  ASSERT_EQ(G::FindSceneDescByChapter(3, true).size(), 2u);
  EXPECT_EQ(G::FindSceneDescByChapter(3, true)[1]->Name, "second");
  EXPECT_TRUE(G::FindSceneDescByChapter(4, false).empty());
  EXPECT_EQ(G::FindCharacterNameById(7), "ナオ");
  Set(GameSetting::Lang, LangType::ZhTw);
  EXPECT_EQ(G::FindCharacterNameById(7), "");
  EXPECT_EQ(G::FindCharacterById(8, false), nullptr);
  try {
    G::FindCharacterNameById(8);
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_STREQ(error.what(), "Character が見つかりません。 Id = 8");
  }
}

TEST_F(MasterDataTest, ADuplicateKeyIsRefused) {
  Character nao;
  nao.Id = 7;
  tables_.AddFile("x_Character.pb", MakeTable<Character>({nao, nao}));
  EXPECT_THROW(tables_.Load(), std::invalid_argument);
  EXPECT_EQ(std::exchange(Log::Lines, {}), std::vector<std::string>{"error: Idがかぶっています, Type=Character, ID=7"});
}

TEST(PbFileTest, SplitsRecordsAndRefusesDamagedFiles) {
  using namespace std::string_literals;
  EXPECT_TRUE(PbFile::SplitRecords("C\0"s).empty());
  EXPECT_EQ(PbFile::SplitRecords("C\1h\2\0\0\0ab\0\0\0\0more"s), std::vector<std::string_view>{"ab"});
  for (auto& damaged : {""s, "D\0"s, "C"s, "C\5hea"s, "C\0\1\0"s, "C\0\xFF\xFF\xFF\xFF"s, "C\0\3\0\0\0ab"s})
    EXPECT_THROW(PbFile::SplitRecords(damaged), std::exception) << damaged;
}

}  // namespace
}  // namespace Kas
