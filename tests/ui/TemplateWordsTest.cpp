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

/// Loads all templates of a title by their names, except those that only work as parts of others.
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
  std::set<std::string> missing, missingInTitle1;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    G::LoadAll();
    for (auto& [name, root] : LoadTemplates(look)) {
      bool isForTitle2 = name.starts_with("car/") || name.find("Ka2") != name.npos;
      for (auto& marker : root->GetAllInChildren<UiTextMarker>()) {
        auto label = marker->GetObject().Get<Label>();
        if (!label || label->Text.empty() || marker->FontSizeOnly) continue;
        for (auto language : {Master::LangType::En, Master::LangType::ZhTw}) {
          Set(GameSetting::Lang, language);
          if (G::ResolveMessage("T", label->Text, marker->Variant, true)) continue;
          // A screen without a title in its name may belong to either.
          auto word = fmt::format("{}: {} ({})", name, label->Text, int(language));
          if (look == "blue") missingInTitle1.insert(word);
          else if (isForTitle2 || missingInTitle1.contains(word)) missing.insert(word);
        }
      }
    }
  }
  for (auto& word : missing) ADD_FAILURE() << word;
}

/// Whether an object fills its screen, by its own anchors and those of its parents. It then covers only the area that
/// windows of all shapes have in common.
static bool FillsItsScreen(Ref<Object> object) {
  for (; object; object = object->GetParent()) {
    auto rect = object->Get<Rect>();
    if (rect->AnchorMin != Vector2{0, 0} || rect->AnchorMax != Vector2{1, 1} || rect->Size != Vector2{}) return false;
    if (object->Get<IGameView>()) return true;
  }
  return false;
}

/// Windows can be as tall as 4:3 or much wider than 16:9. If a background ends before their edges, the game behind it
/// shows.
TEST_F(MainUiTest, FullScreenPicturesFillTallAndWideWindowsToo) {
  constexpr float tallest = UiSpace::Width * 3 / 4, widest = UiSpace::Height * 12 / 5;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    for (auto& [name, root] : LoadTemplates(look))
      for (auto& image : root->GetAllInChildren<Image>()) {
        auto& rect = image->GetRect();
        EXPECT_FALSE(image->Color.A > 0 && FillsItsScreen(image->GetObject()))
            << name << ": " << image->GetObject().Name << " has to fill the window";
        constexpr Vector2 middle{0.5f, 0.5f};
        auto growing = image->GetObject().Get<GrowsToScreen>();
        bool isInMiddle = rect.AnchorMin.X == middle.X && rect.AnchorMax.X == middle.X;
        if (!isInMiddle || rect.Size.X < UiSpace::Width) continue;
        EXPECT_TRUE(rect.Size.X >= widest || image->ExtendsEdges || growing) << name << ": " << image->GetObject().Name;
        if (rect.AnchorMin != middle || rect.AnchorMax != middle || rect.Size.Y < UiSpace::Height) continue;
        EXPECT_TRUE(rect.Size.Y >= tallest || image->ExtendsEdges) << name << ": " << image->GetObject().Name;
      }
  }
}

/// The mouse wheel mustn't scroll texts that fit into their view.
TEST_F(MainUiTest, TextsScrollOnlyAsFarAsTheyGo) {
  int count = 0;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    for (auto& [name, root] : LoadTemplates(look))
      for (auto& view : root->GetAllInChildren<ScrollView>()) {
        auto& content = view->Content->GetObject();
        if (!content.Get<Label>()) continue;
        ++count;
        EXPECT_TRUE(content.Get<FitText>()) << name << ": " << content.Name;
      }
  }
  EXPECT_GT(count, 2);
}

}  // namespace Kas
