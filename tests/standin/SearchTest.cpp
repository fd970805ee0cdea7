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

/// The rooms of both evenings as the core shows them to a player who comes in, walks and looks around: the rooms'
/// models, the marks that glow on them, the hidden picture in which a touch is looked up, and the controls that the
/// screen has over them.
class SearchTest : public CorePictureTest {
 protected:
  SearchTest() { Scene::IsDrawn = false; }  // the hidden picture is drawn all the same
  ~SearchTest() override {
    for (auto* extension : {".txt", ".wad", ".kept"}) std::filesystem::remove(GetFile(extension));
  }

  static std::filesystem::path GetFile(const char* extension) {
    return std::filesystem::temp_directory_path() / fmt::format("kas-search-{}{}", getpid(), extension);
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

  /// Plays a story that begins with this search, in which touching things leads to no words.
  void Play(const Standin::Line& room, const Standin::Line& search) {
    std::ofstream story(GetFile(".txt"));
    story << fmt::format("room {}\n{} {}\n", room.Get(0), search.Command, search.Get(0) == "lock" ? "lock" : "");
    std::set<std::string> scenes;
    names_.clear();
    for (auto& option : search.Options) {
      auto argumentsEnd = option.Arguments.begin() + std::ptrdiff_t(option.FindCondition());
      auto arguments = fmt::format("{}", fmt::join(option.Arguments.begin(), argumentsEnd, " "));
      if (option.Text[2].empty()) story << fmt::format("* {}\n", arguments);
      else story << fmt::format("* {} | {}\n", arguments, names_.emplace_back(option.Text[2]));
      if (option.Arguments[0] != "right") scenes.insert(option.Arguments[0]);
    }
    for (auto& scene : scenes) story << fmt::format("scene {}\nback\n", scene);
    story.close();

    for (auto* name : {"CorePicture(Clone)", "Files"})  // with what the previous core had loaded
      if (auto old = Scene::GetRoot().Find(name)) old->Destroy();
    Scene::Step();
    Templates::Get("CorePicture").Copy(Scene::GetRoot()).SetActive(true);
    Scene::GetRoot().AddChild("Files").Add<PkgResourceManager>();
    markNumber_ = -1;
    marks_ = frames_ = 0;
    hasAskedForNames_ = isOver_ = false;
    bells_.clear();
    views_ = 0;
    OpenControls(search.Command == "walk");
    framesSinceMarks_ = 0;
    current = this;
    std::vector<uint8_t> buffer(1 << 20);
    buffer_ = {reinterpret_cast<char*>(buffer.data()), buffer.size()};
    setenv("KAS_STORY", GetFile(".txt").c_str(), true);
    DllTest(
        buffer.data(), int32_t(buffer.size()), [](int32_t size) { return current->Answer(size); }, SpriteMemBlock,
        FontControlInfoMemBlock);
    unsetenv("KAS_STORY");
    EXPECT_GT(marks_, 0);
    EXPECT_EQ(views_, viewCount);
  }

 private:
  static constexpr int viewCount = 40;

  int32_t Answer(int32_t size) {
    BatchReader reader({buffer_.data(), size_t(size)});
    std::vector<AnyMessage> answers;
    while (auto message = reader.Read())
      if (auto answer = Take(message)) answers.push_back(std::move(answer));
    std::move(extraRequests_.begin(), extraRequests_.end(), std::back_inserter(answers));
    extraRequests_.clear();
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
    if (message.As<Game::UpdateFrame>()) return RunFrame();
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

  /// Opens the controls that the player's screen has over the room, where a touch isn't meant for the room.
  void OpenControls(bool isWalk) {
    if (auto old = Scene::GetRoot().Find("Controls")) old->Destroy();
    auto& root = Scene::GetRoot().AddChild("Controls");
    root.SetActive(false);
    auto& screen = Templates::Get(isKa1_ ? "story/TansakuView" : "story/Ka2TansakuView").Copy(root);
    auto& menu = Templates::Get(isKa1_ ? "blue/TopButton" : "car/TopButton").Copy(root);
    controls_ = {menu.GetInChildren<InvisibleTarget>()->GetRect()};
    for (auto* name : {isWalk ? "Map" : "Exit", isWalk ? "Stick" : "Eye"})
      controls_.push_back(screen.GetDescendant(name).GetInChildren<InvisibleTarget>()->GetRect());
  }

  /// Runs a frame, and returns what the player does next. Once marks glow, the player asks for the names of things;
  /// until then, files load in the background.
  AnyMessage RunFrame() {
    Scene::Step();
    std::this_thread::sleep_for(std::chrono::microseconds(50));
    if (++frames_ > 20'000) isOver_ = true;
    bool hasMarks =
        std::any_of(std::begin(SpriteMemBlock), std::end(SpriteMemBlock), [&](auto& s) { return IsMark(s); });
    constexpr int glowFrames = 300;  // a little longer than a mark glows
    if (!bells_.empty()) {
      if (++framesSinceMarks_ > glowFrames) TouchBells();
    } else if (framesToNextView_ > 0) {
      WalkOn();
    } else if (hasMarks && !std::exchange(hasAskedForNames_, true)) {
      return AnyMessage::Copy(Game::SuperObservationRequest{.Enter = true});
    }
    Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(81)};
    bool isLooking = frames_ % 2 && bells_.empty();  // in flat pictures marks glow only then
    request.CtrlList[size_t(Game::KaCtrl::CtrlObservingEye)] = isLooking;
    return AnyMessage::Copy(request);
  }
  /// Walks ahead where the room has a way, and looks around; then turns all round. Stands still before touching marks.
  void WalkOn() {
    constexpr int restFrames = 3, walkingViews = 20;
    if (--framesToNextView_ < restFrames) return;
    bool isWalking = views_ < walkingViews;
    Game::CameraRequest camera{.NeedUpdate = true, .X = 0.02f, .Y = views_ % 4 < 2 ? 0.01f : -0.01f};
    if (isWalking) camera.X = views_ % 2 ? 0.01f : -0.01f;
    extraRequests_.push_back(AnyMessage::Copy(camera));
    extraRequests_.push_back(AnyMessage::Copy(Game::InputPadData{.LeftPadAxisY = isWalking ? -2.f : 0}));
  }
  bool IsMark(const SpriteMem& sprite) const { return markNumber_ >= 0 && sprite.TexFileNo == markNumber_; }

  void DrawHiddenPicture() const {
    ModelManager::Instance->DrawModel(frame_);
    BillboardManager::Instance->DrawBillboard(frame_);
    CameraManager::Instance->DrawFrame(frame_);
    Scene::Step();
  }
  static int FindThingAt(Vector2 place) {
    constexpr int firstBillboard = 20;
    auto hit = CameraManager::Instance->HitCheck(place.X, place.Y);
    return hit.Number + (hit.Type == 2 ? firstBillboard : 0);
  }

  /// Touches bells once no mark glows on them: a thin thing, such as a bell's cord, is as hard to hit as a small thing.
  void TouchBells() {
    DrawHiddenPicture();
    for (auto& [place, id] : bells_) EXPECT_EQ(FindThingAt(place), id) << "a bell at " << place.X << " " << place.Y;
    bells_.clear();
  }

  void TouchMarks(const std::vector<Game::SuperObservationInfoList::SuperObservationInfo>& things) {
    DrawHiddenPicture();
    constexpr int firstTag = 100;
    for (auto& sprite : SpriteMemBlock) {
      if (!IsMark(sprite)) continue;
      float x = (sprite.Pos[0].X + sprite.Pos[3].X) / 2, y = (sprite.Pos[0].Y + sprite.Pos[3].Y) / 2;
      auto distance = [&](auto& thing) { return std::hypot(thing.X - x, thing.Y - y); };
      auto thing =
          std::min_element(things.begin(), things.end(), [&](auto& a, auto& b) { return distance(a) < distance(b); });
      if (thing == things.end() || distance(*thing) > 1) continue;  // it has no name
      float scale = 540.f / 544;
      float screenX = 0.5f + (x - 480) * scale / 960, screenY = 0.5f - (y - 272) * scale / float(Screen::Height);
      if (screenX < 0 || screenX > 1 || screenY < 0 || screenY > 1) continue;
      auto& name = names_.at(size_t(thing->No - firstTag));
      auto uiPosition = UiSpace::FromScreen({screenX * float(Screen::Width), screenY * float(Screen::Height)});
      for (auto& control : controls_)
        EXPECT_FALSE(control->Contains(uiPosition)) << name << " mustn't lie under " << control->GetObject().GetPath();
      constexpr float offset = 6;  // a finger doesn't hit the exact middle
      for (auto [offsetX, offsetY] :
           {std::pair(0.f, 0.f), {-offset, 0.f}, {offset, 0.f}, {0.f, -offset}, {0.f, offset}}) {
        Vector2 place{screenX + offsetX / 960, screenY + offsetY / float(Screen::Height)};
        EXPECT_EQ(FindThingAt(place), thing->Id) << name << " at " << place.X << " " << place.Y;
      }
      if (views_ == 0 && name == "Signal bell") bells_.push_back({{screenX, screenY}, thing->Id});
      ++marks_;
    }
    constexpr int framesBetweenViews = 10;
    isOver_ = ++views_ == viewCount;
    framesToNextView_ = framesBetweenViews;
    hasAskedForNames_ = false;
  }

  static inline SearchTest* current;
  bool isKa1_ = true, hasAskedForNames_ = false, isOver_ = false;
  int markNumber_ = -1, marks_ = 0, frames_ = 0, framesSinceMarks_ = 0;  // since marks were touched
  int views_ = 0, framesToNextView_ = 0;
  std::vector<Ref<Rect>> controls_;
  std::vector<AnyMessage> extraRequests_;
  std::vector<std::string> names_;
  std::vector<std::pair<Vector2, int>> bells_;
  std::span<char> buffer_;
};

TEST_F(SearchTest, ATouchOnAGlowingMarkFindsItsThing) {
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
