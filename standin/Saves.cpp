#include "standin/Saves.h"

#include <algorithm>

#include "protocol/game/Menus.h"
#include "protocol/game/System.h"
#include "protocol/game/Textures.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

using Sequence = Game::SequenceMenuInfo::SequenceMode;

/// Whether the story is still at its title. Questions right after that belong to it, as there is nothing to save yet.
bool Saves::IsAtTitle() const {
  constexpr std::string_view questions[] = {"choose", "unless", "if", "scene"};
  auto& lines = session_.Script.Lines;
  size_t at = session_.Progress.CurrentLine;
  while (at > 0 && std::find(std::begin(questions), std::end(questions), lines[at].Command) != std::end(questions))
    --at;
  return lines[at].Command == "title";
}

/// After a story's last words, there is nothing to continue.
bool Saves::IsAtEnd() const {
  auto& lines = session_.Script.Lines;
  size_t at = session_.Progress.CurrentLine;
  if (at >= lines.size() || lines[at].Command != "say") return false;
  while (++at < lines.size() && lines[at].Command == "scene") {
  }
  return at < lines.size() && lines[at].Command == "end";
}

bool Saves::IsInCamp() const { return session_.Progress.Chapter > Belongings::LastChapter; }

/// Sends a save to the front end. From then on, the title offers to load one.
template <class M>
void Saves::Send(const M& save) {
  session_.Profile.Set(Belongings::GetSavesKey(session_), 1);
  session_.FrontEnd.Write(save);
}

/// Apart from the evening, only the camp can be saved, and only until it is over.
bool Saves::CanSave() const {
  auto& progress = session_.Progress;
  bool isOver = IsInCamp() && (progress.GetValue(Key::CampDay) == 0 || progress.GetValue(Key::CampOver));
  return !session_.IsInterlude && !isOver && !IsAtTitle() && !IsAtEnd();
}

void Saves::AutoSave() {
  if (!CanSave()) return;
  session_.TitleMenu = nullptr;  // a story has begun
  auto record = MakeRecord();
  SetCheckpoint(record.Data);
  if (!IsInCamp()) Send(Game::WriteAutoSaveData{.Data = std::move(record)});
}

void Saves::UpdateCheckpoint() {
  auto& progress = session_.Progress;
  if (progress.HasCheckpoint && progress.HasAdvancedSince(session_.Checkpoint) && CanSave())
    SetCheckpoint(MakeRecord().Data);
}

Game::SaveDataSelectRequest Saves::OpenPage(const std::string& url) {
  struct Menu {
    int32_t& State;
    int32_t Before = std::exchange(State, 1);  // restored afterwards, as the handbook may be open behind the page
    ~Menu() { State = Before; }
  };
  Menu menu{session_.IsKa1 ? state_.ScriptCtr.MenuState : state_.ScriptCtr.Ka2MenuState};
  session_.FrontEnd.Write(Game::BrowserGoto{.Url = url});
  std::shared_ptr<Game::SaveDataSelectRequest> answer;
  while (!(answer = frames_.Find<Game::SaveDataSelectRequest>())) frames_.Next();
  frames_.ClearRequests();
  return *answer;
}

void Saves::Save() {
  if (session_.IsInterlude) return session_.Sounds.Play(Sounds::Refusal);
  constexpr int capture = 900;
  auto& frontEnd = session_.FrontEnd;
  bool wasCovered = session_.Stage.SetCovered(false);  // the save's picture shows where the player was
  frontEnd.Ask<Game::CreateScreenCaptureResult>(Game::CreateScreenCapture{.TexNo = capture});
  frames_.Wait(0.15f);  // the front end may draw only every eighth frame, and captures the last frame that it drew
  frontEnd.Write(Game::ScreenCapture{.TexNo = capture});
  frames_.Next();
  session_.Stage.SetCovered(wasCovered);
  auto answer = OpenPage("SaveDataSelectPage?mode=save");
  if (answer.Selected) {
    auto record = MakeRecord();
    SetCheckpoint(record.Data);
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

/// Makes "Continue" lead to this save. The camp has a save of its own: if it wasn't finished, the save is kept until a
/// new camp has begun.
void Saves::SetCheckpoint(const std::string& data) {
  if (IsInCamp() && session_.Progress.GetValue(Key::CampDay) == 0) return;
  auto& profile = session_.Profile;
  if (IsInCamp()) profile.SetSave(CampSave, data);
  else profile.SetNewestSave(data);
  profile.Set(Key::WasInCamp, IsInCamp());
  session_.Progress.HasCheckpoint = true;
  session_.Checkpoint = session_.Progress;
}

Game::SaveData Saves::MakeRecord() const {
  auto progress = session_.Progress;
  progress.Room = session_.Stage.GetRoom();
  progress.Person = session_.Stage.GetPerson();
  progress.Music = session_.Sounds.GetMusic();
  progress.World = session_.Stage.World.GetState();
  int day = progress.GetValue(Key::CampDay);  // of the camp; otherwise 0
  return {.Data = progress.Write(session_.Script),
          .GameMode = day > 0,
          .Chapter = progress.Chapter,
          .Part = progress.Part,
          .GameTime = -1,  // no time of day
          .SurvivalDay = day};
}

/// Goes to a saved place. Returns only if the story no longer has it.
void Saves::Restore(const std::string& data) {
  auto progress = Progress::Read(session_.Script, data);
  if (!progress) return;
  session_.FetchContent(progress->Chapter);
  session_.Progress = *progress;
  SetCheckpoint(data);                // the story's next save may be a while away
  session_.Progress.Lasting.clear();  // no `on` line reacts before everything is restored
  session_.Log.clear();
  for (size_t line : std::exchange(session_.Progress.SpokenLines, {}))
    if (auto& said = session_.Script.Lines[line]; said.Command == "say" || said.Command == "topics")
      session_.AddToLog(said);
  auto& stage = session_.Stage;
  frames_.CloseHandbook();
  frames_.Reset();
  state_.UpdateSequence.Mode = int(Sequence::LoadGame);
  stage.SetLogo("");
  stage.Window.Close();
  stage.SetPerson("");  // people of the former place
  stage.SetLayer({});   // what a game has drawn over it
  if (!progress->Room.empty()) stage.SetRoom(progress->Room, 0.6f);
  stage.World.SetState(progress->World);
  stage.SetPerson(progress->Person);
  if (!progress->Music.empty()) session_.Sounds.SetMusic(progress->Music);
  while (stage.IsFading()) frames_.Next();
  session_.Progress.Lasting = progress->Lasting;
  throw Jump{progress->CurrentLine, true};
}

}  // namespace Kas::Standin
