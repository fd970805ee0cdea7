#include "standin/Session.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "protocol/game/Media.h"
#include "protocol/game/Menus.h"
#include "standin/Words.h"

namespace Kas::Standin {

static std::string GetFolder(bool isKa1) { return isKa1 ? "ka1/data/all/" : "ka2/data/all/"; }

Session::Session(class FrontEnd& frontEnd, const struct Script& script, class Profile& profile,
                 const Game::LoadConfigResponse& config, Canvas canvas)
    : FrontEnd(frontEnd),
      Script(script),
      Profile(profile),
      Language(std::clamp(int(config.Lang), 0, 2)),
      IsKa1(config.IsKa1),
      HasScreens(config.TouchEnabled),
      StatementSpeed(config.KotodamaSpeedFont > 0 ? config.KotodamaSpeedFont / 2 : 1),
      ShotSpeed(config.KotodamaSpeedBullet > 0 ? config.KotodamaSpeedBullet / 4 : 1),
      Stage(frontEnd, script.Rooms, canvas, GetFolder(config.IsKa1), std::string(GetLanguageFolder())),
      Sounds(frontEnd),
      Frames(frontEnd, Stage, Sounds, config),
      Pointer{!HasScreens} {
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
  return line ? Localize(line->Text) : FindEnglish(name);
}

static std::string ReplacePlaceholder(std::string text, std::string_view placeholder, std::string_view value) {
  if (auto place = text.find(placeholder); place != text.npos) text.replace(place, placeholder.size(), value);
  return text;
}

std::string Session::GetWord(std::string_view name, int number) const {
  return ReplacePlaceholder(std::string(GetWord(name)), "#", std::to_string(number));
}

std::string Session::GetWord(std::string_view name, std::string_view text) const {
  return ReplacePlaceholder(std::string(GetWord(name)), "{}", text);
}

std::string Session::GetNameWithPrice(std::string_view name, int price) const {
  return ReplacePlaceholder(GetWord("for-sale", price), "{}", name);
}

std::string Session::GetLabel(std::string_view name) const {
  constexpr std::string_view colons[] = {"：", "：", ": "};
  return fmt::format("{}{}", name, colons[Language]);
}

std::string Session::GetNameWithCount(std::string_view name, int count) const {
  constexpr std::string_view formats[] = {"{}（{}）", "{}（{}）", "{} ({})"};
  return fmt::format(fmt::runtime(formats[Language]), name, count);
}

std::string_view Session::GetName(std::string_view person) const {
  auto* line = Script.FindNamed("person", person);
  return line ? Localize(line->Text) : person;
}

/// Finds out whether the player now points with keys or a pad, and needs a mark on the screen. The confirm button shows
/// it one frame late, so that the first press does nothing else; by then, a short press may already be over. The map's
/// button doesn't count, as the player may continue with either device.
void Session::UpdatePointer() {
  using enum Game::KaCtrl;
  bool isConfirmed = Frames.IsButtonHeld() && Frames.IsPressed(CtrlCircle);
  bool isOtherButton = Frames.IsButtonHeld() && !isConfirmed && !Frames.IsHeld(CtrlShowMap);
  if (std::exchange(Pointer.HasConfirmed, isConfirmed) || isOtherButton) Pointer.UsesKeys = true;
  if (Frames.IsScreenPressed() && (Frames.IsPressed(CtrlMessNext) || Frames.IsPressed(CtrlShowHandbook)))
    SwitchToTouch();
  Stage.Hints.ShowAutoMode(!IsKa1 && Pointer.UsesKeys);  // title 1 has a button that shows it
}

bool Session::HasVoice(std::string_view person) const {
  auto* line = Script.FindNamed("person", person);
  return line && line->GetNumber(1, 0) > 0;
}

void Session::PlayVoice(std::string_view person) {
  auto* line = Script.FindNamed("person", person);
  int first = line ? int(line->GetNumber(1, 0)) : 0, last = line ? int(line->GetNumber(2, 0)) : 0;
  if (first > 0) Sounds.PlayVoice(first + voicesPlayed_++ % (std::max(last - first, 0) + 1));
}

void Session::AddToLog(LogEntry entry) {
  constexpr size_t maxEntries = 100;
  if (!Log.empty() && Log.back().Text == entry.Text) return;
  if (Log.size() == maxEntries) Log.erase(Log.begin());
  Log.push_back(std::move(entry));
}

void Session::AddToLog(const Line& line) {
  constexpr size_t maxLines = 30;
  auto& lines = Progress.SpokenLines;
  if (!IsInterlude) lines.push_back(size_t(&line - Script.Lines.data()));  // an interlude may have lines of its own
  if (lines.size() > maxLines) lines.erase(lines.begin());
  AddToLog({std::string(line.Get(0)), std::string(Localize(line.Text))});
}

void Session::FetchContent(int chapter) {
  if (IsKa1 || chapter < 2 || std::exchange(hasFetchedContent_, true)) return;
  constexpr int preparing = 1, downloading = 13;
  auto& dialog = Frames.State.Ka2SaveDialog;
  dialog.DownloadRequired = true;
  Frames.SetModeAndWait(dialog.Mode, preparing);
  dialog.Mode = downloading;
  do Frames.Next();
  while (!Frames.FindChoice(&GameKa2::Ka2UpdateSaveDialogRequest::DownloadComplated));
  dialog = {};
}

void Session::PlayMovie(int number) {
  Profile.Set(Key::PlayedMovie + std::to_string(number), 1);
  FrontEnd.Write(Game::VideoInfo{.No = number, .Volume = 1, .CaptureFlag = true});
  Game::VideoInfo end{.No = -1};
  try {
    for (Frames.Next(); !Frames.Find<Game::VideoInfo>(); Frames.Next()) {
      auto request = Frames.Find<Game::MovieRequest>();
      if ((request && request->Skip) || Frames.IsPressed(Game::KaCtrl::CtrlMenuBack))
        FrontEnd.Write(end);  // the front end then reports the movie's end
    }
  } catch (...) {  // the story goes on elsewhere
    FrontEnd.Write(end);
    throw;
  }
}

void Session::Call(std::string_view scene, const Line& from, size_t backTo) {
  size_t to = Script.Find(scene, from);
  Progress.Calls.push_back(backTo);
  throw Jump{to};
}

void Session::Restart() {
  Stage.Window.Close();
  Stage.SetPerson("");
  Progress = {};
  Log.clear();
  Frames.CloseHandbook();
  Frames.Reset();
  Frames.State.UpdateSequence.Mode = int(Game::SequenceMenuInfo::SequenceMode::OpeningMovie);
  throw Jump{0, true};
}

}  // namespace Kas::Standin
