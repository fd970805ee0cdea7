#include "engine/graphics/BakedGlyphs.h"
#include "engine/graphics/FontFile.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/graphics/QuadBatch.h"
#include "engine/graphics/TextLayout.h"
#include "engine/platform/Platform.h"
#include "tests/Picture.h"

namespace Kas {

TEST(TextLayout, BreaksLinesAsEachLanguageWants) {
  struct {
    std::string_view Text;
    float Width;  // in full-width characters
    std::vector<std::string_view> Lines;
  } rows[] = {
      {"ならんでいるぬの。", 8, {"ならんでいるぬ", "の。"}},               // no stop at a line's start
      {"彼は「藍」と言った", 3, {"彼は", "「藍」", "と言っ", "た"}},       // no bracket at its end
      {"だが……違う", 3, {"だが", "……違", "う"}},                           // dots stay together
      {"The ninth blue", 5, {"The ninth ", "blue"}},                       // between words; the space stays at the end
      {"One thing more falls out", 10, {"One thing more ", "falls out"}},  // no single word in the last line
      {"村だ！　川も", 3, {"村だ！　", "川も"}},
      {"well-known cloth", 4, {"well-", "known ", "cloth"}},
      {"Incomprehensible", 3, {"Incom", "prehe", "nsible"}},  // a word longer than its line
      {"藍color染め", 4, {"藍color", "染め"}},
      {"一枚だけ。もう、さわらない。", 13, {"一枚だけ。もう、", "さわらない。"}},     // no short last line
      {"え、ここもうさわらない。", 11, {"え、ここもうさわらな", "い。"}},             // unless the first gets short
      {"読んだところを飛ばす。はい。", 9, {"読んだところを", "飛ばす。はい。"}},      // words stay whole
      {"読んだところを飛ばすのは、楽。", 9, {"読んだところを飛ば", "すのは、楽。"}},  // unless it takes another line
      {"一枚だけ。\nもう、い", 9, {"一枚だけ。", "もう、い"}},
      {"一枚だけ。\nもう、い", 8, {"一枚だけ。", "もう、い"}},
      {"一\n\n二", 9, {"一", "", "二"}},
      {"", 9, {""}},
  };
  TextStyle style{.Font = Asset<Font>::Get("jp"), .Size = 10};
  for (auto& row : rows) {
    style.Width = row.Width * 10;
    TextLayout layout(row.Text, style);
    std::vector<std::string_view> lines;
    auto getPosition = [&](uint32_t index) {
      return index < layout.GetCharacters().size() ? layout.GetCharacters()[index].TextPosition : row.Text.size();
    };
    for (auto& line : layout.GetLines())
      lines.push_back(row.Text.substr(getPosition(line.First), getPosition(line.End) - getPosition(line.First)));
    EXPECT_EQ(lines, row.Lines) << row.Text;
    EXPECT_LE(layout.GetWidth(), style.Width + 0.1f);
  }
}

TEST(TextLayout, ReadsColoursAndSurvivesDamage) {
  TextStyle style{.Font = Asset<Font>::Get("jp"), .Size = 10};
  TextLayout layout("a<color=#FF0000>b<color=#00FF0080>c</color>d</color>e", style);
  std::vector<uint32_t> colors;
  for (auto& character : layout.GetCharacters()) colors.push_back(character.HasColor ? character.Color : 0);
  EXPECT_EQ(colors, (std::vector<uint32_t>{0, 0xFF0000FF, 0x8000FF00, 0xFF0000FF, 0}));
  for (std::string_view text : {"1 < 2", "<color=", "<color=red>", "</color>", "\xE8\x97", "\xFF\xFE", "<"})
    EXPECT_FALSE(TextLayout(text, style).GetCharacters().empty()) << text;
  EXPECT_EQ(TextLayout("<color=#FF0000>b", {.Font = style.Font, .HasTags = false}).GetCharacters().size(), 16u);
  EXPECT_NEAR(style.Font->GetWidth("藍藍", 10), 20, 0.01);
}

/// The file is a bitmap font without a name.
TEST(FontFile, AnUnusableFontIsRefused) {
  auto file = Platform::Get().GetDataFolder() / "pixels.bdf";
  std::string_view font =
      "STARTFONT 2.1\nFONT x\nSIZE 8 75 75\nFONTBOUNDINGBOX 8 1 0 0\nCHARS 1\nSTARTCHAR A\nENCODING 65\n"
      "SWIDTH 500 0\nDWIDTH 8 0\nBBX 8 1 0 0\nBITMAP\nFF\nENDCHAR\nENDFONT\n";
  ReplaceFile(file, font);
  for (auto face : {"", "Noto Sans"}) EXPECT_THROW(FontFile({file, 0, font.size()}, face), std::runtime_error);
}

TEST(BakedGlyphs, ADamagedFileHasNoLetters) {
  auto file = Platform::Get().GetDataFolder() / "damaged.glyphs";
  auto undamaged = BakedGlyphs::Write({{U'A', Pixels(4, 3, 1)}});
  auto find = [&](const std::string& bytes) {
    ReplaceFile(file, bytes);
    return BakedGlyphs(MappedFile(FileRange{file, 0, bytes.size()})).Find(U'A').Bytes.size();
  };
  EXPECT_EQ(find(undamaged), 12u);
  EXPECT_EQ(find(undamaged.substr(0, undamaged.size() - 1)), 0u);
  EXPECT_EQ(find(undamaged.substr(0, 9)), 0u);
  constexpr size_t offset = 8, size = 12;  // of its only glyph
  for (size_t at : {offset, size}) {
    auto damaged = undamaged;
    damaged.replace(at, 4, "\xFF\xFF\xFF\xFF");
    EXPECT_EQ(find(damaged), 0u);
  }
}

class TextPictureTest : public PictureTest {};

TEST_F(TextPictureTest, StaysSharpInAllSizes) {
  QuadBatch batch;
  auto gather = [&] {
    batch.Clear();
    float y = 400;
    for (float size : {26.f, 30.f, 34.f, 38.f, 44.f, 60.f, 92.f}) {
      TextLayout text("藍染めの響き Blue", {.Font = Asset<Font>::Get(size > 50 ? "jp-bold" : "jp"), .Size = size});
      batch.Add(text, Placement::Of({10, y}), {.Outline = {0.7f, 0.2f, 0.1f, 1}, .OutlineWidth = size > 80 ? 0.3f : 0});
      y -= size * 1.25f;
    }
  };
  gather();
  GlyphMaker::WaitForGlyphs();
  gather();
  EXPECT_FALSE(batch.LacksGlyphs());
  batch.Draw({0, 0, 720, 408});  // as on a screen 1280 pixels wide
}

}  // namespace Kas
