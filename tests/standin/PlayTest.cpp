#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <set>
#include <sstream>

#include "core/SharedRecords.h"
#include "core/UnicomSerializer.h"
#include "engine/assets/PackFileSystem.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Camera.h"
#include "protocol/game/Exploration.h"
#include "protocol/game/Files.h"
#include "protocol/game/FrameRequest.h"
#include "protocol/game/Link.h"
#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "protocol/game/Models.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "protocol/game/UpdateFrame.h"
#include "protocol/game_ka2/Adventure.h"
#include "protocol/game_ka2/Exploration.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "protocol/game_ka2/Queries.h"
#include "protocol/game_ka2/Title.h"
#include "protocol/game_ka2/Trial.h"
#include "standin/Canvas.h"
#include "standin/Script.h"

extern "C" int32_t DllTest(uint8_t* buffer, int32_t bufferSize, int32_t (*send)(int32_t), Kas::SpriteMem* sprites,
                           Kas::FontControlInfoMem* boxes);

namespace Kas::Standin {

/// Plays the front end's part, and a hasty player's: reads on in every frame, and answers what is asked.
class Player {
 public:
  using Page = std::function<Game::SaveDataSelectRequest(std::string url)>;
  /// Answers to come, after which the game ends; controls that are pressed first, one after the other.
  explicit Player(std::deque<int> choices = {}, std::vector<int> controls = {}, Page page = {})
      : choices_(std::move(choices)), controls_(std::move(controls)), page_(std::move(page)) {}

  bool IsKa1 = true, HasScreens = true;
  std::vector<std::string> Seen;   // pictures and errors, and how many answers there were to choose from
  std::vector<std::string> Heard;  // music, and how loud all is to be
  std::string Saved;
  std::vector<std::string> AutoSaved;
  bool HoldsSkip = false;               // instead of reading on
  bool TellsVolumesFirst = false;       // before the core has asked for anything
  bool KeepsFile = false;               // what outlasts the run is there for the next one
  bool IsMenuOpen = false;              // in the last frame
  std::u16string ChosenRow;             // of a list that the core draws
  std::vector<bool> Rows;               // of the last menu: which ones lead somewhere
  int HighestPicture = 0;               // of the numbers that pictures had
  std::map<int, std::string> Pictures;  // that are in use
  int TitleButton = 2;                  // a new story
  bool WinsGames = false;               // as developers can; in rooms it looks around
  /// What is pressed in a game, if it's the turn of one: -1 if not.
  std::function<int(const Game::UpdateFrame& frame)> PlayGame;
  std::function<void(const Game::UpdateFrame& frame)> Touch;  // a finger, in every frame
  std::optional<Game::KasVector2> LastTouch;                  // some screens tell it again and again
  std::vector<std::vector<float>> Views;                      // of a room, as the camera had them
  float Stick = 0;                                            // to the side
  Game::OptionRequest Options{.BgmVol = 25, .SeVol = 0, .VoiceVol = 90, .TargetSpeed = 2};
  bool SawHands = false;           // what keys and the pad's buttons do was told
  std::u16string GameText;         // that a game has written on its picture, in the last one
  int InMiddle = int(0xFF000000);  // the colour by which the thing in the middle of a room is found

  template <class M>
  void Add(const M& message) {
    Add(AnyMessage::Copy(message));
  }
  void Add(AnyMessage message) { answers_.push_back(std::move(message)); }

  void Play(const std::string& story) {
    auto file = std::filesystem::temp_directory_path() / ("kas-story-" + std::to_string(getpid()) + ".txt");
    std::ofstream(file) << story;
    archive_ = file.string();
    playing = this;
    std::vector<uint8_t> buffer(1 << 20);
    buffer_ = buffer;
    EXPECT_EQ(DllTest(
                  buffer.data(), int32_t(buffer.size()), [](int32_t size) { return playing->Answer(size); },
                  SpriteMemBlock, FontControlInfoMemBlock),
              0);
    std::filesystem::remove(file);
    if (!KeepsFile) std::filesystem::remove(file.replace_extension("kept"));
  }

 private:
  int32_t Answer(int32_t size) {
    answers_.clear();
    auto batch = std::string(reinterpret_cast<const char*>(buffer_.data()), size_t(size));
    BatchReader reader(batch);
    while (auto message = reader.Read()) Take(message);
    if (batches_ == 0 && TellsVolumesFirst) Add(Options);
    if (++batches_ > 60'000) End("it never ends");
    return int32_t(
        UnicomSerializer::SerializeMessageList({reinterpret_cast<char*>(buffer_.data()), buffer_.size()}, answers_));
  }

  void End(const std::string& why) {
    if (!why.empty()) Seen.push_back(why);
    Add(Game::TerminateRequest{.Reason = "ApplicationQuit"});
  }

  void Take(const AnyMessage& message) {
    if (message.As<Game::LoadConfig>())
      Add(Game::LoadConfigResponse{.IsKa1 = IsKa1, .TouchEnabled = HasScreens, .FileMappings = {{"story", archive_}}});
    else if (auto load = message.As<Game::FileLoadAsync>()) {
      if (load->FuncName == "Pictures") HighestPicture = std::max(HighestPicture, load->FNo);
      Pictures[load->FNo] = std::filesystem::path(load->Filename).stem();
      if (load->Filename.find("/games/") == std::string::npos)
        Seen.push_back(std::filesystem::path(load->Filename).stem());
      Add(Game::FileLoadAsyncResult{});
    } else if (message.As<Game::FileLoadCheck>()) Add(Game::FileLoadCheckResult{.Loaded = true});
    else if (message.As<Game::GimAddrLoad>()) Add(Game::GimAddrLoadResult{.Width = 64, .Height = 64});
    else if (message.As<Game::FileLoadEnd>()) Add(Game::FileLoadEndResult{});
    else if (auto unload = message.As<Game::UnloadTexture>()) {
      Pictures.erase(unload->TexNo);
      Add(Game::UnloadTextureResult{});
    } else if (message.As<Game::MemPacAddrGet>()) Add(Game::MemPacAddrGetResult{});
    else if (message.As<Game::LoadModel>()) Add(Game::LoadModelResult{});
    else if (message.As<Game::GmoLoad>()) Add(Game::GmoLoadResult{});
    else if (message.As<Game::GmoUnload>()) Add(Game::GmoUnloadResult{});
    else if (message.As<GameKa2::GetOffscreenColor>()) Add(GameKa2::GetOffscreenColorResult{.Color = InMiddle});
    else if (message.As<Game::CreateScreenCapture>()) Add(Game::CreateScreenCaptureResult{});
    else if (auto error = message.As<Game::RuntimeError>()) End(error->Reason);
    else if (auto camera = message.As<Game::CameraInfo>()) Views.push_back(camera->CameraList);
    else if (auto save = message.As<Game::WriteSaveData>()) Saved = save->Data.Data;
    else if (auto autoSave = message.As<Game::WriteAutoSaveData>()) AutoSaved.push_back(autoSave->Data.Data);
    else if (message.As<Game::VideoInfo>()) Add(Game::VideoInfo{.No = -1});  // it has ended
    else if (auto audio = message.As<Game::AudioInfo>(); audio && audio->Type == Game::AudioInfo::FileType::Bgm)
      Heard.push_back(fmt::format("music {}", audio->PlayNo));
    else if (auto mixer = message.As<Game::AudioMixerInfo>())
      Heard.push_back(fmt::format("{}", fmt::join(mixer->Volume, " ")));
    else if (auto clues = message.As<Game::KotodamaInfoList>())
      for (auto& clue : clues->KotodamaList) Seen.push_back(fmt::format("{} {}", clue.Id, clue.Name));
    else if (auto clue = message.As<Game::KotodamaDetail>()) Seen.push_back(clue->Desc);
    else if (auto people = message.As<Game::ReportInfoList>())
      for (auto& person : people->ReportList) Seen.push_back(fmt::format("{} pages {}", person.Id, person.Page + 1));
    else if (auto log = message.As<Game::BacklogInfoList>())
      Seen.push_back(fmt::format("{} lines", log->BacklogList.size()));
    else if (auto help = message.As<Game::HelpInfo>()) Seen.push_back(help->Message);
    else if (auto menu = message.As<Game::SequenceMenuInfo>()) {
      Rows.clear();
      for (auto& row : menu->Items) Rows.push_back(row.Flag);
    } else if (auto page = message.As<Game::BrowserGoto>()) Add(page_(page->Url));
    else if (auto picture = message.As<Game::DrawFrame>()) ReadRows(*picture);
    else if (auto frame = message.As<Game::UpdateFrame>()) TakeFrame(*frame);
  }

  /// The chosen one's letters have a colour of their own.
  void ReadRows(const Game::DrawFrame& picture) {
    std::map<int, std::set<float>> heights;  // by colours
    for (auto& letter : picture.Fonts)
      if (letter.CNo == Canvas::Rows) heights[letter.Type].insert(letter.Xy[1]);
    SawHands |= std::any_of(picture.Fonts.begin(), picture.Fonts.end(), [](auto& f) { return f.CNo == Canvas::Hands; });
    GameText.clear();
    for (auto& letter : picture.Fonts)
      if (letter.CNo == Canvas::Games) GameText += char16_t(letter.Code);
    ChosenRow.clear();
    for (auto& letter : picture.Fonts)
      if (letter.CNo == Canvas::Rows && heights[letter.Type].size() == 1) ChosenRow += char16_t(letter.Code);
  }

  void TakeFrame(const Game::UpdateFrame& frame) {
    IsMenuOpen = frame.ScriptCtr.MenuState > 0;
    auto& topics = frame.ScriptData;
    bool isTalking = topics.ReActionMode == 1, isOffering = isTalking || frame.ScriptCtr.SelectMode == (IsKa1 ? 4 : 5);
    if (isOffering && !wasOffering_) {
      auto talked = std::count(topics.ReActionSelected.begin(), topics.ReActionSelected.end(), true);
      Seen.push_back(isTalking ? fmt::format("{} topics, {} talked about", topics.ReactionTalkValues.size(), talked)
                               : fmt::format("{} answers", frame.ScriptCtr.Choice.Values.size()));
      if (choices_.empty()) return End("");
      if (IsKa1) Add(Game::UpdateMessageRequest{.Selected = choices_.front()});
      else Add(GameKa2::Ka2UpdateSelectRequest{.Select = choices_.front()});
      choices_.pop_front();
    }
    wasOffering_ = isOffering;
    if (!std::exchange(hasStarted_, true)) {
      if (!TellsVolumesFirst) Add(Options);
      Add(Game::SelectMenuRequest{.Mode = Game::SelectMenuRequest::Mode::MenuNum});
    }
    if (int mode = frame.Title.ModeId; mode > 0)
      Add(Game::TitleViewRequest{.BackgroundClicked = mode == 2,
                                 .ClickedButton = mode == 4 ? TitleButton : -1,
                                 .FisnishTitleAnimation = mode == 1});

    if (!IsKa1) TakeKa2Title(frame);

    Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(81), .TrialClear = WinsGames && !IsLooking(frame)};
    isPressing_ = !isPressing_;
    int control = int(Game::KaCtrl::CtrlMessNext);
    if (isPressing_ && frame.ScriptCtr.FlashAnimCtr[5] == 1 && !controls_.empty()) {
      control = controls_.front();
      controls_.erase(controls_.begin());
    }
    if (frame.Ka2HsTitle.Mode == decltype(frame.Ka2HsTitle.Mode)::ETitleStateWait)
      control = int(Game::KaCtrl::CtrlMenuEnter);
    if (int played = isPressing_ && PlayGame ? PlayGame(frame) : -1; played >= 0) control = played;
    if (HoldsSkip) request.CtrlList[size_t(Game::KaCtrl::CtrlMessSkip)] = true;
    else request.CtrlList[size_t(control)] = isPressing_;
    request.LstickX = isPressing_ ? Stick : 0;
    request.NeedUpdatePosition = LastTouch.has_value();
    request.Position = LastTouch.value_or(Game::KasVector2());
    if (Touch) Touch(frame);
    Add(request);
  }

  /// Not in a locked room, which needs a number.
  bool IsLooking(const Game::UpdateFrame& frame) const {
    return (IsKa1 ? frame.ScriptData.SpfFlg : frame.Ka2ScriptData.SpfFlg)[0] && int(frame.Ka2Escape.Mode) == 0;
  }

  /// A new story, whatever was saved.
  void TakeKa2Title(const Game::UpdateFrame& frame) {
    constexpr int newStory = 1, yes = 1;
    if (frame.Ka2HsTitle.Mode == decltype(frame.Ka2HsTitle.Mode)::ETitleStateSelect)
      Add(GameKa2::Ka2UpdateTitleRequest{.Select = newStory});
    if (frame.Ka2CheckWindow.Mode == decltype(frame.Ka2CheckWindow.Mode)::ECheckWindowStateMain)
      Add(GameKa2::Ka2UpdateCheckWindowRequest{.Select = yes});
  }

  static inline Player* playing;
  std::deque<int> choices_;
  std::vector<int> controls_;
  Page page_;
  std::string archive_;
  std::span<uint8_t> buffer_;
  std::vector<AnyMessage> answers_;
  int batches_ = 0;
  bool isPressing_ = false, wasOffering_ = false, hasStarted_ = false;
};

constexpr const char* story = R"(
person nao
  en Nao
scene Morning
  room river
  say nao
    en Good morning.
scene Ask
  choose
    * Asked unless asked
      en Ask
    * Evening
      en Leave
scene Asked
  set asked 3
  autosave
  if asked > 2 Ask
  room never
scene Evening
  room landing
  say
    en Good night.
  end
)";

using Strings = std::vector<std::string>;

TEST(PlayTest, FollowsTheAnswers) {
  Player player({1, 1});
  player.Play(story);
  EXPECT_EQ(player.Seen, (Strings{"river", "2 answers", "1 answers", "landing", "river", "2 answers"}));
  EXPECT_FALSE(player.AutoSaved.empty());
}

TEST(PlayTest, SavesFromItsMenuAndGoesOnFromASave) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1, load = 2;
  std::string url, data;
  auto choose = [&](std::string page) {
    url = page;
    return Game::SaveDataSelectRequest{.Selected = true, .Data = data, .SlotNumber = 3};
  };
  Player saver({save, 1}, {openMenu}, choose);
  saver.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage?mode=save");
  EXPECT_NE(saver.Saved, "");

  data = saver.AutoSaved.back();  // made after the first answer
  Player loader({load}, {openMenu}, choose);
  loader.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage");
  EXPECT_EQ(loader.Seen, (Strings{"river", "4 answers", "1 answers"}));
}

/// "Continue" would lead from the title to the title.
TEST(PlayTest, WhatTheTitleAsksIsNoPlaceToGoOnFrom) {
  Player player;
  player.Play(R"(
scene Start
  title river
  if asked Start
  choose
    * Start
      en Once more
)");
  EXPECT_EQ(player.Seen.back(), "1 answers");
  EXPECT_TRUE(player.AutoSaved.empty());
}

/// After an end, a new story may be one beside the evening: whoever chooses the evening is warned, and nobody else.
TEST(PlayTest, OnlyWhoeverWouldLoseTheirPlaceIsAskedForIt) {
  constexpr const char* twice = R"(
scene Start
  title river
  unless finished Evening
  choose
    * Anew if begun
      en Once more
    * Evening unless begun
      en Once more
    * Beside
      en Something else
scene Anew
  choose
    * Evening
      en Replace the autosave
scene Evening
  room landing
  autosave
  if finished Pause
  end
scene Pause
  choose
    * Evening
      en Go on
scene Beside
  end aside
)";
  Player first({1});
  first.KeepsFile = true;
  first.Play(twice);
  EXPECT_EQ(first.Seen, (Strings{"river", "landing", "2 answers", "landing", "1 answers"}));
  Player again({2, 1});
  again.Play(twice);
  EXPECT_EQ(again.Seen, (Strings{"river", "2 answers", "2 answers", "1 answers"}));
  EXPECT_TRUE(again.AutoSaved.empty()) << "the question itself has replaced it";
}

/// The evening's place is kept beside it.
TEST(PlayTest, ContinueLeadsToWhereThePlayerWasLast) {
  constexpr int goOn = 1, newStory = 2;
  constexpr const char* twoPlaces = R"(
scene Start
  title river
  chapter 1 17
  autosave
  room reading
  choose
    * Days
      en Ten days
scene Days
  chapter 8 25
  set "game day" 2
  autosave
  room season
  choose
    * Start
      en Leave
)";
  auto play = [&](int button, std::deque<int> choices, bool isLast = false) {
    Player player(std::move(choices));
    player.TitleButton = button;
    player.KeepsFile = !isLast;
    player.Play(twoPlaces);
    return player.Seen;
  };
  play(newStory, {});
  EXPECT_EQ(play(goOn, {1}), (Strings{"river", "reading", "1 answers", "season", "1 answers"}));
  EXPECT_EQ(play(goOn, {}, true), (Strings{"river", "season", "1 answers"}));
}

TEST(PlayTest, AMenuClosesWhenTheStoryGoesOnElsewhere) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1;
  Player player({save}, {openMenu}, [](const std::string&) { return Game::SaveDataSelectRequest{}; });
  player.Play(R"(
scene Start
  on request Game.SaveDataSelectRequest Away
  say
    en Wait.
scene Away
  room river
  choose
    * Away
      en Stay
)");
  EXPECT_EQ(player.Seen, (Strings{"4 answers", "river", "1 answers"}));
  EXPECT_FALSE(player.IsMenuOpen);
}

TEST(PlayTest, SkipsOnlyWhatWasReadAndStopsAtANewChapter) {
  constexpr const char* chapters = R"(
scene Morning
  say
    en One.
  say
    en Two.
  room river
  chapter 1 2
  say
    en Three.
  choose
    * Morning
      en Again
)";
  Player newcomer;
  newcomer.HoldsSkip = true;
  newcomer.Play(chapters);
  EXPECT_EQ(newcomer.Seen, (Strings{"it never ends"}));
  Player reader;
  reader.KeepsFile = true;
  reader.Play(chapters);
  EXPECT_EQ(reader.Seen, (Strings{"river", "1 answers"}));
  Player again;
  again.HoldsSkip = true;
  again.Play(chapters);
  EXPECT_EQ(again.Seen, (Strings{"river", "it never ends"}));
}

/// The first title has a button that shows it, the second one a sign.
TEST(PlayTest, WhoeverHasButtonsReadsThatTheStoryGoesOnByItself) {
  using enum Game::KaCtrl;
  for (bool isKa1 : {true, false}) {
    Player player;
    player.IsKa1 = isKa1;
    player.PlayGame = [hasBegun = false](const Game::UpdateFrame& frame) mutable {
      bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1;
      return int(isSpeaking && !std::exchange(hasBegun, true) ? CtrlMessAuto : CtrlSquare);
    };
    player.Play(R"(
hints 1680 696 1824
scene Start
  say | One.
  choose
    * Start | Again
)");
    Strings expected{"hint-auto@keys", "hint-auto@pad", "1 answers"};
    EXPECT_EQ(player.Seen, isKa1 ? Strings{"1 answers"} : expected);
  }
}

/// Each has its turn, one also twice; a save made within one finds the way back to the others.
TEST(PlayTest, TalksAboutEachTopic) {
  constexpr const char* talk = R"(
scene Landing
  room landing
scene Talk
  topics
    en Ask.
    * Hands
      en Your hands
    * Light
      en A light
  room dusk
  end
scene Hands
  autosave
  say
    en Here they are.
  back
scene Light
  back
)";
  Player player({1, 1, 2});
  player.Play(talk);
  Strings rest{"2 topics, 1 talked about", "2 topics, 1 talked about", "dusk", "2 topics, 0 talked about"};
  auto all = rest;
  all.insert(all.begin(), {"landing", "2 topics, 0 talked about"});
  EXPECT_EQ(player.Seen, all);

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  auto within = std::find_if(player.AutoSaved.begin(), player.AutoSaved.end(),
                             [](auto& save) { return save.starts_with("scene Hands"); });
  ASSERT_NE(within, player.AutoSaved.end());
  Player loader({load, 1, 2}, {openMenu}, [&](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = *within, .SlotNumber = 1};
  });
  loader.Play(talk);
  rest.insert(rest.begin(), {"landing", "4 answers"});
  EXPECT_EQ(loader.Seen, rest);
}

/// Where no screens are shown, the story draws its answers, and a short press of the lower button opens and closes its
/// menu.
TEST(PlayTest, AControllerIsEnough) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  player.LastTouch = Canvas::ToCore({1404, 264});  // where the first answer is
  int pressesSince = 0;                            // the menu was closed
  bool isOpen = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (std::exchange(isOpen, frame.IsMenuOpend) != isOpen) player.Seen.push_back(isOpen ? "opened" : "closed");
    bool wasClosed = !player.Seen.empty() && player.Seen.back() == "closed";
    if (!wasClosed && pressesSince == 0) return int(isOpen ? CtrlMenuBack : CtrlCross);
    ++pressesSince;
    return int(pressesSince < 40 ? CtrlMessNext : pressesSince == 40 ? CtrlMenuDown : CtrlMenuEnter);
  };
  player.Play(R"(
scene Start
  say
    en One.
  choose
    * First
      en First
    * Second
      en Second
scene First
  room first
scene Second
  room second
)");
  EXPECT_EQ(Strings(player.Seen.begin(), player.Seen.begin() + 3), (Strings{"opened", "closed", "second"}));
}

/// Somebody thanks for a gift; then the topics wait as before, and no sign tells to read on.
TEST(PlayTest, AGiftLeavesTheTopicsAsTheyWere) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int none = 0, talking = 1, closed = 255, longEnough = 9;
  Player player({none, none});
  bool wasThanked = false, isToReadOn = false;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    bool isTold = std::any_of(std::begin(SpriteMemBlock), std::end(SpriteMemBlock), [&](auto& sprite) {
      auto picture = player.Pictures.find(sprite.TexFileNo);
      return picture != player.Pictures.end() && picture->second == "needle";
    });
    int page = frame.PbState.Current;
    if (page == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::Item});
    if (page == int(Page::Item)) player.Add(Game::PresentViewRequest{.SelectId = 1, .Post = true});
    if (page != closed) return 0;
    if (frame.ScriptData.ReActionMode != talking) return wasThanked |= isTold, int(CtrlMessNext);
    if (!wasThanked) return int(CtrlShowHandbook);
    if (++frames < longEnough) return 0;
    isToReadOn = isTold;
    player.Add(Game::TerminateRequest{});
    return 0;
  };
  player.Play(R"(
next needle 1644 930 dip
handbook
table gifts
wool | Wool
table thanks
ren | Thank you.
table people
nao | Sixteen
ren | Thirty-four
person ren
  en Ren
scene Start
  show ren
  topics
    en Ask.
    * Start | Your hands
)");
  EXPECT_TRUE(wasThanked);
  EXPECT_FALSE(isToReadOn);
}

/// Whoever talks about one thing after the other can save in between; an answer that the story waits for has no menu.
TEST(PlayTest, TheMenuOpensBesideTopicsOnly) {
  using enum Game::KaCtrl;
  for (std::string_view list : {"topics", "choose"}) {
    Player player;
    player.HasScreens = false;
    bool hasOpened = false;
    player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int far = 200;
      hasOpened |= frame.IsMenuOpend;
      if (hasOpened || ++frames > far) player.Add(Game::TerminateRequest{});
      return int(CtrlShowHandbook);
    };
    player.Play(fmt::format("scene Start\n  {}\n    en Ask.\n    * Hands | Your hands\nscene Hands\n  back", list));
    EXPECT_EQ(hasOpened, list == "topics");
  }
}

constexpr const char* roomStory = R"(=== Main.txt
scene Start
  room cabin/seat
  look until Lamp
    * Lamp lamp
    * NotYet leave door
    * Cups cup-*
    * Ren ren@lamp
  room away
  choose
    * Start
      en Again
scene Lamp
  show lamp
  wait 0.1
  back
scene NotYet
  show not-yet
  wait 0.1
  back
scene Cups
  show cups
  wait 0.1
  back
scene Ren
  show met
  wait 0.1
  back
=== rooms/cabin
model lamp 0 10 20 5 5 5
model door 10 10 20 5 5 5
model cup-1 20 10 20 5 5 5
model cup-2 20 10 20 5 5 5
camera seat 0 15 0 0 15 20 45
)";

static bool LooksAround(const std::vector<int32_t>& flags) {
  bool isInRoom = flags[0] & 1 << Game::SCDATA_SPF_SEARCH, isSpeaking = flags[0] & 1 << Game::SCDATA_SPF_MESS_DRAW;
  return isInRoom && !isSpeaking;
}

/// Things answer a touch by their scenes; the way out leads on once the story has what it wants.
TEST(PlayTest, ARoomIsLeftOnceItWasSeen) {
  Player player;
  std::deque<int> touched{1, 2, 20, 0, 1};  // the door, a cup of two, a person, the lamp, the door
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (!LooksAround(frame.ScriptData.SpfFlg) || touched.empty()) return -1;
    player.Add(Game::SelectedModelRequest{.Id = touched.front()});
    touched.pop_front();
    return 0;
  };
  player.Play(roomStory);
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });  // there from the beginning
  EXPECT_EQ(player.Seen, (Strings{"not-yet", "cups", "met", "lamp", "away", "1 answers"}));
}

/// One control after the other, while somebody looks around.
static std::function<int(const Game::UpdateFrame&)> PressInRoom(std::deque<int> hands) {
  return [hands](const Game::UpdateFrame& frame) mutable {
    if (!LooksAround(frame.ScriptData.SpfFlg) || hands.empty()) return -1;
    int control = hands.front();
    hands.pop_front();
    return control;
  };
}

/// They stand where the way is narrow, one on each side.
TEST(PlayTest, NobodyWalksThroughPeople) {
  using enum Game::KaCtrl;
  constexpr float end = 90, arm = 4.9f;  // in steps of the core, ten to a metre
  constexpr std::pair<float, float> people[] = {{-3.5f, 40}, {7.5f, 51}};
  Player player;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int far = 4000;
    bool isThere = !player.Views.empty() && player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)] > end;
    if (isThere || ++frames > far) player.Add(Game::TerminateRequest{});
    return int(LooksAround(frame.ScriptData.SpfFlg) ? CtrlMenuUp : CtrlMessNext);
  };
  player.Play(R"(=== Main.txt
scene Start
  room pier/shore
  walk
    en Pier
    * Start boat
    * Start ren@boat
    * Start toku@boat
=== rooms/pier
model boat -20 1 40 5 5 5
camera shore -3.5 15 0 -3.5 15 40 45
camera end 7.5 15 100 0 15 120 45
)");
  ASSERT_FALSE(player.Views.empty());
  EXPECT_GT(player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)], end);
  for (auto& view : player.Views)
    for (auto [x, z] : people) ASSERT_GT(std::hypot(view[1] - x, view[3] - z), arm) << view[1] << " " << view[3];
}

/// With keys or a pad, whatever is nearest to the middle is touched, though it lies lower than one looks. How long it
/// takes to turn there is the player's choice.
TEST(PlayTest, ARoomIsSearchedByKeys) {
  using enum Game::KaCtrl;
  for (auto [speed, frames] : {std::pair(2, 22), {4, 15}, {0, 44}}) {
    Player player;
    player.Options.TargetSpeed = speed;
    std::deque<int> hands;
    for (auto way : {CtrlMenuLeft, CtrlMenuRight, CtrlMenuLeft}) {  // to the door, the lamp, and the door
      hands.insert(hands.end(), size_t(frames), int(way));
      hands.push_back(int(CtrlMenuEnter));
    }
    player.PlayGame = PressInRoom(hands);
    player.Play(roomStory);
    std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });
    EXPECT_EQ(player.Seen, (Strings{"not-yet", "lamp", "away", "1 answers"})) << speed;
  }
}

/// The button that opens the log while somebody speaks is a finger's as well as a pad's.
TEST(PlayTest, ThePadsSelectTakesNoSignsAway) {
  using enum Game::KaCtrl;
  Player player;
  int presses = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (!LooksAround(frame.ScriptData.SpfFlg)) return -1;
    if (++presses <= 2) return int(CtrlMenuLeft);
    if (presses == 6) player.SawHands = false;
    if (presses == 9) player.Seen.push_back(player.SawHands ? "signs" : "no signs");
    return int(presses < 9 ? CtrlSelect : CtrlLeaveArea);
  };
  player.Play(R"(=== Main.txt
table hands
look right | Touch
scene Start
  room cabin/seat
  look
    * right leave
  room away
  choose
    * Start
      en Again
=== rooms/cabin
model lamp 0 15 20 1 1 1
camera seat 0 15 0 0 15 20 45
)");
  EXPECT_EQ(player.Seen, (Strings{"cabin", "signs", "away", "1 answers"}));
}

/// What lies in the middle has a name before it's touched, also where it is too far away for a mark.
TEST(PlayTest, TheRingNamesWhatTheButtonTouches) {
  using enum Game::KaCtrl;
  Player player;
  player.InMiddle = 255;  // the first model
  player.PlayGame = [&, hasTurned = false](const Game::UpdateFrame& frame) mutable {
    if (!LooksAround(frame.ScriptData.SpfFlg)) return -1;
    if (!std::exchange(hasTurned, true)) return int(CtrlMenuDown);
    return player.GameText == u"Lamp" ? int(CtrlMenuEnter) : -1;
  };
  player.Play(R"(=== Main.txt
scene Start
  room cabin/seat
  look
    * right lamp | Lamp
  room away
  choose
    * Start | Again
=== rooms/cabin
model lamp 0 15 500 5 5 5
camera seat 0 15 0 0 15 20 45
)");
  EXPECT_EQ(player.Seen, (Strings{"cabin", "away", "1 answers"}));
}

/// The end of a story: two things side by side, which show themselves when they are touched.
constexpr const char* lampAndCup = R"(scene Lamp
  show lamp
  wait 0.1
  back
scene Cup
  show cup
  wait 0.1
  back
=== rooms/cabin
model lamp 0 15 20 1 1 1
model cup 1 15 20 1 1 1
camera seat 0 15 0 0 15 20 45
)";

/// Of two things side by side, the button takes the one that wasn't touched yet, also after a way through other rooms.
TEST(PlayTest, ARoomIsAsItWasForWhoeverComesBack) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter), int(CtrlLeaveArea)});
  player.Play(std::string(R"(=== Main.txt
scene Start
  call Cabin
  call Cabin
  choose
    * Start
      en Again
scene Cabin
  room cabin/seat
  look
    * Lamp lamp
    * Cup cup
    * right leave
  room away
  back
)") + lampAndCup);
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "away"; });
  EXPECT_EQ(player.Seen, (Strings{"lamp", "cup", "1 answers"}));
}

/// Whoever comes into a room again, later in the story, needn't touch again what is known.
TEST(PlayTest, WhatWasTouchedIsKnownInALaterSearch) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter)});
  player.Play(std::string(R"(=== Main.txt
scene Start
  room cabin/seat
  look
    * Lamp lamp
    * right leave
  room cabin/seat
  look until Lamp Cup
    * Lamp lamp
    * Cup cup
  choose
    * Start
      en Again
)") + lampAndCup);
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin"; });
  EXPECT_EQ(player.Seen, (Strings{"lamp", "cup", "1 answers"}));
}

TEST(PlayTest, ALockedDoorOpensByItsNumber) {
  using Request = GameKa2::Ka2EscapeRequest;
  using Mode = enum GameKa2::Ka2Escape::Mode;
  constexpr int door = int(0xFF0000FF);  // the colour of the first thing in the room
  Player player;
  player.IsKa1 = false;
  std::deque<AnyMessage> hands;
  auto add = [&](const auto& message) { hands.push_back(AnyMessage::Copy(message)); };
  add(Request{.Open = true, .SelectId = 1});
  add(Request{.Useon = true, .SelectId = 0});
  add(Request{.Useoff = true, .SelectId = 1});
  add(Request{.Open = true, .SelectId = 7});  // there is no such thing
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = 0});  // the cup has nothing to do with the pencil, and that is said
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = -1});  // back on the shelf
  add(Game::SelectedModelRequest{.Id = -1});     // beside what is open
  add(Game::SelectedModelRequest{.Id = -1, .Color = door});
  add(Request{.Enter = true});
  add(Request{.SelectId = 3, .UpCursor = true});
  add(Request{.Enter = true});
  std::set<Mode> modes;
  int spoken = 0;
  player.PlayGame = [&, last = Mode()](const Game::UpdateFrame& frame) mutable {
    auto before = std::exchange(last, frame.Ka2Escape.Mode);
    spoken += last == Mode::EscapeScriptWait1 && before != last;
    modes.insert(frame.Ka2Escape.Mode);
    if (int(frame.Ka2Escape.Mode) == 0 || frame.Ka2Escape.Mode == Mode::EscapeScriptWait1 || hands.empty()) return -1;
    player.Add(hands.front());
    hands.pop_front();
    return 0;
  };
  player.Play(R"(=== Main.txt
scene Start
  room cabin/seat
  look
    * right 1901 door
    * Wrong
    * Pencil pencil
    * Shaded ticket if shaded
    * Ticket ticket
    * Shaded pencil+ticket
    * Cup cup
  room away
  choose
    * Start
      en Again
scene Wrong
  show wrong
  wait 0.1
  back
scene Pencil
  show sharp
  wait 0.1
  back
scene Ticket
  show unreadable
  wait 0.1
  back
scene Cup
  back
scene Shaded
  set shaded
  show readable
  wait 0.1
  back
=== rooms/cabin
model door 10 10 20 5 5 5
camera seat 0 15 0 0 15 20 45
)");
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"unreadable", "readable", "wrong", "away", "1 answers"}));
  EXPECT_EQ(spoken, 4);
  EXPECT_EQ(modes, (std::set{Mode::EscapeDefault, Mode::EscapeStartWait, Mode::EscapeItemDetail,
                             Mode::EscapeScriptWait1, Mode::EscapeNumberInputWait}));
}

/// The button takes what one sees: the shelf lies before the mat, which is nearer to the middle than the lamp.
TEST(PlayTest, WhatLiesBehindTheShelfIsNotTouchedByKeys) {
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    return LooksAround(frame.Ka2ScriptData.SpfFlg) ? int(Game::KaCtrl::CtrlMenuEnter) : -1;
  };
  player.Play(R"(=== Main.txt
scene Start
  room cabin/seat
  look
    * right 1901 door
    * Mat mat
    * Lamp lamp
    * Pencil pencil
scene Mat
  room mat
  choose
    * Start | Again
scene Lamp
  room lamp
  choose
    * Start | Again
scene Pencil
  back
=== rooms/cabin
model door 0 15 -50 2 2 2
model mat 0 1 50 2 2 2
model lamp 9 15 50 2 2 2
camera seat 0 15 0 0 15 20 45
)");
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"lamp", "1 answers"}));
}

/// A short push down is enough to come to the shelf, and one up to come back: there the same lamp is aimed at.
TEST(PlayTest, AShortPushLeadsToTheShelf) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  std::deque<int> hands{int(CtrlMenuDown), int(CtrlMenuEnter), int(CtrlMenuBack), int(CtrlMenuUp), int(CtrlMenuEnter)};
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    using Mode = enum GameKa2::Ka2Escape::Mode;
    auto mode = frame.Ka2Escape.Mode;
    if ((mode != Mode::EscapeStartWait && mode != Mode::EscapeItemDetail) || hands.empty()) return -1;
    int control = hands.front();
    hands.pop_front();
    return control;
  };
  player.Play(R"(=== Main.txt
scene Start
  room cabin/seat
  look
    * right 1901 door
    * Lamp lamp
    * Pencil pencil
scene Lamp
  room lamp
  choose
    * Start | Again
scene Pencil
  show pencil
  wait 0.1
  back
=== rooms/cabin
model door 0 15 -50 2 2 2
model lamp 0 15 50 2 2 2
camera seat 0 15 0 0 15 20 45
)");
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"pencil", "lamp", "1 answers"}));
}

/// Each press takes the car one stop further, also while it rides.
TEST(PlayTest, TheCarRidesAsFarAsTheButtonWasPressed) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.WinsGames = false;
  player.PlayGame = [presses = 0, stands = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int passing = 10;  // presses that a stop on the way lasts
    auto& state = frame.Ka2Tansaku.TansakuState;
    if (!state.Initialized || state.ScrMode != decltype(state.ScrMode)::ScrDisp) return -1;
    if (presses < 3) return ++presses, int(CtrlMenuUp);
    stands = state.NameMode == decltype(state.NameMode)::Disp ? stands + 1 : 0;
    return stands > passing ? int(CtrlMenuEnter) : -1;
  };
  player.Play(R"(=== Main.txt
table places
town | The town
bakery | The bakery
loop | The loop
top | The top
scene Start
  ride town
    * Bakery town bakery
    * Bakery loop
    * Top top
scene Bakery
  room bakery
  choose
    * Start | Again
scene Top
  room top
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen, (Strings{"top", "1 answers"}));
}

/// All that was touched while the first letter was on its way is hit in turn.
TEST(PlayTest, AWordIsSpeltAsQuicklyAsOneTouches) {
  Player player;
  std::deque<Game::KasVector2> letters{{-60, 358}, {840, 270}, {540, 194}};  // where the boats begin
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeAnagramGame || letters.empty()) return -1;
    player.Add(Game::UpdateAnagramRequest{.Position = letters.front(), .CharacterShoot = true});
    letters.pop_front();
    return 0;
  };
  player.Play(R"(
scene Start
  spell
    * right | [ABC]
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  room wrong
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"suzu", "won", "1 answers"}));
}

/// Its pages show what the player has learned, and whom they have met.
TEST(PlayTest, TheHandbookIsFilledFromTheTables) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  Player player;
  int chapter = 0;
  bool offersRules = false;
  player.PlayGame = [&, last = -1, page = 0](const Game::UpdateFrame& frame) mutable {
    constexpr Page pages[] = {Page::Kotodama, Page::Report, Page::Backlog, Page::Close};
    int current = frame.PbState.Current;
    bool isTop = current == int(Page::Top), isClosed = current == 255;
    if (isTop) chapter = frame.ScriptData.MainFilname0;
    offersRules |= isTop && frame.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK] & Game::SCDATA_FLG_PB_CONTROL;
    if (std::exchange(last, current) != current && !isTop) page = std::min(page + !isClosed, 3);
    if (isClosed) return int(page == 0 ? CtrlShowHandbook : CtrlMessNext);
    bool isRead = current != int(Page::Kotodama) || player.Seen.back() == "It is old.";
    if (isTop) player.Add(Game::PbRequest{.Mode = pages[page]});
    else if (!isRead) player.Add(Game::KotodamaViewRequest{.Enter = true, .SelectId = 2});
    return isTop || !isRead ? 0 : int(CtrlMenuBack);
  };
  player.Play(R"(
handbook
table clues
light | No light
bolt | The old bolt
bolt. | It is old.
table people
nao | Sixteen
ren | Thirty-four
ren-1 Start | On the river.
ren-2 Later | Still there.
person ren
  en Ren
scene Start
  chapter 3 17
  gain bolt
  say ren
    en One.
  room river
  choose
    * Start
      en Again
scene Later
)");
  EXPECT_EQ(player.Seen,
            (Strings{"notice", "2 The old bolt", "It is old.", "2 pages 1", "2 lines", "river", "1 answers"}));
  EXPECT_EQ(chapter, 3);
  EXPECT_FALSE(offersRules) << "the story tells none";
}

TEST(PlayTest, WhoeverHearsTheQuestionAgainIsBackAtTheirTicket) {
  constexpr size_t tickets = size_t(GameKa2::Ka2PbRequest::PbMode::Kotodama);
  constexpr int open = 5;
  Player player;
  player.IsKa1 = false;
  std::vector<int> cursors;
  player.PlayGame = [&, wasOpen = false, hasAsked = false](const Game::UpdateFrame& frame) mutable {
    auto& pages = frame.Ka2PocketBook.PbEventState;
    bool isOpen = pages.size() > tickets && pages[tickets] == open;
    int cursor = frame.Ka2Progress.SelectCursor;
    if (!std::exchange(wasOpen, isOpen) && isOpen) cursors.push_back(cursor);
    if (!isOpen) return -1;
    if (cursor == 0) player.Add(GameKa2::Ka2KotodamaViewRequest{.Select = true, .SelectId = 2});
    else if (!std::exchange(hasAsked, true)) player.Add(GameKa2::Ka2KotodamaViewRequest{.LeftItem = true});
    else player.Add(GameKa2::Ka2KotodamaViewRequest{.Post = true});
    return 0;
  };
  player.Play(R"(
handbook
table clues
light | No light
halt | The closed halt
scene Start
  gain light
  gain halt
  say | There's nothing there.
  present
    * right halt
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  back
)");
  EXPECT_EQ(cursors, (std::vector{0, 1}));
  EXPECT_EQ(player.Seen.back(), "1 answers");
}

/// In the first title it is the last row, and nobody's answer.
TEST(PlayTest, TheQuestionIsAskedAgain) {
  Player player;
  player.PlayGame = [&, wasOpen = false, times = 0](const Game::UpdateFrame& frame) mutable {
    bool isOpen = frame.Ka1PbKotodama.Mode == decltype(frame.Ka1PbKotodama.Mode)::PbListModeList;
    if (!isOpen) return wasOpen = false, -1;
    if (!std::exchange(wasOpen, true)) ++times;
    player.Add(Game::KotodamaViewRequest{.Select = true, .SelectId = times == 1 ? 1000 : 1, .Post = true});
    return 0;
  };
  player.Play(R"(
handbook
table clues
light | No light
light. | It was dark.
scene Start
  gain light
  say | Why?
  present
    * right light
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  room wrong
  back
)");
  std::erase_if(player.Seen, [](auto& seen) { return seen == "It was dark."; });
  EXPECT_EQ(player.Seen,
            (Strings{"notice", "1 No light", "1000 Question", "1 No light", "1000 Question", "won", "1 answers"}));
}

/// The handbook tells how to play what is running: a game, also while a scene answers it, or else the story.
TEST(PlayTest, RulesAreReadAgain) {
  using enum Game::KaCtrl;
  Player player;
  std::vector<int> times;  // that each of them was there
  player.PlayGame = [&, asked = 0, wasActive = false](const Game::UpdateFrame& frame) mutable {
    bool isGame = frame.TrialData.Mode == decltype(frame.TrialData.Mode)::ModeCriminalSelectGame;
    bool isActive = frame.Ka1HsSystemGuideFra.IsActive;
    if (!std::exchange(wasActive, isActive) && isActive) times.push_back(0);
    if (isActive) return ++times.back(), int(CtrlPause);
    if (frame.PbState.Current == int(Game::PbRequest::PbMode::Top)) {
      EXPECT_TRUE(frame.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK] & Game::SCDATA_FLG_PB_CONTROL);
      player.Add(Game::HelpRequest{.Open = true});
      return int(CtrlMenuBack);
    }
    bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1, isAnswered = player.Seen.size() == 3;
    if (isSpeaking && asked == isAnswered) return ++asked, int(CtrlShowHandbook);
    return isGame ? int(CtrlMenuEnter) : -1;
  };
  player.Play(R"(
handbook
table help
story | Read on.
pick | Choose one.
scene Start
  say | One.
  room river
  pick
    * right toku if asked
    * Toku toku
  room landing
  choose
    * Start | Again
scene Toku
  set asked
  say | Not me.
  room toku
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"Read on.", "river", "Choose one.", "Choose one.", "toku", "landing", "1 answers"}));
  ASSERT_EQ(times.size(), 3u);
  EXPECT_GT(times[1], times[0] + 10) << "only what comes by itself outlasts stray taps";
  EXPECT_EQ(times[2], times[0]);
}

/// Nothing is loud before the core has heard how loud the player wants it.
TEST(PlayTest, MusicWaitsForThePlayersVolumes) {
  for (bool comeFirst : {false, true}) {
    Player player;
    player.TellsVolumesFirst = comeFirst;
    player.Play("scene A\n music 7\n room dusk\n music 8\n choose\n * A\n en Go");
    EXPECT_EQ(player.Heard, (Strings{"1 0.5 1 0", "music 7", "music 8"}));
  }
}

/// Wrong answers are answered by scenes, after which the game goes on where it was, also from a save. The fifth begins
/// it again.
TEST(PlayTest, AGameGoesOnAfterItsScenes) {
  constexpr const char* game = R"(
scene Start
  pick
    en Whose hand?
    * Toku toku
    * right ren if asked
    * Else ren suzu
    * Lost lost
  if answer-ren Won
  room never
scene Toku
  set asked
  autosave
  room toku
  back
scene Else
  room else
  back
scene Lost
  room lost
  back
scene Won
  if missed Never
  room won
  choose
    * Start
      en Again
scene Never
  room never
)";
  using enum Game::KaCtrl;
  std::deque<Game::KaCtrl> hands;
  auto play = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame || hands.empty()) return -1;
    auto control = hands.front();
    hands.pop_front();
    return int(control);
  };
  Player player;
  hands = {CtrlMenuRight, CtrlMenuEnter, CtrlMenuLeft, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  player.PlayGame = play;
  player.Play(game);
  EXPECT_EQ(player.Seen, (Strings{"else", "toku", "won", "1 answers"}));

  Player loser;
  hands = {CtrlMenuLeft,  CtrlMenuEnter, CtrlMenuEnter, CtrlMenuEnter, CtrlMenuEnter,
           CtrlMenuEnter, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  loser.PlayGame = play;
  loser.Play(game);
  EXPECT_EQ(loser.Seen, (Strings{"else", "lost", "toku", "won", "1 answers"}));
}

/// One that had to begin anew counts, and pays, as little as one that was nearly lost.
TEST(PlayTest, TheResultKnowsWhoHadToBeginAnew) {
  using enum Game::KaCtrl;
  constexpr int patience = 5;
  for (int wrong : {0, patience}) {
    Player player;
    std::u16string result;
    int answers = 0;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (frame.UpdateResult.Phase == 20) result = player.GameText;
      if (frame.UpdateResult.Phase == 20 && result.find(u'+') != result.npos) return int(CtrlMenuEnter);
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame) return -1;
      return int(answers++ == wrong ? CtrlMenuRight : CtrlMenuEnter);
    };
    player.Play(R"(
table result
  9 | Remark
  pick | Whose hand
  blue-1 | First
  blue-9 | Ninth
scene Start
  pick | Whose hand?
    * Wrong toku
    * right ren
    * Wrong lost
  open result
  choose
    * Start | Again
scene Wrong
  back
)");
    SCOPED_TRACE(wrong);
    EXPECT_NE(result.find(wrong ? u"First" : u"Ninth"), result.npos);
    EXPECT_NE(result.find(wrong ? u"+1" : u"+5"), result.npos);
  }
}

/// Whoever was steering a mark can drag at once.
TEST(PlayTest, AFingerTakesOverFromKeys) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  constexpr Place tray{480, 880}, places[] = {{336, 370}, {744, 370}};
  constexpr int turn = 20, taken = 10, moved = 15;  // frames in which somebody plays: keys, then a finger
  int at = 0;
  player.PlayGame = [&](const Game::UpdateFrame&) { return at % turn > 2 && at % turn < 8 ? int(CtrlDigitalUp) : -1; };
  player.Touch = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2ClimaxInfer.Mode != 6) return;
    int step = at % turn, panel = at++ / turn % 2;
    if (step < taken) return;
    Place place = step < moved ? Place{tray.X + 324 * float(panel), tray.Y} : places[panel];
    auto position = Canvas::ToCore(place);
    player.Add(GameKa2::Ka2UpdateClimaxInferRequest{.PosX = int(position.X), .PosY = int(position.Y), .Pushed = true});
  };
  player.Play(R"(
scene Start
  panels
    * right one | One
    * right two | Two
    * Wrong
  room sewn
  choose
    * Start
      en Again
scene Wrong
  room wrong
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"one", "two", "sewn", "1 answers"}));
}

/// Its place is told all the time: nothing changes in it when keys have moved the aim meanwhile.
TEST(PlayTest, AFingerShootsWhereItWasBefore) {
  using enum Game::KaCtrl;
  constexpr int running = 11, moved = 20;
  Player player;
  int turns = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (int(frame.TrialData.Mode) != running) return -1;
    player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
    return int(++turns < moved ? CtrlDigitalDown : CtrlTrialShoot);
  };
  player.Play(R"(
table clues
  light | No light
scene Start
  gain light
  debate
    * right light
    * say nao | [It was very dark]
  room answered
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"nao", "notice", "answered", "1 answers"}));
}

/// A finger opens the whole rack, and keys go on there.
TEST(PlayTest, KeysTakeATicketFromTheWholeRack) {
  using enum Game::KaCtrl;
  constexpr int running = 11, wholeRack = 9;
  constexpr auto none = CtrlMoveUp;
  for (auto close : {CtrlMenuEnter, CtrlMenuBack}) {
    Player player;
    std::deque keys{none, CtrlMenuDown, CtrlMenuDown, CtrlMenuUp, CtrlMenuDown, close};
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (int(frame.TrialData.Mode) != running) return -1;
      player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
      bool isOpen = int(frame.Ka1HsTrialBullet.Mode) == wholeRack;
      if (!keys.empty() && !isOpen) return int(CtrlTrialPrevBullet);
      if (!keys.empty()) {
        int key = int(keys.front());
        keys.pop_front();
        return key;
      }
      return int(CtrlTrialShoot);
    };
    player.Play(R"(
table clues
  dark | No moon
  light | No light
  song | A song
scene Start
  gain dark
  gain light
  debate
    * right song
    * Wrong dark light
    * say nao | [It was very dark]
  room answered
  choose
    * Start
      en Again
scene Wrong
  room wrong
  back
)");
    EXPECT_EQ(player.Seen, (Strings{"nao", "notice", "nao", "answered", "1 answers"}));
  }
}

/// The first sign of all stands still until it's answered, and so does the clock. A finger on the screen's own stick
/// needs no signs for keys; a pad's stick does.
TEST(PlayTest, TheTrolleyWaitsForItsFirstSign) {
  constexpr int running = 142, longerThanTheGame = 2500;
  for (bool isFinger : {true, false}) {
    Player player;
    player.IsKa1 = false;
    int turns = 0;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (int(frame.Ka2HsTrial.Mode) != running) return -1;
      player.Stick = ++turns > longerThanTheGame && turns % 20 == 0 ? -1 : 0;
      return isFinger ? int(Game::KaCtrl::CtrlMessNext) : int(Game::KaCtrl::CtrlRun);
    };
    player.Play(R"(
table hands
  track left | Other track
scene Start
  beat track
    * right <
    * Late late
  room below
  choose
    * Start
      en Again
scene Late
  room late
  back
)");
    EXPECT_EQ(player.Seen, (Strings{"below", "1 answers"}));
    EXPECT_EQ(player.SawHands, !isFinger);
  }
}

/// A finger that stays turns the pages as long as it does; a swipe is too short for that, and is no lower button.
TEST(PlayTest, ASwipeLeavesTheBookAsItIs) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  constexpr int reading = 100, swipes = 4;
  Player player;
  player.IsKa1 = false;
  bool wasRead = false, hadMenu = false;
  int turns = 0, page = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    hadMenu |= int(frame.Ka2NovelMenu.Mode) != 0;
    if (frame.Ka2NovelTitle.Mode == Title::ENovelTitleStateSelect) {
      if (std::exchange(wasRead, true)) return int(CtrlMenuBack);
      player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = 1});
    }
    if (frame.Ka2Novel.Mode != reading || ++turns > swipes) return -1;
    page = frame.Ka2Novel.CurrentPage;
    return int(CtrlMessSkip);
  };
  player.Play(R"(
table novel
  one | One
  two | Two
scene Start
  open novel
  room closed
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"closed", "1 answers"}));
  EXPECT_FALSE(hadMenu);
  EXPECT_EQ(page, 1);
}

/// The list tells in every frame where the player is in it.
TEST(PlayTest, TheBookShowsWhoeverIsChosen) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  using People = enum GameKa2::Ka2NovelChara::Mode;
  constexpr int people = 3;
  Player player;
  player.IsKa1 = false;
  std::map<int, std::u16string> shown;
  int frames = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2NovelTitle.Mode == Title::ENovelTitleStateSelect) {
      if (!shown.empty()) return int(CtrlMenuBack);
      player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = people});
    }
    if (frame.Ka2NovelChara.Mode != People::ENovelCharaStateMain) return -1;
    int chosen = 1 + frames++ / 10;
    if (chosen > 2) return int(CtrlMenuBack);
    player.Add(GameKa2::Ka2UpdateNovelCharaRequest{.Select = chosen});
    shown[chosen] = player.GameText;
    return 0;
  };
  player.Play(R"(
person marit | Marit
person anselm | Anselm
table people
  marit | 29
  marit-1 Start | Conducts.
  anselm | 63
  anselm-1 Start | Minds the wheel.
table novel
  one | One
scene Start
  open novel
  room closed
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"closed", "1 answers"}));
  EXPECT_EQ(shown, (std::map<int, std::u16string>{{1, u"Marit29Conducts."}, {2, u"Anselm63Mindsthewheel."}}));
}

TEST(PlayTest, AHandWearsAThimbleOnEachFinger) {
  enum { Main = 2, Skills = 10, Thimbles = 1, Begin = 3 };
  Player player;
  int next = 0;
  std::string worn, described;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    constexpr int count = 6;
    auto& script = frame.ScriptCtr;
    if (script.BriefingState == Main) player.Add(Game::UpdateBriefingRequest{.Selected = next ? Begin : Thimbles});
    if (script.BriefingState != Skills) return -1;
    worn.clear();
    for (auto& skill : frame.SkillInfo) worn += skill.Equiped ? '1' : '0';
    described = frame.SkillInfo.back().Desc;
    bool hasTried = next == count;
    if (hasTried) player.Add(Game::UpdateBriefingRequest{.CancelRequest = true});
    else player.Add(Game::UpdateBriefingRequest{.SelectedSkill = next++, .EquipRequest = true});
    return -1;
  };
  player.Play(R"(
table news
  one | News
table skills
  a | A
  b | B
  c | C
  d | D
  e | E
  f | F
  f. | The last
scene Start
  open briefing
  room ready
  choose
    * Start
      en Again
)");
  EXPECT_EQ(worn, "111110");
  EXPECT_EQ(described, "The last\nAll five fingers are taken.");
}

/// As the build packed it, with its rooms.
static std::string ReadStory(const std::string& title) {
  auto packs = std::filesystem::read_symlink("/proc/self/exe").replace_filename("packs") / title;
  return PackFileSystem(packs / ("common-" + title + "-all.tp"))
      .ReadAllBytes("static/" + title + "/all/" + title + "_data.wad");
}

/// Touches everything in each room until the story lets go, and leaves the pages that stay.
static int Explore(Player& player, const Game::UpdateFrame& frame, int& touched) {
  using enum Game::KaCtrl;
  constexpr int begin = 3, things = 40, isOpen = 20, helps = 5;
  if (frame.Ka1HsSystemGuideFra.IsActive || int(frame.Ka2Help.Mode) == helps) return int(CtrlPause);
  if (frame.ScriptCtr.BriefingState == 2) player.Add(Game::UpdateBriefingRequest{.Selected = begin});
  if (frame.UpdateResult.Mode == 6) return int(CtrlMenuEnter);
  bool sells = frame.Ka2AdvVending.Mode == decltype(frame.Ka2AdvVending.Mode)::EVendingStateMain;
  if (int(frame.Lotterbox.Mode) == isOpen || sells) return int(CtrlMenuBack);
  if (!LooksAround(player.IsKa1 ? frame.ScriptData.SpfFlg : frame.Ka2ScriptData.SpfFlg)) return -1;
  player.Add(Game::SelectedModelRequest{.Id = touched++ % things});
  return touched % things == 0 ? int(CtrlLeaveArea) : 0;
}

/// A whole evening. Games are won as developers can, rooms are looked through.
static Strings PlayEvening(const std::string& title, std::deque<int> choices) {
  Player player(std::move(choices));
  player.IsKa1 = title == "ka1";
  player.WinsGames = true;
  player.PlayGame = [&, touched = 0](auto& frame) mutable { return Explore(player, frame, touched); };
  player.Play(ReadStory(title));
  return player.Seen;
}

/// Whoever has only buttons comes to an ending, too, past everything that the core draws itself. The menu is opened on
/// the way now and then.
TEST(PlayTest, BothEveningsAreReadToTheirEndsWithAController) {
  using enum Game::KaCtrl;
  for (std::string title : {"ka1", "ka2"}) {
    Player player;
    player.IsKa1 = title == "ka1";
    player.HasScreens = false;
    player.WinsGames = true;
    bool hasEnded = false;
    player.PlayGame = [&, touched = 0, presses = 0](auto& frame) mutable {
      constexpr Game::KaCtrl buttons[] = {CtrlMessNext, CtrlMessNext, CtrlMenuDown, CtrlMenuEnter};
      constexpr int openMenu = 101;
      hasEnded = std::any_of(player.Seen.begin(), player.Seen.end(),
                             [](auto& seen) { return seen.starts_with("ending-") && !seen.ends_with("seen"); });
      if (hasEnded) player.Add(Game::TerminateRequest{});
      if (frame.IsMenuOpend) return int(CtrlMenuBack);
      using Part = decltype(frame.Ka2HsSequence.Mode);
      if (frame.Ka2HsSequence.Mode == Part::ESequence_Type_Title) return int(CtrlMenuEnter);
      int control = Explore(player, frame, touched);
      if (control >= 0) return control;
      return int(++presses % openMenu == 0 ? CtrlMenuBack : buttons[size_t(presses) % std::size(buttons)]);
    };
    player.Play(ReadStory(title));
    EXPECT_TRUE(hasEnded) << title << " ends at " << fmt::format("{}", fmt::join(player.Seen, " "));
    EXPECT_LT(player.HighestPicture, 200);  // however long the evening: others have the numbers above
  }
}

/// In a game, opens the menu, and in it one row after the other. From wherever that leads, one button leads back into
/// the game. Gives the pages of the front end that were asked for, or the row where it ended.
static std::set<std::string> TryEachRow(const std::string& title, const std::string& story) {
  using enum Game::KaCtrl;
  constexpr int pause = 8, help = 30, far = 8;
  std::set<std::string> pages;
  Player player({}, {}, [&](const std::string& url) {
    pages.insert(url);
    return Game::SaveDataSelectRequest{};
  });
  player.IsKa1 = title == "ka1";
  player.HasScreens = false;
  player.LastTouch = {.X = 700, .Y = 130};  // on a row, as screens for aiming tell it all the time
  std::set<std::u16string> tried;
  int time = 0, down = 0, back = 0;
  bool isOver = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (++time % pause != 0) return 0;
    if (time < help * pause) return int(CtrlMessNext);
    if (!frame.IsMenuOpend) {
      if (isOver) player.Add(Game::TerminateRequest{});
      down = int(tried.size());
      back = 0;
      return int(CtrlShowHandbook);
    }
    if (back > far) {
      pages = {fmt::format("stuck in row {}", tried.size())};
      player.Add(Game::TerminateRequest{});
    }
    if (back > 0) return ++back, int(CtrlMenuBack);
    if (down-- > 0) return int(CtrlMenuDown);
    back = 1;
    isOver = !tried.insert(player.ChosenRow).second;
    return int(isOver ? CtrlMenuBack : CtrlMenuEnter);
  };
  player.Play(story);
  if (!isOver) pages.insert(player.Seen.empty() ? "no end" : player.Seen.back());
  return pages;
}

/// Each room and game of both evenings, as if it were the first.
TEST(PlayTest, AControllerOpensAndLeavesAllOfTheMenuInEachGame) {
  constexpr std::string_view games[] = {"walk", "look", "pick", "debate", "spell", "panels", "beat", "ride"};
  const std::set<std::string> pages{"QuitPage", "SaveDataSelectPage", "SaveDataSelectPage?mode=save", "SettingsPage"};
  for (std::string title : {"ka1", "ka2"}) {
    auto archive = ReadStory(title);
    std::istringstream lines(archive);
    std::string room, game;
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
      if (!game.empty() && line.starts_with("    ")) {
        game += line + "\n";
        continue;
      }
      if (!game.empty()) {
        SCOPED_TRACE(title + game.substr(0, game.find('\n')));
        EXPECT_EQ(TryEachRow(title, "=== Game.txt\nscene Game\n" + room + "\n" + game + "  wait 1000\n" + archive),
                  pages);
        ++count;
      }
      game.clear();
      if (line.starts_with("  room ")) room = line;
      auto word = line.substr(0, 2) == "  " ? line.substr(2, line.find(' ', 2) - 2) : "";
      if (std::find(std::begin(games), std::end(games), word) != std::end(games)) game = line + "\n";
    }
    EXPECT_GT(count, 5);
  }
}

/// Whoever sends everybody to rest lives through all ten days: each begins with the last row, and with yes.
TEST(PlayTest, TheTenDaysPassWithAController) {
  std::ifstream tables("assets/stories/ka1/Tables.txt");
  std::string story = "=== Main.txt\nscene Start\n  open season river nao\n  room over\n  wait tap\n=== Tables.txt\n";
  Player player;
  player.HasScreens = false;
  player.PlayGame = [&, frames = 0](auto&) mutable {
    using enum Game::KaCtrl;
    constexpr int pause = 10;
    constexpr Game::KaCtrl day[] = {CtrlMessNext, CtrlMenuBack,  CtrlMessNext, CtrlMenuBack, CtrlMenuEnter,
                                    CtrlMenuUp,   CtrlMenuEnter, CtrlMenuUp,   CtrlMenuEnter};
    if (std::count(player.Seen.begin(), player.Seen.end(), "over") > 0) player.Add(Game::TerminateRequest{});
    return ++frames % pause == 0 ? int(day[size_t(frames / pause) % std::size(day)]) : 0;
  };
  player.Play(story + std::string(std::istreambuf_iterator<char>(tables), {}));
  EXPECT_EQ(player.Seen.back(), "over");
}

/// What was learned before is known there, and an evening that is only seen again changes nothing.
TEST(PlayTest, AChapterBeginsAsItWas) {
  constexpr const char* story = R"(
scene Start
  music 1
  title river
scene One
  chapter 0 16
  set key 7
  choose
    * Two | On
scene Two
  chapter 1 17
  if key = 7 Right
  room wrong
scene Right
  chapter 1 18 2
  music 3
  room right
  set key 1
  choose
    * Two | Again
table evenings
  right Right | Right
)";
  enum { Evenings = 0, Chapters = 2, Chest = 3, FirstChapter = 1, Memories = 3, Choosing = 1 };
  Player first({1});
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.TitleButton = Memories;
  bool hasSeen = false, wasChoosing = false, wasAsked = false;
  int closedParts = 0;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka1SystemDialog.Mode == decltype(frame.Ka1SystemDialog.Mode)::ModeSystemDialogMain) {
      wasAsked = true;
      return int(Game::KaCtrl::CtrlMenuEnter);
    }
    if (frame.Ka1ChapterMenuMain.ClosedParts) closedParts = frame.Ka1ChapterMenuMain.ClosedParts;
    auto enter = [&](int row) { again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    auto isIn = [](auto mode, int main) { return int(mode) == main; };
    bool isInGallery = isIn(frame.UpdateSequence.Mode, 13);
    if (isIn(frame.Ka1MainMenu.Mode, 3)) enter(hasSeen ? Chapters : Chest);
    if (isIn(frame.Ka1ExtraMain.Mode, 2)) {
      if (hasSeen) return int(Game::KaCtrl::CtrlMenuBack);
      enter(Evenings);
    }
    if (isIn(frame.Ka1ChapterSelect.Mode, 3)) enter(FirstChapter);
    if (isIn(frame.Ka1ChapterMenuMain.Mode, 2)) enter(0);
    bool isChoosing = isInGallery && frame.UpdateGallery.Mode == Choosing;
    if (isChoosing && hasSeen) return int(Game::KaCtrl::CtrlMenuBack);
    if (isChoosing && !wasChoosing) enter(0);
    if (isInGallery && !isChoosing && wasChoosing) hasSeen = true;
    wasChoosing = isChoosing;
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Seen, (Strings{"river", "menu", "chest", "right", "menu", "right", "1 answers"}));
  EXPECT_EQ(closedParts, 0b1010) << "it has a beginning and a second part";
  EXPECT_TRUE(wasAsked) << "the place in the evening is lost";
  EXPECT_EQ(again.Heard, (Strings{"1 0.5 1 0", "music 1", "music 3", "music 1", "music 1", "music 3"}));
}

/// There are no parts to choose from, and no place to lose: the evening is over.
TEST(PlayTest, AChapterOfOnePieceBeginsAtOnce) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  chapter 0 16
  room one
  end
)";
  enum { Memories = 3, Chapters = 2 };
  auto stopAt = [](Player& player, std::string picture, size_t times) {
    if (size_t(std::count(player.Seen.begin(), player.Seen.end(), picture)) == times)
      player.Add(Game::TerminateRequest{});
  };
  Player first;
  first.KeepsFile = true;
  first.PlayGame = [&](auto&) { return stopAt(first, "river", 2), -1; };
  first.Play(story);
  Player again;
  again.TitleButton = Memories;
  bool wasAsked = false;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    wasAsked |= int(frame.Ka1ChapterMenuMain.Mode) != 0 || int(frame.Ka1SystemDialog.Mode) != 0;
    auto enter = [&](int row) { again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    stopAt(again, "one", 1);
    if (int(frame.Ka1MainMenu.Mode) == 3) enter(Chapters);
    if (int(frame.Ka1ChapterSelect.Mode) == 3) enter(0);
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Seen, (Strings{"river", "menu", "one"}));
  EXPECT_FALSE(wasAsked);
}

/// Also where the core draws the title's menu, which makes room for the list of chapters.
TEST(PlayTest, TheLogoStaysAtTheTitle) {
  constexpr const char* story = R"(
items item 0 0 0 96 0 #000000 #FFFFFF
rows row 0 0 0 96 0 #000000 #FFFFFF
scene Start
  title river logo
scene One
  chapter 0 16
  room one
  wait 1
  choose
    * One
      en Again
table chapters
  16 | Beginning
)";
  using enum Game::KaCtrl;
  Player first;
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.HasScreens = false;
  bool sawLogo = false;
  int asked = 0;  // whether the evening's place may be lost
  auto isShown = [&](std::string_view picture) {
    return std::any_of(again.Pictures.begin(), again.Pictures.end(),
                       [&](auto& each) { return each.second == picture; });
  };
  again.PlayGame = [&](const Game::UpdateFrame&) {
    sawLogo |= isShown("logo");
    if (again.ChosenRow == u"Again") again.Add(Game::TerminateRequest{});
    constexpr int opened = 30;
    if (again.ChosenRow == u"YesNo") return ++asked < opened ? 0 : int(asked == opened ? CtrlMenuUp : CtrlMenuEnter);
    return int(again.ChosenRow == u"Chapters" || again.ChosenRow == u"Beginning" ? CtrlMenuEnter : CtrlMenuDown);
  };
  again.Play(story);
  EXPECT_EQ(std::count(again.Seen.begin(), again.Seen.end(), "one"), 1);
  EXPECT_TRUE(sawLogo);
  EXPECT_GT(asked, 0);
  EXPECT_FALSE(isShown("logo"));
}

/// Whoever knows one ending can begin at every chapter, but not at the other ending.
TEST(PlayTest, AnEndingThatNobodyHasSeenIsNoChapterToBeginAt) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  chapter 0 16
  choose
    * Cloth | Cloth
    * Thread | Thread
scene Cloth
  chapter 1 17
  card cloth
  end
scene Thread
  chapter 2 18
  card thread
  end
)";
  enum { Chapters = 2, Memories = 3 };
  Player first({1});
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.TitleButton = Memories;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (int(frame.Ka1MainMenu.Mode) == 3) again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = Chapters});
    if (int(frame.Ka1ChapterSelect.Mode) == 3) again.Add(Game::TerminateRequest{});
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Rows, (std::vector<bool>{true, true, false, false, false, false, false, false}));
}

/// Wherever one comes from.
TEST(PlayTest, EveryChapterBeginsWithItsMusic) {
  for (std::string title : {"ka1", "ka2"}) {
    std::ifstream story("assets/stories/" + title + "/Story.txt");
    int count = 0;
    for (std::string line, next; std::getline(story, line);) {
      if (!line.starts_with("  chapter ")) continue;
      while (std::getline(story, next) && (next.starts_with("  fade ") || next.starts_with("  announce "))) {
      }
      EXPECT_TRUE(next.starts_with("  music ")) << title << line;
      ++count;
    }
    EXPECT_GT(count, 5);
  }
}

/// A picture that isn't shown for a while is let go, and loaded again.
TEST(PlayTest, WhoeverSpokeBeforeAGameIsThereAfterIt) {
  Player player;
  player.WinsGames = true;
  player.Play(R"(
scene Start
  room landing
  show toku
  say
    en Spell it.
  spell
    * right | DA[RK]
  say
    en He is still there.
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen, (Strings{"landing", "toku", "suzu", "toku", "1 answers"}));  // suzu belongs to the game
}

/// From the menu, nothing is there yet.
TEST(PlayTest, EachEveningToSeeAgainBeginsInARoom) {
  for (auto* title : {"ka1", "ka2"}) {
    Script script(ReadStory(title));
    for (auto* row : script.GetRows("evenings")) {
      if (row->Arguments.size() > 2) continue;  // it names the room itself
      auto line = script.Find(row->Get(1), *row);
      while (script.Lines[line].Command != "say" && script.Lines[line].Command != "room") ++line;
      EXPECT_EQ(script.Lines[line].Command, "room") << title << " " << row->Get(0);
    }
  }
}

TEST(PlayTest, AnEndingTellsWhichOnesWereSeen) {
  Player player({1, 2});
  player.Play(R"(
scene Ask
  choose
    * Cloth | Cloth
    * Thread | Thread
scene Cloth
  card the-cloth
  end
scene Thread
  card the-thread
  end
)");
  EXPECT_EQ(player.Seen, (Strings{"2 answers", "the-cloth", "ending-seen", "ending-unseen", "2 answers", "the-thread",
                                  "ending-seen", "2 answers"}));
}

TEST(PlayTest, AllEndingsAreReached) {
  struct Evening {
    const char* Title;
    std::deque<int> Choices;
    const char *Ending, *Next;  // it starts anew
  };
  const Evening evenings[] = {{"ka1", {1, 1, 1, 2, 3, 3, 1}, "river-dyed", "3 answers"},
                              {"ka1", {1, 1, 1, 2, 3, 3, 2}, "river-plain", "3 answers"},
                              {"ka2", {1, 1, 2, 3, 1}, "sill", "3 answers"},
                              {"ka2", {2, 1, 2, 3, 3, 2}, "hut-home", "3 answers"}};
  for (auto& [title, choices, ending, next] : evenings) {
    auto seen = PlayEvening(title, choices);
    EXPECT_NE(std::find(seen.begin(), seen.end(), ending), seen.end()) << ending;
    EXPECT_EQ(seen.back(), next);
  }
}

/// People who stand in a room, and what a story has set for all frames to come, are in its saves, too.
TEST(PlayTest, ALoadedPlaceIsAsItWasLeft) {
  constexpr const char* night = R"(=== Main.txt
scene Now
  on control 30 Never
  room deck/seat
  touch door
  say | Now.
  choose
    * Then | On
scene Then
  ignore
  room cabin/seat
  stand ren 0 0 10
  light #102030
  on control 28 Away
  say | Then.
  choose
    * Now | Back
scene Away
  ignore
  room away
  choose
    * Now | Back
scene Never
  room never
=== rooms/deck
model door 0 0 0 1 1 1
camera seat 0 15 0 0 15 20 45
=== rooms/cabin
model door 0 0 0 1 1 1
camera seat 0 15 0 0 15 20 45
)";
  Player saver({1});
  saver.Play(night);
  auto save = std::find_if(saver.AutoSaved.begin(), saver.AutoSaved.end(),
                           [](auto& each) { return each.starts_with("scene Then"); });
  ASSERT_NE(save, saver.AutoSaved.end());
  EXPECT_NE(save->find("light #102030"), std::string::npos);
  EXPECT_EQ(save->find("touch"), std::string::npos);  // that was in another room

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  Player loader({load}, {openMenu},
                [&](const std::string&) { return Game::SaveDataSelectRequest{.Selected = true, .Data = *save}; });
  loader.PlayGame = [&, hasTried = false](auto&) mutable {
    bool isThere = !loader.Seen.empty() && loader.Seen.back() == "ren";
    return isThere && !std::exchange(hasTried, true) ? 30 : -1;
  };
  loader.Play(night);
  EXPECT_EQ(loader.Seen, (Strings{"deck", "4 answers", "cabin", "ren", "away", "1 answers"}));
}

TEST(PlayTest, ReportsWhatIsWrongWithAStory) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"send Game.FadeInfo Color=blue", "3: 'blue' is not a number"},
      {"sprite 1 Colour=1", "3: the record has no field 'Colour'"},
      {"sprite 1 Pos=1,2", "3: '1,2' isn't 16 numbers"},
      {"box 300", "3: there is no text box 300"},
      {"draw Split", "3: a field is set like Name=value"},
      {"on control 500 A", "3: there is no control 500"},
      {"pick\n* right | Who?", "3: there is nobody to pick"},
      {"spell\n* right | ][", "4: what is to be hit stands in [ ]"},
      {"beat seam\n* right oxo | No", "4: 'oxo' is no row of beats such as o."},
      {"beat seam\n* right | No", "4: '' is no row of beats such as o."},
      {"present\n* right tread\ntable clues\nthread | Thread", "4: there is no 'tread' in the table of clues"},
      {"open season\ntable season-goods\nflag cloth | Flag", "5: 'cloth' is neither a place nor a thing"},
      {"go A", "1: the story goes in a circle here, and shows nothing"},
  };
  for (auto& [line, reason] : cases) {
    Player player;
    player.Play(std::string("=== Main.txt\nscene A\nroom river\n") + line);
    EXPECT_EQ(player.Seen.back(), std::string("Main.txt:") + reason);
  }
}

}  // namespace Kas::Standin
