#include <random>
#include <set>
#include <sstream>

#include "core/Preferences.h"
#include "engine/ui/Button.h"
#include "protocol/FieldText.h"
#include "save/OptionManager.h"
#include "tests/screens/StoryTest.h"

namespace Kas {

/// All cores open these in several steps. Any other screen must be there after the first.
static constexpr std::string_view openInSteps[] = {
    "SelectView",        "Ka2CheckWindowView", "Ka2MainMenuView",     "Ka2NovelCharaView",        "Ka2NovelMenuView",
    "Ka2SaveDialogView", "Ka2SelectView",      "Ka2SoundGalleryView", "Ka2SurvivalItemCreateView"};

/// Modes that build on the one before, so that only the story's own way leads there. The walks keep off them.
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

/// What the player chose in the last visit, and a core may still count on.
static constexpr std::string_view staysChosen[] = {"TargetCharacter"};

/// Other cores go through a screen's modes in another order than ours, and at any pace: they answer within a frame or
/// after seconds, leave modes out, say one twice, or come back while the page still closes. Whatever the way, the
/// screen must look the same in the same state, and be gone when the core is elsewhere. Whatever the player did there,
/// the next visit begins as the first one did, and tells the core the same. Random walks through the modes of its story
/// find out, short ones first. A failure tells the way, by the numbers of the story's frame lines, from 0.
class AnyOrderTest : public StoryTest {
 protected:
  void WalkAll() {
    Learn();
    ExpectNoBoxesBeforeTheLists();
    for (size_t target : targets_) ExpectRoomForTheBook(target);
    Renew();
    size_t walks = targets_.empty() ? 0 : 40 + 4 * states_.size();
    for (size_t i = 0; i < walks && !HasFailure(); ++i) Walk(targets_[Draw(targets_.size())], 1 + 4 * i / walks);
  }

 private:
  using Look = std::multiset<std::string>;
  struct Visit {
    Look Seen;                    // by the player
    std::set<std::string> Heard;  // by the core
  };

  void Walk(size_t target, size_t length) {
    auto [first, isNew] = visits_.try_emplace(target);
    if (isNew) {
      first->second = Come(target);
      Renew();
    }
    size_t steps = std::count(std::begin(openInSteps), std::end(openInSteps), name_) ? steps_ : 1;
    Begin(target, steps);
    std::string way;
    for (size_t i = 0; i < length; ++i) {
      way += Step(target);
      if (Draw(4) > 0) continue;
      Begin(target, steps);
      way += "  anew\n";
    }
    SCOPED_TRACE(fmt::format("on the way to the story's frame {}:\n{}", target, way));
    auto look = SettleIn(states_[target]);
    auto isOwn = [own = object_->GetPath()](auto& path) { return path.starts_with(own); };
    if (std::none_of(look.begin(), look.end(), isOwn)) {  // the last mode had closed it
      Begin(target, steps);
      look = SettleIn(states_[target]);
    }
    EXPECT_EQ(Compare(look, first->second.Seen), "");
    for (auto& question : questions_) Ask(question);
    auto deeds = FollowStory();
    deeds += TouchSomething();
    ExpectNothing("elsewhere");
    auto next = Come(target);
    EXPECT_EQ(Compare(next.Seen, first->second.Seen), "") << "on the next visit, after" << deeds;
    EXPECT_EQ(Compare(next.Heard, first->second.Heard), "") << "told the core on the next visit, after" << deeds;
    Step(target);
    Renew();
    ExpectNothing("with a new core");
  }

  /// Pictures whose sprites come with a list aren't there before it.
  void ExpectNoBoxesBeforeTheLists() {
    OpenScreen();
    for (size_t target : targets_) {
      Begin(target, steps_);
      frame_ = states_[target];
      Wait(1);
      GetLook();
    }
    Renew();
  }

  /// The core draws some of the handbook's pages: what a game has for the fingers would lie on them.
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
    for (auto& seen : GetLook()) EXPECT_FALSE(seen.starts_with(object_->GetPath())) << seen << " lies on the handbook";
  }

  // ---- the core

  void Renew() {
    OpenScreen();
    for (auto& list : lists_) Follow(list);
  }

  /// Opens the screen, with so many of our core's steps.
  void Begin(size_t target, size_t steps) {
    frame_ = nothing_;
    Wait(DrawPace());
    for (size_t i = 0; i < steps; ++i) {
      frame_ = Mix(target, i);
      Wait(0.3);
    }
  }

  /// A whole visit, from elsewhere, with what the core tells at its beginning.
  Visit Come(size_t target) {
    frame_ = nothing_;
    Wait(1);
    for (auto& list : lists_) Follow(list);
    TakeControls();
    std::set<std::string> heard;
    Requests::Watcher = [&](auto& request) { heard.insert(Tell(request)); };
    for (size_t i = 0; i < steps_; ++i) {
      frame_ = Mix(target, i);
      Wait(0.3);
    }
    Visit visit{SettleIn(states_[target]), std::move(heard)};
    Requests::Watcher = {};
    for (auto control : TakeControls()) visit.Heard.insert(fmt::format("control {}", int(control)));
    return visit;
  }

  static std::string Tell(const AnyMessage& request) {
    auto& type = request.GetType();
    auto text = type.Name;
    for (auto& field : type.Fields) {
      bool isKept = std::count(std::begin(staysChosen), std::end(staysChosen), field.Name);
      if (field.IsList || field.Kind == FieldKind::Message || isKept) continue;
      text += fmt::format(" {}={}", field.Name, *GetFieldText(type, request.Get(), field.Name));
    }
    return text;
  }

  /// Our core's own way, broken off somewhere: it leads through all modes.
  std::string FollowStory() {
    size_t end = Draw(states_.size());
    for (size_t i = 0; i <= end; ++i) {
      frame_ = states_[i];
      Wait(DrawPace());
    }
    return fmt::format(" our core's way to frame {}", end);
  }

  std::string TouchSomething() {
    auto controls = object_->GetAllBelow<Selectable>();
    std::erase_if(controls, [](auto& control) { return !control->GetObject().IsActiveInScene(); });
    if (controls.empty()) return "";
    auto& control = controls[Draw(controls.size())];
    auto text = " and a touch of " + control->GetObject().GetPath();
    auto place = control->GetRect().GetWorldCenter();
    Happen(Happening::TouchBegan, place);
    if (Draw(3) == 0) {
      frame_ = nothing_;
      text += ", under which it left";
    }
    Wait(DrawPace() / 2);
    Happen(Happening::TouchEnded, place);
    Wait(DrawPace());
    frame_ = nothing_;
    Wait(1);
    while (ScreenLocker::HasModal()) {  // what was asked stays until it is answered
      for (auto answer : {"Answer:false", "Answer:true"}) Follow({"tap", answer});
      Wait(1);
    }
    OptionManager::Instance->DefaultAllValue();  // what is set there stays
    Preferences::Delete("GameSetting.Lang");
    return text;
  }

  /// Seconds between two modes of the core: a frame, some, or many.
  double DrawPace() {
    constexpr double longest[] = {0.02, 0.4, 1, 3};
    return longest[Draw(4)] * double(1 + Draw(20)) / 20;
  }

  /// Goes to the modes of any other frame, perhaps with one of them changed.
  std::string Step(size_t target) {
    size_t state = Draw(states_.size());
    auto frame = Mix(target, state);
    auto text = fmt::format("  frame {}", state);
    if (Draw(2) && !modes_.empty()) {
      auto& [path, values] = *std::next(modes_.begin(), long(Draw(modes_.size())));
      auto& value = *std::next(values.begin(), long(Draw(values.size())));
      Standin::SetField(Game::UpdateFrame::GetMessageType(), &frame, path, value);
      text += fmt::format(" with {}={}", path, value);
    }
    if (IsChained(frame)) return "";
    frame_ = frame;
    double hold = DrawPace();
    Wait(hold);
    GetLook();
    return fmt::format("{} for {} s\n", text, hold);
  }

  /// A question stays until the player has answered it.
  void Ask(const Line& question) {
    auto before = GetLook();
    Follow(question);
    Wait(1);
    auto asked = GetLook();
    frame_ = states_[Draw(states_.size())];
    Wait(1);
    auto later = GetLook();
    auto isNew = [&](auto& path) { return !before.contains(path) && later.contains(path); };
    EXPECT_TRUE(std::any_of(asked.begin(), asked.end(), isNew)) << question[1] << " went without an answer";
    Follow({"tap", "Answer:true"});
    Wait(1);
  }

  void ExpectNothing(const char* when) {
    frame_ = nothing_;
    Wait(0.5);
    for (int i = 0; i < 6 && GetLook() != without_; ++i) Wait(1);  // some curtains take their time
    EXPECT_EQ(Compare(GetLook(), without_), "") << when;
    EXPECT_FALSE(ScreenLocker::IsLocked()) << when;
    for (auto& button : {AppBrowser::Instance->MenuButton, AppBrowser::Instance->BacklogButton})
      EXPECT_TRUE(button->GetBelow<Button>()->Interactable) << button->Name << " is dead " << when;
  }

  // ---- its frames and modes

  void Learn() {
    std::set<size_t> rests;  // frames in which the player looks or acts
    for (auto& line : ReadStory()) {
      if (line[0] == "frame") {
        Follow(line);
        states_.push_back(frame_);
        for (size_t i = 1; i < line.size(); ++i) LearnMode(line[i]);
      } else if (line[0] == "send") {
        bool hasList = std::any_of(line.begin(), line.end(), [](auto& word) { return word.find('[') != word.npos; });
        if (hasList || states_.empty()) lists_.push_back(line);
        if (line[1].ends_with("DialogInfo")) questions_.push_back(line);
      } else if (line[0] != "wait" && !states_.empty()) {
        rests.insert(states_.size() - 1);
      }
    }
    if (rests.empty()) rests.insert(0);
    steps_ = std::max<size_t>(*rests.begin(), 1);
    for (size_t state : rests)
      if (!IsChained(states_[state])) targets_.push_back(state);
    nothing_.IsGameMain = true;
    nothing_.PbState.Current = -1;  // or the handbook's first page would still be open
    Renew();
    without_ = SettleIn(nothing_);
  }

  /// Fields that say where the core is, with the values that the story gives them, and the numbers around these.
  void LearnMode(const std::string& word) {
    constexpr const char* names[] = {"Mode", "ModeId",  "State", "Phase", "Active",
                                     "Sync", "Current", "Next",  "Proc",  "Initialized"};
    auto equals = word.find('=');
    auto path = word.substr(0, equals), name = path.substr(0, path.rfind('['));
    if (std::none_of(std::begin(names), std::end(names), [&](auto* end) { return name.ends_with(end); })) return;
    if (name == "PbState.IsSelectMode") return;  // says what a page is opened for
    std::istringstream items(word.substr(equals + 1));
    bool isList = word.find(',') != word.npos;
    int place = 0;
    for (std::string item; std::getline(items, item, ','); ++place) {
      auto& values = modes_[isList ? fmt::format("{}[{}]", path, place) : path];
      values.insert(item);
      if (item == "true" || item == "false") continue;
      int number = std::stoi(item);
      for (int i = number > 40 ? number - 1 : 0; i <= number + 1; ++i) values.insert(std::to_string(i));
    }
  }

  /// One frame's data in the modes of another.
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

  // ---- what is seen

  /// Waits until pictures that are looked at have put their buttons away.
  Look SettleIn(const Game::UpdateFrame& frame) {
    frame_ = frame;
    Wait(0.6);
    Tap({2000, 0});  // beside the screen: from now on, nothing is highlighted for keys
    Wait(2.4);
    auto look = GetLook();
    Wait(0.3);
    auto later = GetLook();
    return later.size() > look.size() ? later : look;  // some things blink
  }

  /// The paths of all that is seen or catches touches.
  static Look GetLook() {
    Look look;
    for (auto& graphic : Scene::GetRoot().GetAllBelow<Graphic>()) {
      auto& object = graphic->GetObject();
      auto rect = object.Get<Rect>();
      if (!rect || !object.IsActiveInScene() || !graphic->IsEnabled()) continue;
      auto color = graphic->GetShownColor();
      for (Ref<Object> above = object; above; above = above->GetParent())
        if (auto group = above->Get<CanvasGroup>()) color.A *= group->Alpha;
      auto box = rect->GetRectangle();
      auto place = rect->GetPlacement();
      auto low = place({box.X, box.Y}), high = place({box.X + box.Width, box.Y + box.Height});
      bool isOnScreen = low.X < 960 && high.X > -960 && low.Y < 540 && high.Y > -540;
      if (color.A <= 0 || !isOnScreen) continue;
      auto* image = dynamic_cast<Image*>(&*graphic);
      bool isWhite = image && !image->GetShownSprite() && std::min({color.R, color.G, color.B, color.A}) > 0.9f;
      EXPECT_FALSE(isWhite && high.X - low.X > 8 && high.Y - low.Y > 8) << object.GetPath() << " is plain white";
      auto control = object.Get<Selectable>();
      look.insert(object.GetPath() + (control && !control->IsInteractable() ? " (dead)" : ""));
    }
    return look;
  }

  /// Tells a few of the things that make the difference.
  template <class Set>
  static std::string Compare(const Set& look, const Set& expected) {
    std::string text;
    auto tell = [&](const char* what, const Set& one, const Set& other) {
      std::vector<std::string> only;
      std::set_difference(one.begin(), one.end(), other.begin(), other.end(), std::back_inserter(only));
      for (size_t i = 0; i < std::min<size_t>(only.size(), 4); ++i) text += fmt::format("\n{} {}", what, only[i]);
    };
    tell("too much:", look, expected);
    tell("missing:", expected, look);
    return text;
  }

  size_t Draw(size_t count) { return random_() % count; }

  std::vector<Line> lists_, questions_;    // messages
  std::vector<Game::UpdateFrame> states_;  // as the story's frame lines leave them
  std::vector<size_t> targets_;            // those that are compared
  size_t steps_ = 0;                       // in which our core opens the screen
  std::map<std::string, std::set<std::string>> modes_;
  std::map<size_t, Visit> visits_;
  Game::UpdateFrame nothing_;  // of a core that is elsewhere
  Look without_;
  std::minstd_rand random_{22u + unsigned(GTEST_FLAG_GET(random_seed))};  // other walks with --gtest_random_seed=2
};

TEST_P(AnyOrderTest, LeadsToTheSame) {
  ASSERT_NO_FATAL_FAILURE(Open(Master::LangType::En));
  WalkAll();
}

INSTANTIATE_TEST_SUITE_P(, AnyOrderTest, testing::ValuesIn(FindScreens()),
                         [](auto& info) { return LoadOrder::GetName(info.param); });

}  // namespace Kas
