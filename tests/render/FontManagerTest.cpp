#include "core/GameSetting.h"
#include "render/FontManager.h"
#include "tests/render/CorePicture.h"

namespace Kas {

class FontManagerTest : public CorePictureTest {
 protected:
  FontManagerTest() {
    Game::FontTypeInfos::FontTypeInfo plain{.Zoom = 10, .FCol1 = -1, .FCol2 = -1, .BCol = int(0xFF602010)};
    auto framed = plain, golden = plain;
    framed.Waku = 3;
    golden.Waku = 4;
    golden.FCol2 = int(0xFF30A0FF);
    FontManager::Instance->LoadFontTypeInfo({plain, framed, golden});
  }

  FontControlInfoMem& AddBox(int number, float x, float y) {
    auto& box = FontControlInfoMemBlock[number] = {};
    box.Alpha = 255;
    box.DispFlag = 1;
    box.SpriteFlag_ = 1;
    box.SpritePri = 200;
    box.OffsetPos[0] = x;
    box.OffsetPos[1] = y;
    return box;
  }

  /// Writes a text as the core does: each glyph at a position of its own, by the widths that we report.
  void Write(int box, int type, std::u16string_view text, int bitmap = 0) {
    float x = 0;
    std::map<int, float> widths;
    auto infos = FontManager::Instance->MakeGlyphInfo();
    for (auto& glyph : infos[size_t(bitmap)].Glyphs)
      widths[glyph.Codepoint] = float(glyph.LeftPad + glyph.Width + glyph.RightPad);
    for (char16_t code : text) {
      frame_.Fonts.push_back({.No = int(frame_.Fonts.size()),
                              .Disp = Game::DrawFrame::FontDisp::On,
                              .CNo = box,
                              .Type = type,
                              .SizeX = 1,
                              .Alpha = 255,
                              .Xy = {x, 0},
                              .Scale = {.X = 1, .Y = 1},
                              .Code = code,
                              .BmpNo = bitmap});
      x += widths.contains(code) ? widths[code] : bitmap ? 49 : 31;
    }
  }
};

TEST_F(FontManagerTest, TextBoxesShowThreeLanguages) {
  SetTexture(1, LoadPicture("dyehouse"));
  Add(0, -4, 0, 968, 544, 1);
  AddBox(0, 60, 60);
  Write(0, 0, u"九枚目の布は、まだ白い。");
  AddBox(1, 60, 110);
  Write(1, 1, u"Nobody remembers the ninth house.");
  AddBox(2, 60, 160);
  Write(2, 2, u"第九種藍，直到今天仍是白的。骨");
  AddBox(3, 60, 230);
  Write(3, 2, u"反論！", 1);
  AddBox(4, 60, 320).Alpha = 100;
  Write(4, 1, u"半分だけ見える");
  for (int i = 0; i < 4; ++i) {
    auto& letter = Add(1, 0, 0, 0, 0, 0);
    letter.Code = u"藍色Ag"[i];
    letter.IsAutosize_ = 1;
    letter.BmpNo = uint8_t(i % 2);
    letter.FontCx = 500 + float(i) * 90;
    letter.FontCy = 300;
    letter.FontW = letter.FontH = 60;
    letter.Scale = 1.5f;
    letter.FontRotation = float(i) * 15;
    std::fill(letter.FontOutlineColor, letter.FontOutlineColor + 4, 255);
    std::fill(letter.Color, letter.Color + 4, int(0xFF2B40B5));
  }
  Draw();
  auto picture = Device::ReadScreen();
  auto hasColor = [&](int x, int y, uint32_t color) {
    for (int i = 0; i < 60 * 60; ++i)
      if (picture.GetColor(x + i % 60, 540 - y - i / 60) == color) return true;
    return false;
  };
  for (int y : {50, 100}) EXPECT_TRUE(hasColor(70, y, 0xFFFFFFFF)) << y;
  for (int x : {500, 590, 680, 780}) EXPECT_TRUE(hasColor(x, 280, 0xFF2B40B5)) << x;
}

/// The core places each glyph by the widths that we report.
TEST_F(FontManagerTest, LettersAreAsWideAsTheyAreDrawn) {
  auto& manager = *FontManager::Instance;
  for (auto [language, size] : {std::pair{Master::LangType::Ja, 31.f}, {Master::LangType::En, 23.f}}) {
    Set(GameSetting::Lang, language);
    manager.SetLanguage(language);
    auto infos = manager.MakeGlyphInfo();
    for (auto& letter : infos[0].Glyphs) {
      if (letter.Codepoint != 'm') continue;
      float drawn = manager.MainFont->GetFallbacks().at(0)->FindGlyph('m')->Advance * size;
      EXPECT_NEAR(float(letter.LeftPad + letter.Width + letter.RightPad), drawn, 3);
    }
  }
  manager.SetLanguage(GameSetting::Lang);
}

}  // namespace Kas
