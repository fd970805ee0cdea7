#include "standin/Saves.h"

#include <algorithm>

#include "protocol/game/Menus.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using Sequence = Game::SequenceMenuInfo::SequenceMode;

/// What the title itself asks belongs to it: nobody is anywhere yet.
bool Saves::IsAtTitle() const {
  constexpr std::string_view questions[] = {"choose", "unless", "if", "scene"};
  auto& lines = session_.Script.Lines;
  size_t at = session_.Progress.At;
  while (at > 0 && std::find(std::begin(questions), std::end(questions), lines[at].Command) != std::end(questions))
    --at;
  return lines[at].Command == "title";
}

/// Behind a story's last words there is nothing to go on with.
bool Saves::IsAtEnd() const {
  auto& lines = session_.Script.Lines;
  size_t at = session_.Progress.At;
  if (at >= lines.size() || lines[at].Command != "say") return false;
  while (++at < lines.size() && lines[at].Command == "scene") {
  }
  return at < lines.size() && lines[at].Command == "end";
}

bool Saves::IsBesideTheEvening() const { return session_.Progress.Chapter > Belongings::LastChapter; }

/// From then on the title offers to load.
template <class M>
void Saves::Send(const M& save) {
  session_.Kept.Set(Belongings::GetSavesName(session_), 1);
  session_.FrontEnd.Write(save);
}

/// What is played beside the evening can't be gone on with once it's over.
bool Saves::CanSave() const {
  auto& progress = session_.Progress;
  bool isOver = IsBesideTheEvening() && (progress.GetValue(Key::CampDay) == 0 || progress.GetValue(Key::CampOver));
  return !session_.IsInterlude && !isOver && !IsAtTitle() && !IsAtEnd();
}

void Saves::AutoSave() {
  if (!CanSave()) return;
  session_.Title = nullptr;  // a story has begun
  auto record = MakeRecord();
  KeepPlace(record.Data);
  if (!IsBesideTheEvening()) Send(Game::WriteAutoSaveData{.Data = std::move(record)});
}

void Saves::KeepUp() {
  auto& progress = session_.Progress;
  if (progress.IsKept && progress.HasGoneOnSince(session_.LastKept) && CanSave()) KeepPlace(MakeRecord().Data);
}

Game::SaveDataSelectRequest Saves::OpenPage(const std::string& url) {
  struct Menu {
    int32_t& State;
    int32_t Before = std::exchange(State, 1);  // the handbook may lie below the page
    ~Menu() { State = Before; }
  };
  Menu menu{session_.IsKa1 ? state_.ScriptCtr.MenuState : state_.ScriptCtr.Ka2MenuState};
  session_.FrontEnd.Write(Game::BrowserGoto{.Url = url});
  std::shared_ptr<Game::SaveDataSelectRequest> answer;
  while (!(answer = frames_.Find<Game::SaveDataSelectRequest>())) frames_.Next();
  frames_.Forget();
  return *answer;
}

void Saves::Save() {
  constexpr int capture = 900;
  auto& frontEnd = session_.FrontEnd;
  bool wasCovered = session_.Stage.Cover(false);  // a save shows where the player was
  frontEnd.Ask<Game::CreateScreenCaptureResult>(Game::CreateScreenCapture{.TexNo = capture});
  frames_.Pass(0.15f);  // the front end may draw only each eighth frame, and captures the last one that it drew
  frontEnd.Write(Game::ScreenCapture{.TexNo = capture});
  frames_.Next();
  session_.Stage.Cover(wasCovered);
  auto answer = OpenPage("SaveDataSelectPage?mode=save");
  if (answer.Selected) {
    auto record = MakeRecord();
    KeepPlace(record.Data);
    Send(Game::WriteSaveData{.SlotNumber = answer.SlotNumber, .Data = std::move(record), .CaptureTexNo = capture});
  }
  frames_.Next();
  frontEnd.Ask<Game::UnloadTextureResult>(Game::UnloadTexture{.TexNo = capture});
}

void Saves::Load(std::string place) {
  for (std::string page = "SaveDataSelectPage";; page = "SaveDataSelectPage?mode=refused") {
    if (place.empty()) {
      auto answer = OpenPage(page);
      if (!answer.Selected) return;
      place = answer.Data;
    }
    Restore(std::exchange(place, ""));
  }
}

/// From now on, "Continue" leads there. What is played beside the evening leaves the evening's place alone, and whoever
/// hasn't begun ten days there those that were left.
void Saves::KeepPlace(const std::string& data) {
  if (IsBesideTheEvening() && session_.Progress.GetValue(Key::CampDay) == 0) return;
  auto& kept = session_.Kept;
  if (IsBesideTheEvening()) kept.SetSave(Side, data);
  else kept.SetNewestSave(data);
  kept.Set(Key::WasBeside, IsBesideTheEvening());
  session_.Progress.IsKept = true;
  session_.LastKept = session_.Progress;
}

Game::SaveData Saves::MakeRecord() const {
  auto progress = session_.Progress;
  progress.Room = session_.Stage.GetRoom();
  progress.Person = session_.Stage.GetPerson();
  progress.Music = session_.Sounds.GetMusic();
  progress.World = session_.Stage.World.GetState();
  int day = progress.GetValue(Key::CampDay);  // of the camp
  return {.Data = progress.Write(session_.Script),
          .GameMode = day > 0,
          .Chapter = progress.Chapter,
          .Part = progress.Part,
          .GameTime = -1,  // no time of day
          .SurvivalDay = day};
}

/// Comes back only when the place is gone.
void Saves::Restore(const std::string& data) {
  auto progress = Progress::Read(session_.Script, data);
  if (!progress) return;
  session_.FetchMore(progress->Chapter);
  session_.Progress = *progress;
  KeepPlace(data);                    // nothing may be said there for a while
  session_.Progress.Lasting.clear();  // nothing reacts before all is there
  session_.Log.clear();
  for (size_t line : std::exchange(session_.Progress.Said, {}))
    if (auto& said = session_.Script.Lines[line]; said.Command == "say" || said.Command == "topics")
      session_.Remember(said);
  auto& stage = session_.Stage;
  frames_.CloseHandbook();
  frames_.Reset();
  state_.UpdateSequence.Mode = int(Sequence::LoadGame);
  stage.SetLogo("");
  stage.Window.Close();
  stage.SetPerson("");  // nobody who stood elsewhere is still there
  stage.SetLayer({});   // nor what a game has drawn over it
  if (!progress->Room.empty()) stage.SetRoom(progress->Room, 0.6f);
  stage.World.SetState(progress->World);
  stage.SetPerson(progress->Person);
  if (!progress->Music.empty()) session_.Sounds.SetMusic(progress->Music);
  while (stage.IsFading()) frames_.Next();
  session_.Progress.Lasting = progress->Lasting;
  throw Turn{progress->At, true};
}

}  // namespace Kas::Standin
