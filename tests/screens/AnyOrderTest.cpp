#include <random>
#include <set>
#include <sstream>

#include "core/Preferences.h"
#include "engine/ui/Button.h"
#include "protocol/FieldText.h"
#include "save/OptionManager.h"
#include "tests/screens/StoryTest.h"

namespace Kas {

/// All cores open these screens in several steps. Any other screen must be visible after the first step.
static constexpr std::string_view openInSteps[] = {
    "SelectView",        "Ka2CheckWindowView", "Ka2MainMenuView",     "Ka2NovelCharaView",        "Ka2NovelMenuView",
    "Ka2SaveDialogView", "Ka2SelectView",      "Ka2SoundGalleryView", "Ka2SurvivalItemCreateView"};

/// Modes that only make sense after the previous mode in the story. The random walks leave them out.
struct Chain {
  std::string_view Screen;
  std::string Mode;
  std::set<int> Values;
};
static const Chain chains[] = {
    {"PocketbookView", "PbState.Current", {6}},
    {"PocketbookView", "PbState.Next", {16}},
    {"SurvivalCollectView", "UpdateSurvival.Mode[4]", {6}},
    {"Ka2SurvivalCollectView", "Ka2SurvivalCollect.Mode", {6}},
    {"Ka2MainMenuView", "Ka2HsMainMenu.Mode", {5, 7, 16, 17, 18}},
    {"Ka2MainMenuView", "Ka2HsMainMenu.ChapterSelectCursor", {2}},
    {"Ka2NovelCharaView", "Ka2NovelChara.Mode", {5}},
    {"Ka2PocketbookView", "ScriptCtr.MenuState", {8, 10}},
    {"Ka2SoundGalleryView", "Ka2SoundGallery.Mode", {5}},
    {"Ka2VendingMachineView", "Ka2AdvVending.Mode", {4, 6, 7, 8, 9, 10, 11, 12, 13}},
};

/// Fields that may keep what the player chose on the last visit.
static constexpr std::string_view keptFields[] = {"TargetCharacter"};

/// Other cores go through a screen's modes in another order than ours, and at any pace: they answer within a frame or
/// after seconds, leave modes out, send a mode twice, or come back while the page still closes. Whatever they do, the
/// screen must look the same in the same state, and be gone when the core is elsewhere. Whatever the player did there,
/// the next visit begins as the first one did, and sends the core the same. Random walks through the modes of its story
/// test this, short ones first. A failure lists its walk, by the numbers of the story's frame lines, from 0.
class AnyOrderTest : public StoryTest {
 protected:
  void WalkAll() {
    ReadModes();
    ExpectNoBoxesBeforeTheLists();
    for (size_t target : targets_) ExpectRoomForTheBook(target);
    ReopenScreen();
    size_t walks = targets_.empty() ? 0 : 40 + 4 * states_.size();
    for (size_t i = 0; i < walks && !HasFailure(); ++i) Walk(targets_[PickRandom(targets_.size())], 1 + 4 * i / walks);
  }

 private:
  using Paths = std::multiset<std::string>;
  struct Visit {
    Paths Visible;               // the objects that the player sees
    std::set<std::string> Sent;  // the messages that the core is sent
  };

  void Walk(size_t target, size_t length) {
    auto [firstVisit, isNew] = visits_.try_emplace(target);
    if (isNew) {
      firstVisit->second = PlayVisit(target);
      ReopenScreen();
    }
    size_t steps = std::count(std::begin(openInSteps), std::end(openInSteps), name_) ? steps_ : 1;
    Begin(target, steps);
    std::string walk;
    for (size_t i = 0; i < length; ++i) {
      walk += Step(target);
      if (PickRandom(4) > 0) continue;
      Begin(target, steps);
      walk += "  anew\n";
    }
    SCOPED_TRACE(fmt::format("on the way to the story's frame {}:\n{}", target, walk));
    auto visible = SettleIn(states_[target]);
    auto isOwn = [own = object_->GetPath()](auto& path) { return path.starts_with(own); };
    if (std::none_of(visible.begin(), visible.end(), isOwn)) {  // the last mode had closed it
      Begin(target, steps);
      visible = SettleIn(states_[target]);
    }
    EXPECT_EQ(Compare(visible, firstVisit->second.Visible), "");
    for (auto& question : questions_) Ask(question);
    auto actions = FollowStory();
    actions += TouchSomething();
    ExpectNothing("elsewhere");
    auto next = PlayVisit(target);
    EXPECT_EQ(Compare(next.Visible, firstVisit->second.Visible), "")
        << "the next visit looks like the first, after" << actions;
    EXPECT_EQ(Compare(next.Sent, firstVisit->second.Sent), "")
        << "the next visit sends the core the same, after" << actions;
    Step(target);
    ReopenScreen();
    ExpectNothing("with a new core");
  }

  /// Images whose sprites come with a list must not show as white boxes before it arrives.
  void ExpectNoBoxesBeforeTheLists() {
    OpenScreen();
    for (size_t target : targets_) {
      Begin(target, steps_);
      frame_ = states_[target];
      Wait(1);
      GetVisiblePaths();
    }
    ReopenScreen();
  }

  /// The core draws some of the handbook's pages, so a game's touch controls must not cover them.
  void ExpectRoomForTheBook(size_t target) {
    std::string path = GetParam();
    if (!path.starts_with("trial/") || path.ends_with("ResultView")) return;
    Begin(target, steps_);
    frame_ = states_[target];
    Wait(0.5);
    constexpr int open = 3;
    if (isKa1_) frame_.ScriptCtr.MenuState = open;
    else frame_.ScriptCtr.Ka2MenuState = decltype(frame_.ScriptCtr.Ka2MenuState)(open);
    Wait(0.5);
    for (auto& visible : GetVisiblePaths())
      EXPECT_FALSE(visible.starts_with(object_->GetPath())) << visible << " mustn't cover the handbook";
  }

  // ---- the core

  void ReopenScreen() {
    OpenScreen();
    for (auto& list : lists_) PlayLine(list);
  }

  /// Opens the screen with the given number of our core's steps.
  void Begin(size_t target, size_t steps) {
    frame_ = elsewhereFrame_;
    Wait(PickDuration());
    for (size_t i = 0; i < steps; ++i) {
      frame_ = Mix(target, i);
      Wait(0.3);
    }
  }

  /// Plays a whole visit: the core comes from elsewhere, and first sends its lists. Returns what the player saw and
  /// what the core was sent.
  Visit PlayVisit(size_t target) {
    frame_ = elsewhereFrame_;
    Wait(1);
    for (auto& list : lists_) PlayLine(list);
    TakeControls();
    std::set<std::string> sent;
    Requests::Watcher = [&](auto& request) { sent.insert(Describe(request)); };
    for (size_t i = 0; i < steps_; ++i) {
      frame_ = Mix(target, i);
      Wait(0.3);
    }
    Visit visit{SettleIn(states_[target]), std::move(sent)};
    Requests::Watcher = {};
    for (auto control : TakeControls()) visit.Sent.insert(fmt::format("control {}", int(control)));
    return visit;
  }

  static std::string Describe(const AnyMessage& request) {
    auto& type = request.GetType();
    auto text = type.Name;
    for (auto& field : type.Fields) {
      bool isKept = std::count(std::begin(keptFields), std::end(keptFields), field.Name);
      if (field.IsList || field.Kind == FieldKind::Message || isKept) continue;
      text += fmt::format(" {}={}", field.Name, *GetFieldText(type, request.Get(), field.Name));
    }
    return text;
  }

  /// Follows our core through all modes in their order, and stops at a random one.
  std::string FollowStory() {
    size_t end = PickRandom(states_.size());
    for (size_t i = 0; i <= end; ++i) {
      frame_ = states_[i];
      Wait(PickDuration());
    }
    return fmt::format(" our core's way to frame {}", end);
  }

  std::string TouchSomething() {
    auto controls = object_->GetAllInChildren<Selectable>();
    std::erase_if(controls, [](auto& control) { return !control->GetObject().IsActiveInScene(); });
    if (controls.empty()) return "";
    auto& control = controls[PickRandom(controls.size())];
    auto text = " and a touch of " + control->GetObject().GetPath();
    auto position = control->GetRect().GetWorldCenter();
    SendEvent(EventType::TouchBegan, position);
    if (PickRandom(3) == 0) {
      frame_ = elsewhereFrame_;
      text += ", under which it left";
    }
    Wait(PickDuration() / 2);
    SendEvent(EventType::TouchEnded, position);
    Wait(PickDuration());
    frame_ = elsewhereFrame_;
    Wait(1);
    while (ScreenLocker::HasModal()) {  // a question stays until it is answered
      for (auto answer : {"Answer:false", "Answer:true"}) PlayLine({"tap", answer});
      Wait(1);
    }
    OptionManager::Instance->DefaultAllValue();  // otherwise, options that a touch has changed would stay
    Preferences::Delete("GameSetting.Lang");
    return text;
  }

  /// Returns a random time between two modes of the core, in seconds: one frame, some, or many.
  double PickDuration() {
    constexpr double longest[] = {0.02, 0.4, 1, 3};
    return longest[PickRandom(4)] * double(1 + PickRandom(20)) / 20;
  }

  /// Goes to the modes of a random frame, perhaps with one of them changed. Returns a description of the step.
  std::string Step(size_t target) {
    size_t state = PickRandom(states_.size());
    auto frame = Mix(target, state);
    auto text = fmt::format("  frame {}", state);
    if (PickRandom(2) && !modes_.empty()) {
      auto& [path, values] = *std::next(modes_.begin(), long(PickRandom(modes_.size())));
      auto& value = *std::next(values.begin(), long(PickRandom(values.size())));
      Standin::SetField(Game::UpdateFrame::GetMessageType(), &frame, path, value);
      text += fmt::format(" with {}={}", path, value);
    }
    if (IsChained(frame)) return "";
    frame_ = frame;
    double duration = PickDuration();
    Wait(duration);
    GetVisiblePaths();
    return fmt::format("{} for {} s\n", text, duration);
  }

  /// Checks that a question stays until the player has answered it.
  void Ask(const Line& question) {
    auto before = GetVisiblePaths();
    PlayLine(question);
    Wait(1);
    auto withQuestion = GetVisiblePaths();
    frame_ = states_[PickRandom(states_.size())];
    Wait(1);
    auto later = GetVisiblePaths();
    auto isNew = [&](auto& path) { return !before.contains(path) && later.contains(path); };
    EXPECT_TRUE(std::any_of(withQuestion.begin(), withQuestion.end(), isNew))
        << question[1] << " stays until it is answered";
    PlayLine({"tap", "Answer:true"});
    Wait(1);
  }

  void ExpectNothing(const char* situation) {
    frame_ = elsewhereFrame_;
    Wait(0.5);
    for (int i = 0; i < 6 && GetVisiblePaths() != elsewherePaths_; ++i) Wait(1);  // some curtains take their time
    EXPECT_EQ(Compare(GetVisiblePaths(), elsewherePaths_), "") << situation;
    EXPECT_FALSE(ScreenLocker::IsLocked()) << situation;
    for (auto& button : {AppBrowser::Instance->MenuButton, AppBrowser::Instance->BacklogButton})
      EXPECT_TRUE(button->GetInChildren<Button>()->Interactable) << button->Name << " can be pressed " << situation;
  }

  // ---- the story's frames and modes

  void ReadModes() {
    std::set<size_t> pauses;  // frames in which the player looks or acts
    for (auto& line : ReadStory()) {
      if (line[0] == "frame") {
        PlayLine(line);
        states_.push_back(frame_);
        for (size_t i = 1; i < line.size(); ++i) LearnMode(line[i]);
      } else if (line[0] == "send") {
        bool hasList = std::any_of(line.begin(), line.end(), [](auto& word) { return word.find('[') != word.npos; });
        if (hasList || states_.empty()) lists_.push_back(line);
        if (line[1].ends_with("DialogInfo")) questions_.push_back(line);
      } else if (line[0] != "wait" && !states_.empty()) {
        pauses.insert(states_.size() - 1);
      }
    }
    if (pauses.empty()) pauses.insert(0);
    steps_ = std::max<size_t>(*pauses.begin(), 1);
    for (size_t state : pauses)
      if (!IsChained(states_[state])) targets_.push_back(state);
    elsewhereFrame_.IsGameMain = true;
    elsewhereFrame_.PbState.Current = -1;  // or the handbook's first page would still be open
    ReopenScreen();
    elsewherePaths_ = SettleIn(elsewhereFrame_);
  }

  /// Collects the fields that say where the core is, with their values in the story, and the numbers around these.
  void LearnMode(const std::string& word) {
    constexpr const char* names[] = {"Mode", "ModeId",  "State", "Phase", "Active",
                                     "Sync", "Current", "Next",  "Proc",  "Initialized"};
    auto equals = word.find('=');
    auto path = word.substr(0, equals), name = path.substr(0, path.rfind('['));
    if (std::none_of(std::begin(names), std::end(names), [&](auto* end) { return name.ends_with(end); })) return;
    if (name == "PbState.IsSelectMode") return;  // not a mode: says what a page is opened for
    std::istringstream items(word.substr(equals + 1));
    bool isList = word.find(',') != word.npos;
    int index = 0;
    for (std::string item; std::getline(items, item, ','); ++index) {
      auto& values = modes_[isList ? fmt::format("{}[{}]", path, index) : path];
      values.insert(item);
      if (item == "true" || item == "false") continue;
      int number = std::stoi(item);
      for (int i = number > 40 ? number - 1 : 0; i <= number + 1; ++i) values.insert(std::to_string(i));
    }
  }

  /// Returns one frame's data with the modes of another.
  Game::UpdateFrame Mix(size_t data, size_t modes) const {
    auto frame = states_[data];
    for (auto& [path, values] : modes_)
      Standin::SetField(Game::UpdateFrame::GetMessageType(), &frame, path, GetMode(states_[modes], path));
    return frame;
  }

  static std::string GetMode(const Game::UpdateFrame& frame, std::string path) {
    std::erase(path, ']');
    std::replace(path.begin(), path.end(), '[', '.');
    return GetFieldText(Game::UpdateFrame::GetMessageType(), &frame, path).value_or("0");
  }

  bool IsChained(const Game::UpdateFrame& frame) const {
    return std::any_of(std::begin(chains), std::end(chains), [&](auto& chain) {
      return chain.Screen == name_ && chain.Values.contains(std::stoi(GetMode(frame, chain.Mode)));
    });
  }

  // ---- the visible objects

  /// Shows a frame until full-screen pictures have hidden their buttons. Returns what is visible then.
  Paths SettleIn(const Game::UpdateFrame& frame) {
    frame_ = frame;
    Wait(0.6);
    Tap({2000, 0});  // outside the screen: after a touch, nothing is highlighted for keys
    Wait(2.4);
    auto visible = GetVisiblePaths();
    Wait(0.3);
    auto later = GetVisiblePaths();
    return later.size() > visible.size() ? later : visible;  // some things blink
  }

  /// Returns the paths of everything that is visible or catches touches. A plain white box fails the test.
  static Paths GetVisiblePaths() {
    Paths visible;
    for (auto& graphic : Scene::GetRoot().GetAllInChildren<Graphic>()) {
      auto& object = graphic->GetObject();
      auto rect = object.Get<Rect>();
      if (!rect || !object.IsActiveInScene() || !graphic->IsEnabled()) continue;
      auto color = graphic->GetShownColor();
      for (Ref<Object> ancestor = object; ancestor; ancestor = ancestor->GetParent())
        if (auto group = ancestor->Get<CanvasGroup>()) color.A *= group->Alpha;
      auto box = rect->GetRectangle();
      auto placement = rect->GetPlacement();
      auto low = placement({box.X, box.Y}), high = placement({box.X + box.Width, box.Y + box.Height});
      bool isOnScreen = low.X < 960 && high.X > -960 && low.Y < 540 && high.Y > -540;
      if (color.A <= 0 || !isOnScreen) continue;
      auto* image = dynamic_cast<Image*>(&*graphic);
      bool isWhite = image && !image->GetShownSprite() && std::min({color.R, color.G, color.B, color.A}) > 0.9f;
      EXPECT_FALSE(isWhite && high.X - low.X > 8 && high.Y - low.Y > 8)
          << object.GetPath() << " mustn't be plain white";
      auto control = object.Get<Selectable>();
      visible.insert(object.GetPath() + (control && !control->IsInteractable() ? " (dead)" : ""));
    }
    return visible;
  }

  /// Describes the first few differences between the two.
  template <class Set>
  static std::string Compare(const Set& actual, const Set& expected) {
    std::string text;
    auto listDifferences = [&](const char* label, const Set& one, const Set& other) {
      std::vector<std::string> only;
      std::set_difference(one.begin(), one.end(), other.begin(), other.end(), std::back_inserter(only));
      for (size_t i = 0; i < std::min<size_t>(only.size(), 4); ++i) text += fmt::format("\n{} {}", label, only[i]);
    };
    listDifferences("too much:", actual, expected);
    listDifferences("missing:", expected, actual);
    return text;
  }

  size_t PickRandom(size_t count) { return random_() % count; }

  std::vector<Line> lists_, questions_;    // the story's messages
  std::vector<Game::UpdateFrame> states_;  // as the story's frame lines leave them
  std::vector<size_t> targets_;            // indexes of the states that are compared
  size_t steps_ = 0;                       // number of steps in which our core opens the screen
  std::map<std::string, std::set<std::string>> modes_;
  std::map<size_t, Visit> visits_;
  Game::UpdateFrame elsewhereFrame_;  // sent by a core that is elsewhere
  Paths elsewherePaths_;
  std::minstd_rand random_{22u + unsigned(GTEST_FLAG_GET(random_seed))};  // other walks with --gtest_random_seed=2
};

TEST_P(AnyOrderTest, EachStateLooksTheSameInAnyOrder) {
  ASSERT_NO_FATAL_FAILURE(Open(Master::LangType::En));
  WalkAll();
}

INSTANTIATE_TEST_SUITE_P(, AnyOrderTest, testing::ValuesIn(FindScreens()),
                         [](auto& info) { return LoadOrder::GetName(info.param); });

}  // namespace Kas
