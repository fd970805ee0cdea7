#include <fmt/ranges.h>

#include "engine/platform/InputQueue.h"
#include "tests/render/CorePicture.h"

namespace Kas {

using enum Game::CoreBlendMode;

TEST_F(CorePictureTest, EachBlendModeHasItsColour) {
  SetTexture(1, LoadPicture("river"));
  SetTexture(2, LoadPicture("nao"));
  Add(0, 0, 0, 960, 544, 1);
  for (int mode = 0; mode <= int(BlendPalletFlick); ++mode) {
    float x = 20 + float(mode % 6) * 155, y = 10 + float(mode / 6) * 175;
    auto& sprite = Add(1, x, y, 140, 160, 2);
    sprite.AlphaMode = Game::CoreBlendMode(mode);
    if (mode == int(BlendColor) || mode == int(BlendNegaColor) || mode == int(BlendMonochromatic))
      std::fill(sprite.Color, sprite.Color + 4, int(0xC0A05020));
  }
  auto& gray = Add(1, 20 + 5 * 155, 10 + 2 * 175, 140, 160, 2);
  gray.PalType = 256;

  // Half-transparent orange over dark grey.
  auto makeGrey = [](uint8_t brightness) {
    Pixels pixels(8, 8);
    for (size_t i = 0; i < pixels.Bytes.size(); ++i) pixels.Bytes[i] = i % 4 == 3 ? 255 : brightness;
    return pixels;
  };
  SetTexture(3, {"grey", makeGrey(64)});
  SetTexture(4, {"white", makeGrey(255)});
  std::pair<Game::CoreBlendMode, uint32_t> patches[] = {
      {BlendAlpha, 0x395284}, {BlendAdd, 0x5972A4}, {BlendAddDirect, 0xA47259},  // it reads blue from the lowest byte
      {BlendMinus, 0x270E00}, {BlendAbs, 0x4D5872}, {BlendNegaColor, 0x876E3C}};
  Add(1, 0, 524, 960, 20, 3);
  for (float x = 0; auto& [mode, color] : patches) {
    auto& sprite = Add(1, x, 524, 20, 20, 4);
    sprite.AlphaMode = mode;
    std::fill(sprite.Color, sprite.Color + 4, int(0x803264C8));
    x += 20;
  }
  Draw();
  for (float x = 10; auto& [mode, color] : patches) {
    for (int shift : {0, 8, 16})
      EXPECT_NEAR(GetColor(x, 534) >> shift & 255, color >> shift & 255, 2) << "mode " << int(mode);
    x += 20;
  }
}

TEST_F(CorePictureTest, BadRecordsDontBlankThePicture) {
  Pixels red(8, 8);
  for (size_t i = 0; i < red.Bytes.size(); ++i) red.Bytes[i] = i % 4 == 0 || i % 4 == 3 ? 255 : 0;
  SetTexture(1, {"red", red});
  Add(1, 0, 0, 100, 100, 77);  // there is no such texture
  Add(1, 0, 0, 100, 100, SpriteManager::MovieFrame);
  Add(1, 100, 100, 100, 100, 1).AlphaMode = Game::CoreBlendMode(99);
  Add(1, 200, 100, 100, 100, 1).Pri = 1'000'000;
  auto& nowhere = Add(1, 0, 0, 100, 100, 1);
  nowhere.Pos[0].X = NAN;
  nowhere.Rotation = INFINITY;
  auto& letter = Add(1, 0, 0, 100, 100, 1);
  letter.Code = -5;
  letter.BmpNo = 200;
  frame_.Fonts = {{.Disp = Game::DrawFrame::FontDisp::On, .CNo = 5, .Type = 3, .Code = 'A'},
                  {.Disp = Game::DrawFrame::FontDisp::On, .CNo = 4000, .Code = 'A'},
                  {.Disp = Game::DrawFrame::FontDisp::On, .CNo = -1, .Code = 'A'}};
  FontControlInfoMemBlock[5].DispFlag = 1;
  Draw();
  EXPECT_EQ(GetColor(150, 150), 0xFF0000FF);
  EXPECT_EQ(GetColor(250, 150), 0xFF0000FF);
  EXPECT_EQ(Log::Lines.size(), 3u) << fmt::format("{}", fmt::join(Log::Lines, "\n"));
  Log::Lines.clear();

  counts_[1] = 1'000'000;
  Draw();  // reads no record beyond the list
}

TEST_F(CorePictureTest, ATextureReplacesTheCaptureOfItsNumber) {
  auto& manager = *SpriteManager::Instance;
  Pixels halves(8, 8);
  for (int y = 0; y < 8; ++y)
    for (int x = 0; x < 8; ++x) {
      uint8_t light = y < 4 ? 40 : 250, color[] = {light, light, light, 255};
      std::copy(color, color + 4, halves.At(x, y));
    }
  manager.CreateScreenCapture({.TexNo = 5});
  EXPECT_THROW(manager.Ka2SpotGetColor({.TexNo = 5}), std::runtime_error);
  Add(1, 0, 0, 100, 100, 5);  // isn't drawn before it is filled
  Draw();
  EXPECT_TRUE(manager.Front->Sprites.empty());
  SetTexture(5, {"halves", halves});  // takes the capture's place
  Add(1, 0, 0, 100, 100, 5);
  Draw();
  EXPECT_EQ(manager.Front->Sprites.size(), 1u);
  for (auto [x, y, color] : {std::tuple(10, 10, 250), {960, 0, 250}, {10, 543, 40}})
    EXPECT_EQ(manager.Ka2SpotGetColor({.TexNo = 5, .X = x, .Y = y}).Color.R, color) << x << "," << y;
  EXPECT_FALSE(manager.UnloadTexture(5).Error);
  EXPECT_TRUE(manager.UnloadTexture(5).Error);
  EXPECT_EQ(Log::Lines, (std::vector<std::string>{"error: SpriteManager: texture no 5 not found"}));
  Log::Lines.clear();
}

TEST_F(CorePictureTest, ButtonSignsMatchTheDeviceInUse) {
  SetTexture(1, {"hand@keys", Pixels(8, 8)});
  SetTexture(2, {"hand@pad", Pixels(8, 8)});
  struct Case {
    EventType Type;
    float StickPosition;
    const char* Sign;
  };
  for (auto& [type, stickPosition, sign] : std::vector<Case>{{EventType::PadCame, 0, "hand@pad"},
                                                             {EventType::KeyDown, 0, "hand@keys"},
                                                             {EventType::PadMoved, 0.1f, "hand@keys"},
                                                             {EventType::PadMoved, -0.9f, "hand@pad"},
                                                             {EventType::MouseDown, 0, "hand@pad"},
                                                             {EventType::PadGone, 0, "hand@keys"},
                                                             {EventType::PadDown, 0, "hand@pad"}}) {
    InputQueue::Push({type, 1, {stickPosition, 0}, {}});
    InputQueue::Latch();
    for (int texture : {1, 2}) Add(1, 0, 0, 50, 50, texture);
    Draw();
    auto& shown = SpriteManager::Instance->Front->Sprites;
    ASSERT_EQ(shown.size(), 1u) << int(type);
    EXPECT_EQ(shown[0].Texture.GetName(), sign) << int(type) << " " << stickPosition;
  }
}

TEST_F(CorePictureTest, ListsHideTheirSpritesUnlessTheyAreHeld) {
  auto& manager = *SpriteManager::Instance;
  Add(0, 0, 0, 10, 10, 0).IsPoly_ = 1;
  Add(1, 0, 0, 10, 10, 0).IsPoly_ = 1;
  Draw();
  SpriteLists none;
  manager.SetCleanAtNoDraw(true);
  manager.SetSprite(none);
  EXPECT_EQ(manager.Back->Sprites.size() + manager.Front->Sprites.size(), 2u);
  CameraManager::Instance->Set2D({.TexNo = -1, .FinalDisp = true, .FinalColor = int(0xFF000000)});
  manager.SetSprite(none);
  EXPECT_EQ(manager.Back->Sprites.size() + manager.Front->Sprites.size(), 0u);
}

TEST(SpriteShape, CornersAndTextureOfEachKind) {
  SpriteMem plain{};
  for (int i = 0; i < 4; ++i)
    plain.Pos[i] = {100.f + 64 * float(i / 2), 200.f + 32 * float(i % 2), 64.f * float(i / 2), 32.f * float(i % 2)};
  plain.FilterX_ = plain.FilterY_ = 1;
  auto makeSprite = [&](auto change) {
    auto sprite = plain;
    change(sprite);
    return sprite;
  };
  SpriteShape::Setting small{64, 32, false, true, {-4, 0, 968, 544}}, doubled{128, 64, true, false, {}};
  struct {
    const char* Description;
    SpriteMem Sprite;
    SpriteShape::Setting Setting;
    float Left, Top, Right, Bottom, LeftU, TopV, RightU, BottomV;
  } rows[] = {
      {"plain", plain, small, 100, 344, 164, 312, 0, 1, 1, 0},
      {"half a texel is left out", makeSprite([](auto& s) { s.FilterX_ = 0; }), small, 100, 344, 164, 312, 0.5f / 64, 1,
       63.5f / 64, 0},
      {"whole screen", makeSprite([](auto& s) { s.IsFullscreen_ = 1; }), small, -4, 544, 964, 0, 0, 1, 1, 0},
      {"sentinels", makeSprite([](auto& s) {
         s.Pos[2].U = s.Pos[3].U = 10000;
         s.Pos[1].V = s.Pos[3].V = 10000;
       }),
       small, 100, 344, 164, 312, 0, 1, 1, 0},
      {"mirrored", makeSprite([](auto& s) { s.Pos[2].U = s.Pos[3].U = -10000; }), small, 100, 344, 164, 312, 1, 1, 0,
       0},
      {"no extent", makeSprite([](auto& s) {
         s.IsFlashSprite_ = 1;
         for (auto& c : s.Pos) c = {100, 200, 0, 0};
       }),
       small, 100, 344, 164, 312, 0, 1, 1, 0},
      {"right patch", makeSprite([](auto& s) {
         s.IsRightPatch_ = 1;
         s.Pos[0].X = s.Pos[1].X = 150;
       }),
       small, 100, 344, 164, 312, 0, 1, 1, 0},
      {"twice as fine, whole", makeSprite([](auto& s) {
         s.FilterX_ = 0;
         s.Pos[2].U = s.Pos[3].U = 128;
       }),
       doubled, 100, 344, 164, 312, 0, 1, 1, 0},
      {"twice as fine, too large", makeSprite([](auto& s) { s.Pos[2].X = s.Pos[3].X = 228; }), doubled, 100, 344, 164,
       312, 0, 1, 1, 0},
  };
  for (auto& row : rows) {
    SpriteShape shape(row.Sprite, row.Setting);
    auto &first = shape.Corners[0], &last = shape.Corners[3];
    float actual[] = {first.Position.X, first.Position.Y, last.Position.X, last.Position.Y,
                      first.Uv.X,       first.Uv.Y,       last.Uv.X,       last.Uv.Y};
    float expected[] = {row.Left, row.Top, row.Right, row.Bottom, row.LeftU, row.TopV, row.RightU, row.BottomV};
    for (int i = 0; i < 8; ++i) EXPECT_NEAR(actual[i], expected[i], 0.001f) << row.Description << ", " << i;
  }
}

}  // namespace Kas
