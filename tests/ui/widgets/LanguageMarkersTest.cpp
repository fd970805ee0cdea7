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
  auto& own = screen.Add<UiImageMarker>();
  own.En = MakeSprite("Begin");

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

/// Buttons and words speak of what the player has in hand.
TEST_F(UiTest, SignsFollowTheHand) {
  Hid::ReloadSetting();
  Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>();
  auto set = std::make_shared<SpriteSet>();
  for (auto name : {"left", "key-a"}) set->Sprites.push_back(MakeSprite(name));
  auto& button = Scene::GetRoot().AddChild("Button");
  button.Add<Rect>();
  auto& picture = button.Add<Image>();
  picture.Sprite = MakeSprite("Menu");
  picture.GetRect().Size = {32, 32};
  auto& sign = button.Add<UiHandSign>();
  sign.Signs = Asset<SpriteSet>(std::move(set));
  sign.ForPad = "left";
  sign.ForKeys = "key-a";
  auto& words = Scene::GetRoot().AddChild("Words").Add<Label>().GetObject().Add<UiHandMarker>();
  words.ForTouch = "tap";
  words.ForKeys = "press";
  words.ForPad = "push";

  struct Case {
    Happening What;
    int64_t Id;
    const char *Sign, *Words;
    Vector2 Size;
  };
  const Case cases[] = {{Happening::TouchBegan, 1, "Menu", "tap", {32, 32}},
                        {Happening::KeyDown, int64_t(Key::Enter), "key-a", "press", {36, 18}},
                        {Happening::PadDown, 1, "left", "push", {36, 18}},
                        {Happening::TouchBegan, 2, "Menu", "push", {32, 32}}};
  for (auto& [what, id, name, text, size] : cases) {
    EventDoor::Push({what, id, {}, ""});
    Step(2);
    EXPECT_EQ(picture.GetShownSprite()->Name, name);
    EXPECT_EQ(words.GetObject().Get<Label>()->Text, text);
    EXPECT_EQ(picture.GetRect().Size, size);
  }
  EventSystem::Highlight(button);
  Step();
  EXPECT_EQ(picture.GetShownSprite()->Name, "Menu") << "whoever touches is shown no key where a choice begins";
  EventSystem::Select(None);
}

}  // namespace Kas
