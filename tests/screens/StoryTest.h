#pragma once

#include <fstream>

#include "content/G.h"
#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Util.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/ui/UiTree.h"
#include "protocol/Handlers.h"
#include "protocol/game/UpdateFrame.h"
#include "screens/LoadOrder.h"
#include "standin/Fields.h"
#include "tests/Picture.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

/// The ways in which a core's messages can be unusual.
enum class CoreQuirk { None, EmptyLists, OneEntry, AHundred, UnknownIds, LongWords, SlowCore, Restart, Elsewhere };

/// Plays the story that each screen has in tests/assets/screens/. Its lines are what the core and the player do:
///
///   frame ScriptCtr.SelectMode=4    the frame's state from now on; `frame` alone clears it
///   send Game.HelpInfo Message=Go   sends a message, as the core does
///   wait 0.5                        waits for some seconds
///   tap choice:1                    taps the object with this name; skipped while there is none
///   hold -200 40 0.6                a finger rests at a position, from the screen's centre, for some seconds
///   picture                         saved as build/release/pictures/NAME-LANGUAGE.png; another word is added to NAME
class StoryTest : public MainUiTest, public testing::WithParamInterface<const char*> {
 protected:
  StoryTest() {
    Set(ResourceCache::LoadsWithinFrame, true);
    Device::OpenOffscreen(1920, 1080);
    CamScaler::ResetAspect();
    Set(Templates::Look, isKa1_ ? "blue" : "car");  // decides which title's texts the program uses
    UnionFileSystem::Members packs;
    for (auto& file : std::filesystem::directory_iterator(folder_ / "bin/packs" / AppUtil::TitleToDir(isKa1_)))
      packs.push_back(std::make_shared<PackFileSystem>(file.path()));
    LoadContent(std::move(packs));
  }
  ~StoryTest() override {
    GameViews::Clear();
    Scene::Clear();
    ResourceCache::ReleaseAllForce();
    LoadContent({});
    RogueFileSystem::Instance = nullptr;
  }

  void Open(Master::LangType language) {
    name_ = LoadOrder::GetName(GetParam());
    Set(GameSetting::IsKa1, isKa1_);
    Set(GameSetting::Lang, language);
    Scene::Clear();
    Requests::Open();
    OpenUi(isKa1_ ? "blue" : "car");
    Templates::Get("ui/Managers").Copy(Scene::GetRoot());
    OpenScreen();
  }

  Object& GetScreen() { return *object_; }

  /// Replaces the screen with a new copy, as the program does for each core.
  void OpenScreen() {
    if (object_) object_->Destroy();
    GameViews::Clear();
    auto& object = Templates::Get(GetParam()).Copy(*AppBrowser::GetViewHolder());
    object_ = object;
    view_ = object.Get<IGameView>();
    ASSERT_TRUE(view_) << "the template's root needs a screen";
    GameViews::Add(name_, object);
    frame_ = {};
  }

  using Line = std::vector<std::string>;

  /// Whether the screen takes touches. It must not while it isn't shown.
  static bool CatchesTouches() {
    UiTree::Gather();
    for (Vector2 place : {Vector2{0, 0}, {-600, 300}, {600, 300}, {-600, -300}, {600, -300}})
      for (auto hit = UiTree::FindHit(place); hit; hit = hit->GetParent())
        if (hit->Name == "Contents") return true;
    return false;
  }

  /// Splits a line at its spaces, except within double quotes.
  static Line Split(const std::string& text) {
    Line words(1);
    bool isQuoted = false;
    for (char letter : text)
      if (letter == '"') isQuoted = !isQuoted;
      else if (letter == ' ' && !isQuoted) words.emplace_back();
      else words.back() += letter;
    return words;
  }

  std::vector<Line> ReadStory() const {
    std::ifstream file(fmt::format("tests/assets/screens/{}.txt", name_));
    EXPECT_TRUE(file) << "the screen needs a story";
    std::vector<Line> lines;
    for (std::string line; std::getline(file, line);)
      if (!line.empty() && line[0] != '#') lines.push_back(Split(line));
    return lines;
  }

  void PlayLine(const Line& line) {
    auto& word = line[0];
    if (word == "frame") {
      if (line.size() == 1) frame_ = {};
      Fill(line, 1, Game::UpdateFrame::GetMessageType(), &frame_);
    } else if (word == "send") {
      auto* type = MessageType::Find(line.at(1));
      auto* handler = type ? Handlers::Find(*type) : nullptr;
      ASSERT_TRUE(handler) << "there has to be a handler for " << line[1];
      AnyMessage message(*type);
      Fill(line, 2, *type, message.Get());
      handler->Process(message);
    } else if (word == "tap") {
      auto rects = object_->GetAllInChildren<Rect>();
      if (ScreenLocker::HasModal()) rects = ScreenLocker::Instance->WindowTop->GetAllInChildren<Rect>();
      for (auto& rect : rects) {
        if (rect->GetObject().Name != line.at(1) || !rect->GetObject().IsActiveInScene()) continue;
        Tap(rect->GetWorldCenter());
        break;
      }
      Wait(0.1);
    } else if (word == "hold") {
      Vector2 place{std::stof(line.at(1)), std::stof(line.at(2))};
      SendEvent(EventType::TouchBegan, place);
      Wait(std::stod(line.at(3)));
      SendEvent(EventType::TouchEnded, place);
    } else if (word == "wait") {
      Wait(std::stod(line.at(1)));
    } else if (word == "picture") {
      if (quirk_ == CoreQuirk::None) TakePicture(line.size() > 1 ? "-" + line[1] : "");
    } else {
      FAIL() << "unknown word in a screen's story: " << word;
    }
  }

  /// Sets the fields that the line names. Some quirks shorten or lengthen their lists.
  void Fill(const Line& line, size_t first, const MessageType& type, void* message) {
    for (size_t i = first; i < line.size(); ++i) {
      auto equals = line[i].find('=');
      ASSERT_NE(equals, std::string::npos) << line[i];
      auto path = line[i].substr(0, equals), value = line[i].substr(equals + 1);
      auto bracket = path.find('['), end = path.find("].");
      bool isEntry = end != path.npos;
      int index = isEntry ? std::stoi(path.substr(bracket + 1)) : 0;
      if (quirk_ == CoreQuirk::EmptyLists && bracket != path.npos) continue;
      if (quirk_ == CoreQuirk::OneEntry && index > 0) continue;
      if (quirk_ == CoreQuirk::UnknownIds && (path.ends_with("Id") || path.ends_with("No"))) value = "9999";
      if (quirk_ == CoreQuirk::LongWords && value.find_first_not_of("0123456789-.,truefals") != value.npos)
        value = fmt::format("{0} {0} {0} {0}", value);
      Standin::SetField(type, message, path, value);
      if (quirk_ != CoreQuirk::AHundred || !isEntry) continue;
      for (int copy = index + 4; copy < 100; copy += 4)
        Standin::SetField(type, message, fmt::format("{}[{}{}", path.substr(0, bracket), copy, path.substr(end)),
                          value);
    }
  }

  void Wait(double seconds) {
    int pace = quirk_ == CoreQuirk::SlowCore ? 3 : 1;  // rendered frames for each core frame
    int count = 0;
    for (double end = Time::Game + seconds; Time::Game < end;) {
      if (count++ % pace == 0) {
        CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
        CoreFrame::UpdateFrameRequest->CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
        ++CoreFrame::Number;
        view_->UpdateView(frame_);
        AppBrowser::ShowCurtain(frame_.ScriptCtr.ShowCurtain);
        Requests::TakeAll();
      }
      Scene::Step();
    }
  }

  void TakePicture(const std::string& what) {
    UiTree::Gather();
    GlyphMaker::WaitForGlyphs();
    Device::Clear();
    UiTree::Draw();
    constexpr const char* languages[] = {"ja", "zh", "en"};
    Device::ReadScreen().Save(folder_ / "pictures" /
                              fmt::format("{}{}-{}.png", name_, what, languages[int(GameSetting::Lang)]));
  }

  static void LoadContent(UnionFileSystem::Members packs) {
    RogueFileSystem::Init(std::move(packs));
    G::FileSystem = RogueFileSystem::Instance;
    G::LoadAll();
  }

  const std::filesystem::path folder_ = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
  const bool isKa1_ = std::find(std::begin(LoadOrder::Ka1), std::end(LoadOrder::Ka1), std::string_view(GetParam())) !=
                      std::end(LoadOrder::Ka1);
  std::string name_;
  Ref<Object> object_;
  Ref<IGameView> view_;
  Game::UpdateFrame frame_;
  CoreQuirk quirk_{};
};

/// Returns the paths of all screens that have a template.
inline std::vector<const char*> FindScreens() {
  std::vector<const char*> paths;
  for (bool isKa1 : {true, false})
    for (auto* path : LoadOrder::Get(isKa1))
      if (std::filesystem::exists(fmt::format("assets/templates/{}.xml", path))) paths.push_back(path);
  return paths;
}

}  // namespace Kas
