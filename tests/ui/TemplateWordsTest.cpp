#include <set>

#include "content/G.h"
#include "core/GameSetting.h"
#include "engine/assets/XmlFile.h"
#include "tests/ui/MainUiTest.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// Whatever content is played, the program's own screens speak the player's language.
TEST_F(MainUiTest, TheProgramTranslatesItsTemplates) {
  Set(G::FileSystem, std::make_shared<UnionFileSystem>(UnionFileSystem::Members()));
  std::set<std::string> missing, inBlue;
  for (std::string look : {"blue", "car"}) {
    Set(Templates::Look, look);
    G::LoadAll();
    for (auto& file : std::filesystem::recursive_directory_iterator("assets/templates")) {
      auto name = std::filesystem::relative(file.path(), "assets/templates").replace_extension().string();
      bool isOfOther = name.starts_with(look == "blue" ? "car/" : "blue/");
      if (!file.is_regular_file() || isOfOther) continue;
      bool isOfSecond = name.starts_with("car/") || name.find("Ka2") != name.npos;
      std::unique_ptr<Object> root;
      try {
        root = Templates::Load(name);
      } catch (const XmlError&) {
        continue;  // a part that stands only in others
      }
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

}  // namespace Kas
