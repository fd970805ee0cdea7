#include "standin/Session.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "standin/Words.h"

namespace Kas::Standin {

static std::string GetFolder(bool isKa1) { return isKa1 ? "ka1/data/all/" : "ka2/data/all/"; }

Session::Session(class FrontEnd& frontEnd, const struct Script& script, class Kept& kept,
                 const Game::LoadConfigResponse& config, Canvas canvas)
    : FrontEnd(frontEnd),
      Script(script),
      Kept(kept),
      Language(std::clamp(int(config.Lang), 0, 2)),
      IsKa1(config.IsKa1),
      HasScreens(config.TouchEnabled),
      StatementSpeed(config.KotodamaSpeedFont > 0 ? config.KotodamaSpeedFont / 2 : 1),
      ShotSpeed(config.KotodamaSpeedBullet > 0 ? config.KotodamaSpeedBullet / 4 : 1),
      Stage(frontEnd, script.Rooms, canvas, GetFolder(config.IsKa1), std::string(GetLanguageFolder())),
      Sounds(frontEnd),
      Frames(frontEnd, Stage, Sounds, config),
      Hand{!HasScreens} {
  Stage.Hints.Show(!HasScreens);
  Frames.HasLog = Script.FindNamed("handbook", "") != nullptr;
  Stage.SetScreen(config.ScreenWidth, config.ScreenHeight);
}

std::string_view Session::GetLanguageFolder() const {
  constexpr std::string_view folders[] = {"jp/", "ch/", "us/"};
  return folders[Language];
}

std::string_view Session::GetWord(std::string_view name) const {
  auto* line = Script.FindNamed("word", name);
  return line ? In(line->Text) : FindEnglish(name);
}

static std::string Put(std::string text, std::string_view sign, std::string_view value) {
  if (auto place = text.find(sign); place != text.npos) text.replace(place, sign.size(), value);
  return text;
}

std::string Session::GetWord(std::string_view name, int number) const {
  return Put(std::string(GetWord(name)), "#", std::to_string(number));
}

std::string Session::GetWord(std::string_view name, std::string_view what) const {
  return Put(std::string(GetWord(name)), "{}", what);
}

std::string Session::GetOffer(std::string_view what, int price) const {
  return Put(GetWord("for-sale", price), "{}", what);
}

std::string Session::GetLabel(std::string_view name) const {
  constexpr std::string_view colons[] = {"：", "：", ": "};
  return fmt::format("{}{}", name, colons[Language]);
}

std::string Session::GetCounted(std::string_view name, int count) const {
  constexpr std::string_view shapes[] = {"{}（{}）", "{}（{}）", "{} ({})"};
  return fmt::format(fmt::runtime(shapes[Language]), name, count);
}

std::string_view Session::GetName(std::string_view person) const {
  auto* line = Script.FindNamed("person", person);
  return line ? In(line->Text) : person;
}

/// Who had no mark gets one first, and acts with the next press. A tap can be over within one frame. The map's button
/// tells nothing of what the player goes on with.
void Session::FollowHand() {
  using enum Game::KaCtrl;
  bool isConfirmed = Frames.IsButtonHeld() && Frames.IsPressed(CtrlCircle);
  bool isOther = Frames.IsButtonHeld() && !isConfirmed && !Frames.IsHeld(CtrlShowMap);
  if (std::exchange(Hand.HasConfirmed, isConfirmed) || isOther) Hand.IsSteering = true;
  if (Frames.IsScreenPressed() && (Frames.IsPressed(CtrlMessNext) || Frames.IsPressed(CtrlShowHandbook))) TakeTouch();
  Stage.Hints.TellAuto(!IsKa1 && Hand.IsSteering);  // the first title has a button that shows it
}

bool Session::HasVoice(std::string_view person) const {
  auto* line = Script.FindNamed("person", person);
  return line && line->GetNumber(1, 0) > 0;
}

void Session::PlayVoice(std::string_view person) {
  auto* line = Script.FindNamed("person", person);
  int first = line ? int(line->GetNumber(1, 0)) : 0, last = line ? int(line->GetNumber(2, 0)) : 0;
  if (first > 0) Sounds.PlayVoice(first + spoken_++ % (std::max(last - first, 0) + 1));
}

void Session::Remember(Said said) {
  constexpr size_t most = 100;
  if (!Log.empty() && Log.back().Text == said.Text) return;
  if (Log.size() == most) Log.erase(Log.begin());
  Log.push_back(std::move(said));
}

void Session::Remember(const Line& said) {
  constexpr size_t most = 30;
  auto& lines = Progress.Said;
  if (!IsInterlude) lines.push_back(size_t(&said - Script.Lines.data()));  // an interlude's stand elsewhere
  if (lines.size() > most) lines.erase(lines.begin());
  Remember({std::string(said.Get(0)), std::string(In(said.Text))});
}

void Session::FetchMore(int chapter) {
  if (IsKa1 || chapter < 2 || std::exchange(hasMore_, true)) return;
  constexpr int preparing = 1, downloading = 13;
  auto& dialog = Frames.State.Ka2SaveDialog;
  dialog.DownloadRequired = true;
  Frames.Stay(dialog.Mode, preparing);
  dialog.Mode = downloading;
  do Frames.Next();
  while (!Frames.FindChoice(&GameKa2::Ka2UpdateSaveDialogRequest::DownloadComplated));
  dialog = {};
}

void Session::PlayMovie(int number) {
  Kept.Set(Key::PlayedMovie + std::to_string(number), 1);
  FrontEnd.Write(Game::VideoInfo{.No = number, .Volume = 1, .CaptureFlag = true});
  Game::VideoInfo end{.No = -1};
  try {
    for (Frames.Next(); !Frames.Find<Game::VideoInfo>(); Frames.Next()) {
      auto request = Frames.Find<Game::MovieRequest>();
      if ((request && request->Skip) || Frames.IsPressed(Game::KaCtrl::CtrlMenuBack))
        FrontEnd.Write(end);  // it is reported all the same
    }
  } catch (...) {  // the story goes on elsewhere
    FrontEnd.Write(end);
    throw;
  }
}

void Session::Call(std::string_view scene, const Line& from, size_t backTo) {
  size_t to = Script.Find(scene, from);
  Progress.Calls.push_back(backTo);
  throw Turn{to};
}

void Session::Restart() {
  Stage.Window.Close();
  Stage.SetPerson("");
  Progress = {};
  Log.clear();
  Frames.CloseHandbook();
  Frames.Reset();
  Frames.State.UpdateSequence.Mode = int(Game::SequenceMenuInfo::SequenceMode::OpeningMovie);
  throw Turn{0, true};
}

}  // namespace Kas::Standin
