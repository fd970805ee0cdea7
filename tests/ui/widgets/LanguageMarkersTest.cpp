#include "core/GameSetting.h"
#include "input/Hid.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/CustomStandaloneInputModule.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

static Asset<Sprite> MakeSprite(const std::string& name) {
  auto sprite = std::make_shared<Sprite>();
  sprite->Name = name;
  sprite->Rectangle = {0, 0, 64, 32};
  return Asset<Sprite>(std::move(sprite));
}

TEST_F(UiTest, MarkersFollowTheLanguage) {
  auto& screen = Scene::GetRoot().AddChild("Screen");
  auto& image = screen.Add<Image>();
  image.Sprite = MakeSprite("Start");
  auto& imageMarker = screen.Add<UiImageMarker>();
  imageMarker.En = MakeSprite("Begin");

  auto set = std::make_shared<SpriteSet>();
  for (auto name : {"Start", "StartEn", "Stop", "StopZhTw"}) set->Sprites.push_back(MakeSprite(name));
  auto& button = screen.AddChild("Button");
  auto& picture = button.Add<Image>();
  picture.Sprite = set->Sprites[0];
  auto& atlas = button.Add<UiAtlasMarker>();
  atlas.Atlas = Asset<SpriteSet>(std::move(set));

  auto& label = screen.AddChild("Text").Add<Label>();
  label.Text = "開始 ";
  label.Size = 40;
  label.GetObject().Add<UiTextMarker>().EnFontSize = 30;
  Step();

  struct Case {
    Master::LangType Lang;
    const char *Own, *Start, *Stop;
    float Size;
  };
  const Case cases[] = {{Master::LangType::En, "Begin", "StartEn", "Start", 30},
                        {Master::LangType::ZhTw, "Start", "Start", "StopZhTw", 40},
                        {Master::LangType::Ja, "Start", "Start", "Stop", 40}};
  for (auto& [lang, shown, start, stop, size] : cases) {
    Set(GameSetting::Lang, lang);
    atlas.SetSprite("Start");
    screen.SetActive(false);
    screen.SetActive(true);
    EXPECT_EQ(image.GetShownSprite()->Name, shown);
    EXPECT_EQ(picture.GetShownSprite()->Name, start);
    EXPECT_EQ(label.Size, size);
    EXPECT_EQ(label.Text, "開始");
    atlas.SetSprite("Stop");
    EXPECT_EQ(picture.GetShownSprite()->Name, stop);  // its own where there is none in this language
    EXPECT_TRUE(atlas.Equals("Stop"));
  }
}

/// Signs on buttons, and words, change with the device in use. In "Play with a controller", there is always a sign.
TEST_F(UiTest, ButtonSignsFollowTheDeviceInUse) {
  Hid::ReloadSetting();
  Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>();
  auto set = std::make_shared<SpriteSet>();
  for (auto name : {"left", "key-a"}) set->Sprites.push_back(MakeSprite(name));
  auto& button = Scene::GetRoot().AddChild("Button");
  button.Add<Rect>();
  auto& picture = button.Add<Image>();
  picture.Sprite = MakeSprite("Menu");
  picture.GetRect().Size = {32, 32};
  picture.Color = {0, 0, 0, 1};  // as on a lit button, where a sign would be black on black
  auto& sign = button.Add<UiButtonPrompt>();
  sign.Signs = Asset<SpriteSet>(std::move(set));
  sign.ForPad = "left";
  sign.ForKeys = "key-a";
  auto& words = Scene::GetRoot().AddChild("Words").Add<Label>().GetObject().Add<UiDeviceText>();
  words.ForTouch = "tap";
  words.ForKeys = "press";
  words.ForPad = "push";
  auto& onlyTouched = Scene::GetRoot().AddChild("Stick").Add<CanvasGroup>();
  onlyTouched.GetObject().Add<UiHiddenByPad>();

  struct Case {
    EventType Type;
    int64_t Id;
    Vector2 Position;
    const char *Words, *Sign, *ControllerSign;
  };
  using enum EventType;
  constexpr auto escape = int64_t(Key::Escape), keyA = int64_t(Key::A);
  const Case cases[] = {{PadCame, 0, {}, "push", "left", "left"},
                        {MouseMoved, 0, {5, 5}, "push", "left", "left"},  // the first move doesn't count yet
                        {MouseMoved, 0, {20, 5}, "tap", "Menu", "left"},
                        {KeyDown, keyA, {}, "press", "key-a", "key-a"},
                        {MouseMoved, 0, {20, 5}, "press", "key-a", "key-a"},
                        {MouseDown, 0, {20, 5}, "tap", "Menu", "key-a"},
                        {KeyDown, keyA, {}, "tap", "Menu", "key-a"},       // it is still held
                        {PadMoved, 1, {0.1f, 0}, "tap", "Menu", "key-a"},  // a stick at rest
                        {PadMoved, 1, {-0.9f, 0}, "push", "left", "left"},
                        {TouchBegan, 1, {}, "tap", "Menu", "left"},
                        {KeyDown, escape, {}, "tap", "Menu", "left"},  // a phone's back key, not a keyboard
                        {PadDown, 1, {}, "push", "left", "left"},
                        {PadGone, 0, {}, "tap", "Menu", "key-a"}};
  for (auto& [type, id, position, text, name, withController] : cases) {
    SCOPED_TRACE(testing::Message() << int(type) << " " << id << " " << position.X);
    InputQueue::Push({type, id, position, ""});
    Set(GameSetting::TouchEnabled, false);
    Step();
    EXPECT_EQ(picture.GetShownSprite()->Name, withController);
    Set(GameSetting::TouchEnabled, true);
    Step();
    EXPECT_EQ(picture.GetShownSprite()->Name, name);
    EXPECT_EQ(picture.GetShownColor().R, name == std::string("Menu") ? 0 : 1);
    EXPECT_EQ(words.GetObject().Get<Label>()->Text, text);
    EXPECT_EQ(onlyTouched.Alpha, text == std::string("push") ? 0 : 1)
        << "the stick on the screen is hidden while a pad is in use";
    EXPECT_EQ(picture.GetRect().Size, name == std::string("Menu") ? Vector2(32, 32) : Vector2(36, 18));
  }
  EventSystem::Highlight(button);
  Step();
  EXPECT_EQ(picture.GetShownSprite()->Name, "Menu") << "players who touch see no key on the selected button";
  EventSystem::Select(None);
}

}  // namespace Kas
