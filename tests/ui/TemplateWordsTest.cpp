#include <map>
#include <set>

#include "content/G.h"
#include "core/GameSetting.h"
#include "engine/assets/XmlFile.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiSpace.h"
#include "tests/ui/MainUiTest.h"
#include "ui/AppCanvasScalerRect.h"
#include "ui/IGameView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// All that a title's screens are made of, by their names. What is only a part of others is left out.
static std::map<std::string, std::unique_ptr<Object>> LoadTemplates(std::string_view look) {
  std::map<std::string, std::unique_ptr<Object>> templates;
  for (auto& file : std::filesystem::recursive_directory_iterator("assets/templates")) {
    auto name = std::filesystem::relative(file.path(), "assets/templates").replace_extension().string();
    if (!file.is_regular_file() || name.starts_with(look == "blue" ? "car/" : "blue/")) continue;
    try {
      templates[name] = Templates::Load(name);
    } catch (const XmlError&) {
    }
  }
  return templates;
}

/// Whatever content is played, the program's own screens speak the player's language.
TEST_F(MainUiTest, TheProgramTranslatesItsTemplates) {
  Set(G::FileSystem, std::make_shared<UnionFileSystem>(UnionFileSystem::Members()));
  std::set<std::string> missing, inBlue;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    G::LoadAll();
    for (auto& [name, root] : LoadTemplates(look)) {
      bool isOfSecond = name.starts_with("car/") || name.find("Ka2") != name.npos;
      for (auto& marker : root->GetAllBelow<UiTextMarker>()) {
        auto label = marker->GetObject().Get<Label>();
        if (!label || label->Text.empty() || marker->FontSizeOnly) continue;
        for (auto language : {Master::LangType::En, Master::LangType::ZhTw}) {
          Set(GameSetting::Lang, language);
          if (G::ResolveMessage("T", label->Text, marker->Variant, true)) continue;
          // A screen without a title in its name may belong to either.
          auto word = fmt::format("{}: {} ({})", name, label->Text, int(language));
          if (look == "blue") inBlue.insert(word);
          else if (isOfSecond || inBlue.contains(word)) missing.insert(word);
        }
      }
    }
  }
  for (auto& word : missing) ADD_FAILURE() << word;
}

/// By its anchors, and those of all that it lies in. Such a one is as large as the part of a window that all have.
static bool FillsItsScreen(Ref<Object> object) {
  for (; object; object = object->GetParent()) {
    auto rect = object->Get<Rect>();
    if (rect->AnchorMin != Vector2{0, 0} || rect->AnchorMax != Vector2{1, 1} || rect->Size != Vector2{}) return false;
    if (object->Get<IGameView>()) return true;
  }
  return false;
}

/// Windows are up to 4:3, and some are much wider: a ground that ends there shows the game behind it.
TEST_F(MainUiTest, WhatFillsTheScreenFillsHighAndWideWindowsToo) {
  constexpr float highest = UiSpace::Width * 3 / 4, widest = UiSpace::Height * 12 / 5;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    for (auto& [name, root] : LoadTemplates(look))
      for (auto& image : root->GetAllBelow<Image>()) {
        auto& rect = image->GetRect();
        EXPECT_FALSE(image->Color.A > 0 && FillsItsScreen(image->GetObject()))
            << name << ": " << image->GetObject().Name << " ends where the window goes on";
        constexpr Vector2 middle{0.5f, 0.5f};
        auto growing = image->GetObject().Get<GrowsToScreen>();
        bool isInMiddle = rect.AnchorMin.X == middle.X && rect.AnchorMax.X == middle.X;
        if (!isInMiddle || rect.Size.X < UiSpace::Width) continue;
        EXPECT_TRUE(rect.Size.X >= widest || image->GoesOn || growing) << name << ": " << image->GetObject().Name;
        if (rect.AnchorMin != middle || rect.AnchorMax != middle || rect.Size.Y < UiSpace::Height) continue;
        EXPECT_TRUE(rect.Size.Y >= highest || image->GoesOn) << name << ": " << image->GetObject().Name;
      }
  }
}

/// Otherwise a wheel pushes words away that have room enough.
TEST_F(MainUiTest, TextsScrollOnlyAsFarAsTheyGo) {
  int count = 0;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    for (auto& [name, root] : LoadTemplates(look))
      for (auto& view : root->GetAllBelow<ScrollView>()) {
        auto& content = view->Content->GetObject();
        if (!content.Get<Label>()) continue;
        ++count;
        EXPECT_TRUE(content.Get<FitText>()) << name << ": " << content.Name;
      }
  }
  EXPECT_GT(count, 2);
}

}  // namespace Kas
