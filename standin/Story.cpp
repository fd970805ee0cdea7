#include "standin/Story.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "protocol/game/ScriptFlags.h"
#include "standin/Fields.h"

namespace Kas::Standin {

const std::map<std::string_view, Story::Command> Story::commands{
    // The way through the script
    {"go", &Story::Go},
    {"call", &Story::Call},
    {"back", &Story::Back},
    {"end", &Story::End},
    {"set", &Story::Set},
    {"if", &Story::If},
    {"unless", &Story::If},
    {"on", &Story::On},
    {"ignore", &Story::Ignore},
    // What is seen and heard
    {"room", &Story::Room},
    {"show", &Story::Person},
    {"hide", &Story::Person},
    {"fade", &Story::Fade},
    {"wait", &Story::Wait},
    {"music", &Story::Music},
    {"sound", &Story::Sound},
    {"voice", &Story::Voice},
    {"movie", &Story::Movie},
    {"send", &Story::Send},
    {"frame", &Story::SetFrame},
    {"draw", &Story::SetRecord},
    {"sprite", &Story::SetRecord},
    {"box", &Story::SetRecord},
    {"letters", &Story::SetRecord},
    {"clear", &Story::SetRecord},
    // What the player answers, and saves
    {"say", &Story::Say},
    {"choose", &Story::Choose},
    {"topics", &Story::Topics},
    {"title", &Story::Title},
    {"chapter", &Story::Chapter},
    {"autosave", &Story::AutoSave},
};

static std::string GetFolder(bool isKa1) { return isKa1 ? "ka1/data/all/cg/" : "ka2/data/all/cg/"; }

Story::Story(FrontEnd& frontEnd, const Script& script, const Game::LoadConfigResponse& config, Canvas canvas)
    : frontEnd_(frontEnd),
      script_(script),
      stage_(frontEnd, canvas, GetFolder(config.IsKa1)),
      language_(std::clamp(int(config.Lang), 0, 2)),
      isKa1_(config.IsKa1),
      hasScreens_(config.TouchEnabled),
      held_(size_t(Game::KaCtrl::CtrlCount)),
      pressed_(held_) {
  stage_.SetScreen(config.ScreenWidth, config.ScreenHeight);
  // Lists that screens look into; -1 stands for nothing.
  state_.IsGameMain = true;
  state_.ScriptData.SpfFlg.resize(3);
  state_.ScriptData.WakData.resize(25);
  state_.ScriptData.FlgData.resize(91);
  state_.Ka2ScriptData.SpfFlg.resize(3);
  state_.Ka2ScriptData.WakData.resize(25);
  state_.Ka2ScriptData.FlgData.resize(91);
  for (auto* flags : {&state_.ScriptData.FlgData, &state_.Ka2ScriptData.FlgData})
    (*flags)[Game::SCDATA_FLG_POCKET_BOOK] = Game::SCDATA_FLG_PB_OPEN;
  state_.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript;
  state_.Ka2ScriptData.FlashAnimCtr.resize(2);
  state_.Ka2ScriptData.FlashEventNo.assign(4, -1);
  state_.ScriptCtr.FlashAnimCtr.resize(10);
  state_.ScriptCtr.FlashEventLabelBak.resize(1);
  if (!isKa1_) state_.ScriptCtr.FlashEventNo = {750};  // no log is offered while it plays: there is none to show
  state_.ScriptCtr.MenuState = isKa1_ ? 0 : noPage;
  state_.PbState.Current = noPage;
  for (auto& line : script_.Lines) {
    if (line.Command == "person") people_[line.Arguments[0]] = &line;
    else if (line.Command == "word") words_[line.Arguments[0]] = &line;
    else stage_.Configure(line);
  }
  for (int bank : {0, 1})
    if (bank == 0 || !isKa1_) frontEnd_.Write(Game::AudioSeBankInfo{.PlayNo1 = bank});
  isStarted_ = config.DebugStartEnabled;
  if (isStarted_) at_ = FindPart(config.DebugStartChapter, config.DebugStartScene);
}

void Story::Play() {
  for (;; ++at_) try {
      if (at_ >= script_.Lines.size()) at_ = 0;
      auto& line = script_.Lines[at_];
      if (auto command = commands.find(line.Command); command != commands.end()) (this->*command->second)(line);
    } catch (const Turn& turn) {
      state_.ScriptCtr.SelectMode = state_.ScriptData.ReActionMode = state_.ScriptData.ReActionNowMax = 0;
      state_.PbState.Current = noPage;
      stage_.ShowRows({});
      at_ = turn.To - 1;
    }
}

// ---- the way through the script

void Story::Go(const Line& line) { throw Turn{script_.Find(line.Arguments[0], line)}; }

void Story::Call(const Line& line) {
  calls_.push_back(at_ + 1);
  Go(line);
}

void Story::Back(const Line& line) {
  if (calls_.empty()) line.Refuse("nobody has called");
  size_t to = calls_.back();
  calls_.pop_back();
  throw Turn{to};
}

void Story::End(const Line&) {
  stage_.CloseWindow();
  stage_.SetPerson("");
  values_.clear();
  calls_.clear();
  state_.UpdateSequence.Mode = int(Game::SequenceMenuInfo::SequenceMode::OpeningMovie);
  throw Turn{0};
}

void Story::Set(const Line& line) { values_[line.Arguments[0]] = int(line.GetNumber(1, 1)); }

bool Story::Holds(const Line& line, size_t first) const {
  auto found = values_.find(line.Arguments[first]);
  int value = found == values_.end() ? 0 : found->second;
  size_t more = line.Arguments.size() - first - (line.Command == "*" ? 0 : 1);
  if (more < 2) return value != 0;
  auto sign = more > 2 ? line.Get(first + 1) : "=";
  int other = int(line.GetNumber(first + more - 1, 0));
  if (sign == "<") return value < other;
  if (sign == ">") return value > other;
  if (sign != "=") line.Refuse(fmt::format("'{}' is none of < = >", sign));
  return value == other;
}

void Story::If(const Line& line) {
  if (Holds(line, 0) == (line.Command == "if")) throw Turn{script_.Find(line.Arguments.back(), line)};
}

void Story::On(const Line& line) {
  Reaction reaction{.To = script_.Find(line.Arguments.back(), line)};
  if (line.Arguments[0] == "control") reaction.Control = int(line.GetNumber(1, 0));
  else if (line.Arguments[0] != "request") line.Refuse("'on' is followed by 'control' or 'request'");
  else if (!(reaction.Request = MessageType::Find(line.Arguments[1])))
    line.Refuse(fmt::format("no message is called '{}'", line.Arguments[1]));
  reactions_.push_back(reaction);
}

void Story::Ignore(const Line&) { reactions_.clear(); }

// ---- what is seen and heard

void Story::Room(const Line& line) {
  stage_.SetPerson("");
  stage_.CloseWindow();
  while (stage_.IsWindowShown()) Frame();
  stage_.SetRoom(line.Arguments[0], line.GetNumber(1, 0.6f));
  while (stage_.IsFading()) Frame();
}

void Story::Person(const Line& line) { stage_.SetPerson(std::string(line.Get(0))); }

void Story::Fade(const Line& line) {
  bool isOut = line.Arguments[0] == "out";
  if (!isOut && line.Arguments[0] != "in") line.Refuse("the picture fades in or out");
  try {
    stage_.FadeTo(isOut, line.GetNumber(1, 0.6f), Rgb::Parse(line.Get(2, "#000000")));
  } catch (const std::runtime_error& error) {
    line.Refuse(error.what());
  }
  while (stage_.IsFading()) Frame();
}

void Story::Wait(const Line& line) { Frames(line.GetNumber(0, 0)); }

void Story::Music(const Line& line) {
  if (line.Arguments[0] != "off") line.GetNumber(0, 0);  // refuses what is no number
  music_ = line.Arguments[0];
  if (hasVolumes_) PlayMusic();
}

void Story::PlayMusic() {
  using Audio = Game::AudioInfo;
  if (music_ == "off") frontEnd_.Write(Audio{.Type = Audio::FileType::Bgm, .Mode = Audio::Mode::ModeExecFadeOut});
  else
    frontEnd_.Write(Audio{.Type = Audio::FileType::Bgm,
                          .Mode = Audio::Mode::ModeExecPlay,
                          .PlayNo = std::stoi(music_),
                          .Volume = 1,
                          .Loop = true});
}

/// At the steps that options begin with, all sounds as it was recorded. They first come when the front end's own start
/// is over, which has a music of its own.
void Story::SetVolumes(const Game::OptionRequest& options) {
  constexpr float music = 50, voice = 90, effect = 70;
  frontEnd_.Write(Game::AudioMixerInfo{
      .Volume = {1, float(options.BgmVol) / music, float(options.VoiceVol) / voice, float(options.SeVol) / effect}});
  if (!std::exchange(hasVolumes_, true) && !music_.empty()) PlayMusic();
}

void Story::Sound(const Line& line) {
  bool hasBank = line.Arguments.size() > 1;
  PlaySound(int(line.GetNumber(hasBank, 0)), hasBank ? int(line.GetNumber(0, 0)) : 0);
}

void Story::PlaySound(int number, int bank) {
  frontEnd_.Write(Game::AudioInfo{.Type = Game::AudioInfo::FileType::Se,
                                  .Mode = Game::AudioInfo::Mode::ModeExecPlay,
                                  .PlayNo = bank,
                                  .PlayNo2 = number,
                                  .Volume = 1});
}

void Story::Voice(const Line& line) { PlayVoice(int(line.GetNumber(0, 0))); }

void Story::PlayVoice(int number) {
  frontEnd_.Write(Game::AudioInfo{.Type = Game::AudioInfo::FileType::Voice,
                                  .IdxNo = 1,
                                  .Mode = Game::AudioInfo::Mode::ModeExecPlay,
                                  .PlayNo = number,
                                  .Volume = 1});
}

/// Plays a movie to its end, or until the player skips it.
void Story::Movie(const Line& line) {
  frontEnd_.Write(Game::VideoInfo{.No = int(line.GetNumber(0, 0)), .Volume = 1, .CaptureFlag = true});
  for (Frame(); !Find<Game::VideoInfo>(); Frame())
    if (auto request = Find<Game::MovieRequest>(); request && request->Skip)
      frontEnd_.Write(Game::VideoInfo{.No = -1});  // its end is reported all the same
}

/// "send Game.FadeInfo FinalDisp=true FinalColor=255"
void Story::Send(const Line& line) {
  auto* type = MessageType::Find(line.Arguments[0]);
  if (!type) line.Refuse(fmt::format("no message is called '{}'", line.Arguments[0]));
  auto message = type->Create();
  line.ReadFields(1, [&](auto name, auto value) { SetField(*type, message.get(), name, value); });
  frontEnd_.Write(*type, message.get());
}

/// "frame ScriptCtr.ShowCurtain=true" holds for each frame from now on.
void Story::SetFrame(const Line& line) {
  line.ReadFields(0, [&](auto name, auto value) { SetField(state_.GetMessageType(), &state_, name, value); });
}

/// "sprite 3 AlphaMode=2" and the like: records as the core writes them.
void Story::SetRecord(const Line& line) { stage_.GetRecords().Set(line, In(line.Text)); }

// ---- frames

void Story::Frame() {
  auto& counters = state_.ScriptCtr.FlashAnimCtr;
  constexpr size_t autoIcon = 2, window = 5;
  counters[window] = stage_.IsWindowShown();
  counters[autoIcon] = stage_.IsWindowShown() ? 1 + isAuto_ : 0;
  state_.PbState.CanOpenPb = stage_.IsWindowOpen();
  state_.IsFontDrawing = !stage_.IsWritten();
  state_.ScriptData.Status =
      isAuto_ << Game::SCDATA_STATUS_MESSAGE_AUTO | (state_.ScriptData.Status & 1 << Game::SCDATA_STATUS_WINDOW_OFF);
  state_.Ka2ScriptData.Status = state_.ScriptData.Status;

  stage_.Draw();
  frontEnd_.Write(state_);
  frontEnd_.Write(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart, .FrameNo = ++frame_});
  requests_ = frontEnd_.Exchange();

  tap_.reset();
  for (auto& request : requests_) React(request);
  if (auto menu = Find<Game::SelectMenuRequest>(); menu && menu->Mode == Game::SelectMenuRequest::Mode::Scene) {
    LeaveTitle();
    throw Turn{FindPart(menu->Chapter, menu->Scene)};
  }
  for (auto& request : requests_)
    for (auto& reaction : reactions_)
      if (reaction.Request == &request.GetType() ||
          (reaction.Control >= 0 && IsPressed(Game::KaCtrl(reaction.Control))))
        throw Turn{reaction.To};
}

void Story::React(const AnyMessage& request) {
  if (auto options = request.As<Game::OptionRequest>()) SetVolumes(*options);
  if (request.As<Game::SelectMenuRequest>()) isStarted_ = true;
  if (request.As<Game::MessageAutoRequest>()) isAuto_ = !isAuto_;
  if (auto device = request.As<Game::DeviceInfo>()) stage_.SetScreen(device->ScreenWidth, device->ScreenHeight);
  auto answer = request.As<Game::UpdateFrameRequest>();
  if (!answer) return;
  for (size_t i = 0; i < held_.size(); ++i) {
    bool isHeld = i < answer->CtrlList.size() && answer->CtrlList[i];
    pressed_[i] = isHeld && !held_[i];
    held_[i] = isHeld;
  }
  if (answer->NeedUpdatePosition) tap_ = answer->Position;
}

void Story::Frames(float seconds) {
  for (int left = int(std::lround(seconds * 60)); left > 0; --left) Frame();
}

std::string_view Story::GetWord(std::string_view name) const {
  auto found = words_.find(name);
  return found == words_.end() ? name : In(found->second->Text);
}

}  // namespace Kas::Standin
