#include <fmt/ranges.h>

#include <fstream>
#include <set>

#include "content/PkgResourceManager.h"
#include "core/UnicomSerializer.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiSpace.h"
#include "protocol/Handlers.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/Link.h"
#include "protocol/game/Textures.h"
#include "protocol/game/UpdateFrame.h"
#include "render/BillboardManager.h"
#include "render/ModelManager.h"
#include "standin/Script.h"
#include "tests/render/CorePicture.h"

extern "C" int32_t DllTest(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t), Kas::SpriteMem* sprites,
                           Kas::FontControlInfoMem* boxes);

namespace Kas {

/// The rooms of both evenings as the core shows them to whoever comes in, and walks and looks around: their own models,
/// the marks that glow on them, the hidden picture in which a touch is looked up, and what the player's screen has over
/// them.
class SearchTest : public CorePictureTest {
 protected:
  SearchTest() { Scene::IsDrawn = false; }  // the hidden picture is drawn all the same
  ~SearchTest() override {
    for (auto* end : {".txt", ".wad", ".kept"}) std::filesystem::remove(GetFile(end));
  }

  static std::filesystem::path GetFile(const char* end) {
    return std::filesystem::temp_directory_path() / fmt::format("kas-search-{}{}", getpid(), end);
  }

  Standin::Script Open(const std::string& title) {
    isKa1_ = title == "ka1";
    UnionFileSystem::Members packs;
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs" / title;
    for (auto& file : std::filesystem::directory_iterator(folder))
      packs.push_back(std::make_shared<PackFileSystem>(file.path()));
    RogueFileSystem::Init(packs);
    ResourceCache::Init();
    auto archive = RogueFileSystem::Instance->ReadAllBytes(fmt::format("static/{0}/all/{0}_data.wad", title));
    std::ofstream(GetFile(".wad")) << archive;
    return Standin::Script(archive);
  }

  /// Plays a story that begins with this search, in which nothing has anything to say.
  void Play(const Standin::Line& room, const Standin::Line& search) {
    std::ofstream story(GetFile(".txt"));
    story << fmt::format("room {}\n{} {}\n", room.Get(0), search.Command, search.Get(0) == "lock" ? "lock" : "");
    std::set<std::string> scenes;
    names_.clear();
    for (auto& piece : search.Options) {
      auto end = piece.Arguments.begin() + std::ptrdiff_t(piece.FindCondition());
      auto words = fmt::format("{}", fmt::join(piece.Arguments.begin(), end, " "));
      if (piece.Text[2].empty()) story << fmt::format("* {}\n", words);
      else story << fmt::format("* {} | {}\n", words, names_.emplace_back(piece.Text[2]));
      if (piece.Arguments[0] != "right") scenes.insert(piece.Arguments[0]);
    }
    for (auto& scene : scenes) story << fmt::format("scene {}\nback\n", scene);
    story.close();

    for (auto* name : {"CorePicture(Clone)", "Files"})  // with what the core before had loaded
      if (auto old = Scene::GetRoot().Find(name)) old->Destroy();
    Scene::Step();
    Templates::Get("CorePicture").Copy(Scene::GetRoot()).SetActive(true);
    Scene::GetRoot().AddChild("Files").Add<PkgResourceManager>();
    markNumber_ = -1;
    marks_ = frames_ = 0;
    isAsked_ = isOver_ = false;
    bells_.clear();
    views_ = 0;
    OpenControls(search.Command == "walk");
    framesSince_ = 0;
    playing = this;
    std::vector<uint8_t> buffer(1 << 20);
    buffer_ = {reinterpret_cast<char*>(buffer.data()), buffer.size()};
    setenv("KAS_STORY", GetFile(".txt").c_str(), true);
    DllTest(
        buffer.data(), int32_t(buffer.size()), [](int32_t size) { return playing->Answer(size); }, SpriteMemBlock,
        FontControlInfoMemBlock);
    unsetenv("KAS_STORY");
    EXPECT_GT(marks_, 0);
    EXPECT_EQ(views_, allViews);
  }

 private:
  static constexpr int allViews = 40;

  int32_t Answer(int32_t size) {
    BatchReader reader({buffer_.data(), size_t(size)});
    std::vector<AnyMessage> answers;
    while (auto message = reader.Read())
      if (auto answer = Take(message)) answers.push_back(std::move(answer));
    std::move(besides_.begin(), besides_.end(), std::back_inserter(answers));
    besides_.clear();
    if (isOver_) answers.push_back(AnyMessage::Copy(Game::TerminateRequest{.Reason = "ApplicationQuit"}));
    return int32_t(UnicomSerializer::SerializeMessageList(buffer_, answers));
  }

  AnyMessage Take(const AnyMessage& message) {
    if (message.As<Game::LoadConfig>())
      return AnyMessage::Copy(
          Game::LoadConfigResponse{.IsKa1 = isKa1_,
                                   .TouchEnabled = true,
                                   .FileMappings = {{.Filename = "archive", .LocalPath = GetFile(".wad").string()}},
                                   .ScreenWidth = Screen::Width,
                                   .ScreenHeight = Screen::Height});
    if (auto error = message.As<Game::RuntimeError>()) {
      ADD_FAILURE() << error->Reason;
      isOver_ = true;
    }
    if (auto load = message.As<Game::FileLoadAsync>(); load && load->Filename.ends_with("/games/mark.png"))
      markNumber_ = load->FNo;
    if (auto frame = message.As<Game::DrawFrame>()) frame_ = *frame;
    if (auto list = message.As<Game::SuperObservationInfoList>()) TouchMarks(list->ObservationList);
    if (message.As<Game::UpdateFrame>()) return Go();
    return IsForPicture<Game::FileLoadAsync, Game::FileLoadCheck, Game::FileLoadEnd, Game::MemPacAddrGet,
                        Game::GimAddrLoad, Game::UnloadTexture, Game::LoadModel, Game::UnloadModel, Game::GmoLoad,
                        Game::GmoUnload, Game::CameraInfo>(message)
               ? Handlers::Find(message.GetType())->Process(message)
               : AnyMessage();
  }
  template <class... Messages>
  static bool IsForPicture(const AnyMessage& message) {
    return (message.As<Messages>() || ...);
  }

  /// What the player's screen has over the room, where a touch isn't meant for the room.
  void OpenControls(bool isWalk) {
    if (auto old = Scene::GetRoot().Find("Controls")) old->Destroy();
    auto& root = Scene::GetRoot().AddChild("Controls");
    root.SetActive(false);
    auto& screen = Templates::Get(isKa1_ ? "story/TansakuView" : "story/Ka2TansakuView").Copy(root);
    auto& menu = Templates::Get(isKa1_ ? "blue/TopButton" : "car/TopButton").Copy(root);
    controls_ = {menu.GetBelow<Catcher>()->GetRect()};
    for (auto* name : {isWalk ? "Map" : "Exit", isWalk ? "Stick" : "Eye"})
      controls_.push_back(screen.GetPart(name).GetBelow<Catcher>()->GetRect());
  }

  /// Once marks glow, it asks what they stand for. Until then, files load beside it.
  AnyMessage Go() {
    Scene::Step();
    std::this_thread::sleep_for(std::chrono::microseconds(50));
    if (++frames_ > 20'000) isOver_ = true;
    bool isMarked =
        std::any_of(std::begin(SpriteMemBlock), std::end(SpriteMemBlock), [&](auto& s) { return IsMark(s); });
    constexpr int glowing = 300;  // frames, and a little more
    if (!bells_.empty()) {
      if (++framesSince_ > glowing) TouchBells();
    } else if (framesToGo_ > 0) {
      WalkOn();
    } else if (isMarked && !std::exchange(isAsked_, true)) {
      return AnyMessage::Copy(Game::SuperObservationRequest{.Enter = true});
    }
    Game::UpdateFrameRequest hands{.CtrlList = std::vector<bool>(81)};
    bool looks = frames_ % 2 && bells_.empty();  // in flat pictures marks glow only then
    hands.CtrlList[size_t(Game::KaCtrl::CtrlObservingEye)] = looks;
    return AnyMessage::Copy(hands);
  }
  /// Ahead where the room has a way, looking to all sides; then all round. It stands still before marks are touched.
  void WalkOn() {
    constexpr int still = 3, ahead = 20;
    if (--framesToGo_ < still) return;
    bool walks = views_ < ahead;
    Game::CameraRequest camera{.NeedUpdate = true, .X = 0.02f, .Y = views_ % 4 < 2 ? 0.01f : -0.01f};
    if (walks) camera.X = views_ % 2 ? 0.01f : -0.01f;
    besides_.push_back(AnyMessage::Copy(camera));
    besides_.push_back(AnyMessage::Copy(Game::InputPadData{.LeftPadAxisY = walks ? -2.f : 0}));
  }
  bool IsMark(const SpriteMem& sprite) const { return markNumber_ >= 0 && sprite.TexFileNo == markNumber_; }

  void DrawHidden() const {
    ModelManager::Instance->DrawModel(frame_);
    BillboardManager::Instance->DrawBillboard(frame_);
    CameraManager::Instance->DrawFrame(frame_);
    Scene::Step();
  }
  static int FindAt(Vector2 place) {
    constexpr int firstBillboard = 20;
    auto hit = CameraManager::Instance->HitCheck(place.X, place.Y);
    return hit.Number + (hit.Type == 2 ? firstBillboard : 0);
  }

  /// A thin thing is as hard to meet as a small one: the cord of a bell, once no mark glows on it.
  void TouchBells() {
    DrawHidden();
    for (auto& [place, id] : bells_) EXPECT_EQ(FindAt(place), id) << "a bell at " << place.X << " " << place.Y;
    bells_.clear();
  }

  void TouchMarks(const std::vector<Game::SuperObservationInfoList::SuperObservationInfo>& things) {
    DrawHidden();
    constexpr int firstTag = 100;
    for (auto& sprite : SpriteMemBlock) {
      if (!IsMark(sprite)) continue;
      float x = (sprite.Pos[0].X + sprite.Pos[3].X) / 2, y = (sprite.Pos[0].Y + sprite.Pos[3].Y) / 2;
      auto way = [&](auto& thing) { return std::hypot(thing.X - x, thing.Y - y); };
      auto thing = std::min_element(things.begin(), things.end(), [&](auto& a, auto& b) { return way(a) < way(b); });
      if (thing == things.end() || way(*thing) > 1) continue;  // it has no name
      float scale = 540.f / 544;
      float right = 0.5f + (x - 480) * scale / 960, up = 0.5f - (y - 272) * scale / float(Screen::Height);
      if (right < 0 || right > 1 || up < 0 || up > 1) continue;
      auto& name = names_.at(size_t(thing->No - firstTag));
      auto onScreen = UiSpace::FromScreen({right * float(Screen::Width), up * float(Screen::Height)});
      for (auto& control : controls_)
        EXPECT_FALSE(control->Contains(onScreen)) << name << " lies under " << control->GetObject().GetPath();
      constexpr float aside = 6;  // a finger doesn't meet its middle
      for (auto [across, along] : {std::pair(0.f, 0.f), {-aside, 0.f}, {aside, 0.f}, {0.f, -aside}, {0.f, aside}}) {
        Vector2 place{right + across / 960, up + along / float(Screen::Height)};
        EXPECT_EQ(FindAt(place), thing->Id) << name << " at " << place.X << " " << place.Y;
      }
      if (views_ == 0 && name == "Signal bell") bells_.push_back({{right, up}, thing->Id});
      ++marks_;
    }
    constexpr int between = 10;  // frames
    isOver_ = ++views_ == allViews;
    framesToGo_ = between;
    isAsked_ = false;
  }

  static inline SearchTest* playing;
  bool isKa1_ = true, isAsked_ = false, isOver_ = false;
  int markNumber_ = -1, marks_ = 0, frames_ = 0, framesSince_ = 0;  // since marks were touched
  int views_ = 0, framesToGo_ = 0;
  std::vector<Ref<Rect>> controls_;
  std::vector<AnyMessage> besides_;
  std::vector<std::string> names_;
  std::vector<std::pair<Vector2, int>> bells_;
  std::span<char> buffer_;
};

TEST_F(SearchTest, ATouchOnAGlowingMarkGetsItsThing) {
  for (auto [title, height] : {std::pair("ka1", 540), {"ka2", 540}, {"ka1", 1050}, {"ka2", 1050}}) {
    SCOPED_TRACE(height);
    Device::OpenOffscreen(960, height);
    CamScaler::ResetAspect();
    auto script = Open(title);
    const Standin::Line* room = nullptr;
    for (auto& line : script.Lines) {
      if (line.Command == "room") room = &line;
      if (line.Command != "look" && line.Command != "walk") continue;
      SCOPED_TRACE(fmt::format("{}:{} {}", line.File, line.Number, room->Get(0)));
      Play(*room, line);
    }
  }
}

}  // namespace Kas
