#include "standin/menus/LostPropertyGalleries.h"

#include <random>

#include "protocol/game/Adventure.h"
#include "protocol/game/Media.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr float moveSeconds = 0.4f;  // in which a page opens or closes

LostPropertyGalleries::LostPropertyGalleries(SecondMenu& menu, Session& session, Belongings& belongings)
    : menu_(menu),
      session_(session),
      belongings_(belongings),
      frames_(session_.Frames),
      state_(session_.Frames.State),
      room_(session_.Stage.GetRoom()) {}

void LostPropertyGalleries::Show(int entry) {
  using Scene = enum GameKa2::Ka2Progress::Mode;
  using enum Scene;
  constexpr Scene scenes[] = {EprogressSceneEventGallery,
                              EprogressSceneMovieGallery,
                              EprogressSceneArtworkGallery,
                              EprogressSceneSoundGallery,
                              EprogressSceneNone,
                              EprogressSceneAdvVending,
                              EprogressSceneCharacterGallery,
                              EprogressSceneFriendshipGallery,
                              EprogressSceneUltimateGallery};
  if (entry < 0 || size_t(entry) >= std::size(scenes)) return;
  auto& progress = state_.Ka2Progress;
  frames_.SetModeAndWait(progress.Mode, scenes[entry], 0.1f);
  switch (entry) {
    case 0:
      ShowList<GameKa2::Ka2UpdateEventGalleryRequest>(state_.Ka2EventGallery, "evenings");
      break;
    case 1:
      ShowList<GameKa2::Ka2UpdateMovieGalleryRequest>(state_.Ka2MovieGallery, "films");
      break;
    case 2:
      ShowList<GameKa2::Ka2UpdateArtworkGalleryRequest>(state_.Ka2ArtworkGallery, "sketches");
      break;
    case 3:
      ShowMusic();
      break;
    case 4:
      menu_.PlayPage("drum");
      state_.Ka2Lotterbox = {};
      break;
    case 5:
      menu_.PlayPage("machine");
      state_.Ka2AdvVending = {};
      break;
    case 6:
      ShowPeople();
      break;
    case 7:
      ShowFriendships();
      break;
    case 8:
      ShowUltimate();
      break;
  }
  progress.OldMode = EprogressSceneEventGallery;  // so that the menu opens at this page again
  progress.Mode = EprogressSceneMainMenu;
}

// ---- lists of what can be played, and bought

std::vector<GameKa2::Ka2GalleryItem> LostPropertyGalleries::GetItems(const Gallery& gallery) const {
  std::vector<GameKa2::Ka2GalleryItem> items;
  for (size_t i = 0; i < gallery.GetCount(); ++i) {
    auto name = ToUtf16(gallery.GetName(i));
    items.push_back(
        {.Id = int(i), .Name = {name.begin(), name.end()}, .Flag = gallery.GetFlag(i), .Price = gallery.GetPrice(i)});
  }
  return items;
}

bool LostPropertyGalleries::HasOrBuys(Gallery& gallery, size_t place) {
  auto flag = gallery.GetFlag(place);
  if (flag == Gallery::New || flag == Gallery::Seen) return true;
  int price = gallery.GetPrice(place);
  if (flag == Gallery::Locked) {
    session_.Sounds.Play(Sounds::Refusal);
    return false;
  }
  if (belongings_.GetCoins() < price) {
    menu_.Refuse(GetWord("too-few", price), price);
    return false;
  }
  return menu_.Ask(GetWord("buy", price), price) && gallery.Buy(place);
}

void LostPropertyGalleries::RestoreRoom() {
  if (session_.Stage.GetRoom() != room_) session_.Stage.SetRoom(room_, moveSeconds);
}

/// Evenings, movies and sketches go through the same modes.
template <class Request, class Screen>
void LostPropertyGalleries::ShowList(Screen& screen, const std::string& table) {
  enum { Closed, Filling, Opening, Choosing, Buying, Looking, Closing };
  auto& mode = screen.Mode;
  auto setMode = [&](int next, float seconds) {
    frames_.SetModeAndWait(mode, std::decay_t<decltype(mode)>(next), seconds);
  };
  Gallery gallery(session_, belongings_, table);
  screen.Items = GetItems(gallery);
  setMode(Filling, 0.1f);
  setMode(Opening, moveSeconds);
  int chosen = 0;
  for (setMode(Choosing, 0.02f); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    if (auto request = frames_.Find<Request>(); request && request->Select > 0) chosen = request->Select - 1;
    if (!frames_.IsPressed(CtrlMenuEnter) || size_t(chosen) >= gallery.GetCount()) continue;
    auto place = size_t(chosen);
    auto flag = gallery.GetFlag(place);
    if (flag == Gallery::ForSale) mode = std::decay_t<decltype(mode)>(Buying);
    if (HasOrBuys(gallery, place)) {
      setMode(Looking, 0.1f);
      if (table == "sketches") {
        gallery.MarkSeen(place);
        do frames_.Next();
        while (!frames_.IsPressed(CtrlMenuBack));
      } else {
        gallery.Play(place);
        RestoreRoom();
      }
      screen.Items = GetItems(gallery);
    }
    setMode(Choosing, 0.1f);
  }
  setMode(Closing, moveSeconds);
  screen = {};
}

// ---- music

void LostPropertyGalleries::ShowMusic() {
  using Mode = enum GameKa2::Ka2SoundGallery::Mode;
  using enum Mode;
  using Type = GameKa2::Ka2SoundGallery::BgmType;
  enum Repeat { Off, One, All, Shuffle, Count };
  auto& screen = state_.Ka2SoundGallery;
  auto music = session_.Sounds.GetMusic();
  Gallery gallery(session_, belongings_, "music");
  std::minstd_rand random(std::random_device{}());
  int playedFrames = 0;  // silence right after the start isn't the end of the piece
  auto play = [&](int place) {
    playedFrames = 0;
    if (place < 0) session_.Sounds.SetMusic("off");
    else gallery.Play(size_t(place));
    screen.NowPlayBgm = place;
    screen.NowPlayBgmType = place < 0 ? Type::EsoundPlayTypeStop : Type::EsoundPlayTypePlay;
    screen.Items = GetItems(gallery);
  };
  /// Returns the next of the player's pieces to play; -1 for none.
  auto findNext = [&] {
    std::vector<int> owned;
    int count = int(gallery.GetCount());
    for (int i = 1; i <= count; ++i)
      if (int place = (screen.NowPlayBgm + i) % count; gallery.GetFlag(size_t(place)) >= Gallery::New)
        owned.push_back(place);
    if (screen.PlayType == One) return screen.NowPlayBgm;
    if (screen.PlayType == Off || owned.empty()) return -1;
    return screen.PlayType == All ? owned.front() : owned[random() % std::max<size_t>(owned.size() - 1, 1)];
  };
  screen.Items = GetItems(gallery);
  screen.NowPlayBgm = -1;
  frames_.SetModeAndWait(screen.Mode, EsoundGalleryStateFrameInInit, 0.1f);
  frames_.SetModeAndWait(screen.Mode, EsoundGalleryStateFrameIn, moveSeconds);
  screen.Mode = EsoundGalleryStateBgmSelect;
  int chosen = 0;
  for (frames_.Next(); !frames_.IsPressed(CtrlMenuBack); frames_.Next()) {
    if (auto request = frames_.Find<GameKa2::Ka2UpdateSoundGalleryRequest>(); request && request->Select > 0)
      chosen = request->Select - 1;
    if (frames_.IsPressed(CtrlMenuGalleryPlayMode)) screen.PlayType = (screen.PlayType + 1) % Count;
    constexpr int minFrames = 90;
    auto playInfo = frames_.Find<Game::UpdateAudioBgmPlayInfo>();
    if (++playedFrames > minFrames && playInfo && !playInfo->IsPlaying && screen.NowPlayBgm >= 0) play(findNext());
    if (!frames_.IsPressed(CtrlMenuEnter) || size_t(chosen) >= gallery.GetCount()) continue;
    if (chosen == screen.NowPlayBgm) {
      play(-1);
      continue;
    }
    screen.Mode = EsoundGalleryStateBuyWindow;
    if (HasOrBuys(gallery, size_t(chosen))) play(chosen);
    screen.Mode = EsoundGalleryStateBgmSelect;
  }
  frames_.SetModeAndWait(screen.Mode, EsoundGalleryStateFrameOut, moveSeconds);
  screen = {};
  session_.Sounds.SetMusic(music);
}

// ---- screens that the front end runs by itself

void LostPropertyGalleries::ShowPeople() {
  state_.Ka2CharacterGallery.Active = true;
  do frames_.Next();
  while (!frames_.Find<GameKa2::Ka2UpdateCharacterGalleryRequest>());
  state_.Ka2CharacterGallery.Active = false;
}

/// Shows what was said when somebody got a gift. In this list, the first level only means that they know each other.
void LostPropertyGalleries::ShowFriendships() {
  enum { Waiting = 1, Playing };
  constexpr int stop = -99;
  auto& screen = state_.Ka2FriendshipGallery;
  screen = {.Active = true, .Mode = Waiting};
  for (;;) {
    frames_.Next();
    if (frames_.Find<GameKa2::Ka2UpdateFriendshipGalleryRequest>()) break;
    if (auto seen = frames_.Find<GameKa2::Ka2FriendshipGalleryRequest>())
      session_.Profile.Set(Key::SeenFriendship + std::to_string(seen->Id), 1);
    auto request = frames_.Find<Game::PlayScriptRequest>();
    auto people = belongings_.GetPeople();
    if (!request || request->Progress < 1 || size_t(request->Progress) > people.size()) continue;
    frames_.SetModeAndWait(screen.Mode, Playing, 0.1f);
    {
      CancelScope scope(session_, [this] {
        auto stopRequest = frames_.Find<Game::PlayScriptRequest>();
        return stopRequest && stopRequest->Episode == stop;
      });
      belongings_.PlayEvening(people[size_t(request->Progress) - 1], request->Move);
    }
    RestoreRoom();
    belongings_.UpdateFrameState();
    screen.Mode = Waiting;
  }
  screen = {};
}

void LostPropertyGalleries::ShowUltimate() {
  auto& screen = state_.Ka2UltimateGallery;
  screen.Active = true;
  for (;;) {
    frames_.Next();
    auto request = frames_.Find<GameKa2::Ka2UpdateUltimateGalleryRequest>();
    if (!request) continue;
    if (request->Exit) break;
    enum { Bought = 1, Seen };
    auto key = Key::Finest + std::to_string(request->Id - 1);  // its place in the list
    if (request->Price <= 0) {
      session_.Profile.Set(key, Seen);
    } else {
      screen.OpenDialog = true;
      int price = request->Price;
      if (belongings_.GetCoins() < price) menu_.Refuse(GetWord("too-few", price), price);
      else if (menu_.Ask(GetWord("buy", price), price) && belongings_.Pay(price)) session_.Profile.Set(key, Bought);
    }
    belongings_.UpdateFrameState();
    screen.OpenDialog = false;
  }
  screen = {};
}

}  // namespace Kas::Standin
