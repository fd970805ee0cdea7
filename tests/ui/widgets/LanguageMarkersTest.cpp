#include "core/GameSetting.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

static Asset<Sprite> MakeSprite(const std::string& name) {
  auto sprite = std::make_shared<Sprite>();
  sprite->Name = name;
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

}  // namespace Kas
