#include "standin/menus/ChestGalleries.h"

#include <algorithm>

#include "protocol/game/Adventure.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr float moveSeconds = 0.4f;  // in which a page opens or closes

ChestGalleries::ChestGalleries(FirstMenu& menu, Session& session, Belongings& belongings)
    : menu_(menu),
      session_(session),
      belongings_(belongings),
      frames_(session_.Frames),
      state_(session_.Frames.State) {}

void ChestGalleries::Open() {
  using Mode = enum Game::Ka1ExtraMain::Mode;
  auto& mode = state_.Ka1ExtraMain.Mode;
  for (;;) {
    belongings_.UpdateFrameState();
    session_.Stage.SetRoom("chest", moveSeconds);
    menu_.Show(Sequence::Extra);
    frames_.SetModeAndWait(mode, Mode::ModeExtraMainFrameIn, moveSeconds);
    mode = Mode::ModeExtraMainMain;
    int row = menu_.WaitForRow();
    frames_.SetModeAndWait(mode, Mode::ModeExtraMainFrameOut, moveSeconds);
    mode = Mode::ModeExtraMainInit;
    if (row == FirstMenu::Back) return;
    ShowRow(row);
  }
}

void ChestGalleries::ShowRow(int row) {
  switch (row) {
    case 0:
      return ShowList(Kind::Event, "evenings");
    case 1:
      return ShowList(Kind::Movie, "films");
    case 2:
      return ShowSketches();
    case 3:
      return ShowList(Kind::Bgm, "music");
    case 4:
      menu_.Show(Sequence::SchoolStore);
      menu_.PlayPage("drum");
      state_.Lotterbox = {};
      return;
    case 5:
      return ShowPeople(Sequence::CharacterGallery);
    case 6:
      return ShowFriendships();
    case 7:
      return ShowPeople(Sequence::UltimateGallery);
  }
}

// ---- evenings, movies and music: lists of what can be played

enum { Filling, Choosing, Starting, Playing };  // a gallery's modes

void ChestGalleries::ShowList(Kind kind, const std::string& table) {
  Gallery gallery(session_, belongings_, table);
  Game::ExtraModeInitialState list{.Target = kind};
  for (size_t i = 0; i < gallery.GetCount(); ++i) list.Items.push_back(GetItem(gallery, i));
  session_.FrontEnd.Write(list);
  auto& mode = state_.UpdateGallery.Mode;
  auto music = session_.Sounds.GetMusic();
  auto room = session_.Stage.GetRoom();
  mode = Filling;
  menu_.Show(Sequence(int(kind)));  // both have the same numbers
  frames_.Wait(moveSeconds);
  mode = Choosing;
  auto isLocked = [&](int row) {
    return size_t(row) >= gallery.GetCount() || gallery.GetFlag(size_t(row)) == Gallery::Locked;
  };
  for (int row; (row = menu_.WaitForRow(isLocked)) != FirstMenu::Back; mode = Choosing) {
    auto place = size_t(row);
    if (!HasOrBuys(gallery, place)) continue;
    if (kind != Kind::Bgm) {
      frames_.SetModeAndWait(mode, Starting, 0.1f);
      mode = Playing;
    }
    {
      CancelScope scope(session_, [this] {  // the button that leads back to the list
        auto request = frames_.Find<Game::SequenceViewRequest>();
        return request && request->Select;
      });
      gallery.Play(place);
    }
    SendItem(kind, gallery, place);
    if (session_.Stage.GetRoom() != room) session_.Stage.SetRoom(room, moveSeconds);
  }
  frames_.Wait(moveSeconds);
  if (kind == Kind::Bgm) session_.Sounds.SetMusic(music);
}

/// Returns an entry for the front end's list. If it can be bought, its price follows its name.
Game::ExtraModeInitialState::Item ChestGalleries::GetItem(const Gallery& gallery, size_t place) const {
  auto name = gallery.GetName(place);
  auto flag = gallery.GetFlag(place);
  if (flag == Gallery::ForSale) name = session_.GetNameWithPrice(name, gallery.GetPrice(place));
  return {.Id = int(place), .Name = name, .Flag = flag};
}

void ChestGalleries::SendItem(Kind kind, const Gallery& gallery, size_t place) {
  session_.FrontEnd.Write(Game::UpdateExtraModeItem{.Target = kind, .Item = GetItem(gallery, place)});
}

/// Whether the player has a thing, or buys it now.
bool ChestGalleries::HasOrBuys(Gallery& gallery, size_t place) {
  if (gallery.GetFlag(place) != Gallery::ForSale) return true;
  int price = gallery.GetPrice(place);
  auto ask = [&](const char* word) { return menu_.Ask(session_.GetWord(word, price)); };
  if (belongings_.GetCoins() >= price) return ask("buy") && gallery.Buy(place);
  ask("too-few");  // the front end only lets the player confirm this one
  return false;
}

// ---- sketches, as large as the screen

void ChestGalleries::ShowSketches() {
  constexpr int looking = 4, leaving = 6, next = 99;
  auto& mode = state_.UpdateGallery.Mode;
  int count = std::max(int(Gallery(session_, belongings_, "sketches").GetCount()), 1);  // the front end has its own
  auto show = [&](int sketch) {
    session_.FrontEnd.Write(Game::UpdateExtraModeItem{.Target = Kind::ArtWorks, .Item = {.Id = sketch}});
  };
  menu_.Show(Sequence::ArtWorksGallery);
  mode = Choosing;
  for (int row; (row = menu_.WaitForRow()) != FirstMenu::Back; mode = Choosing) {
    show(row);
    mode = looking;
    for (frames_.Next(); !menu_.WantsBack(); frames_.Next()) {
      auto turn = frames_.Find<Game::SequenceViewRequest>();
      if (turn && turn->Select) show(row = (row + count + (turn->SelectId == next ? 1 : -1)) % count);
    }
  }
  frames_.SetModeAndWait(mode, leaving, moveSeconds);
  mode = Filling;
}

// ---- people, the finest cloths

/// The front end runs these screens by itself, reports each purchase, and says when the player leaves.
void ChestGalleries::ShowPeople(Sequence sequence) {
  for (menu_.Show(sequence);;) {
    frames_.Next();
    auto purchase = frames_.Find<Game::SuperArtGalleryRequest>();
    auto payment = frames_.Find<Game::PayMedalRequest>();
    if (purchase && payment && belongings_.Pay(payment->Value)) {
      session_.Profile.Set(Key::Finest + std::to_string(purchase->Id), purchase->Value);
      belongings_.UpdateFrameState();
    }
    auto request = frames_.Find<Game::SequenceViewRequest>();
    if (request && request->Select) return;
  }
}

// ---- friendships: what was said when somebody got a gift

void ChestGalleries::ShowFriendships() {
  enum { Select = 1, Play, Exit };
  constexpr int stop = -99;
  auto& mode = state_.UpdateShinmitsuEventGallery.Mode;
  auto room = session_.Stage.GetRoom();
  menu_.Show(Sequence::FriendshipGallery);
  mode = Select;
  for (;;) {
    frames_.Next();
    if (auto seen = frames_.Find<Game::FriendshipGalleryRequest>())
      session_.Profile.Set(Key::SeenFriendship + std::to_string(seen->Id), seen->Value);
    auto request = frames_.Find<Game::PlayScriptRequest>();
    if (!request) continue;
    if (request->Episode < 0) break;
    auto people = belongings_.GetPeople();
    auto person = size_t(request->Progress);
    if (person >= people.size()) continue;
    mode = Play;
    {
      CancelScope scope(session_, [this] {
        auto stopRequest = frames_.Find<Game::PlayScriptRequest>();
        return stopRequest && stopRequest->Episode == stop;
      });
      belongings_.PlayEvening(people[person], request->Move);
    }
    session_.Stage.SetRoom(room, moveSeconds);
    belongings_.UpdateFrameState();
    mode = Select;
  }
  frames_.SetModeAndWait(mode, Exit, moveSeconds);
  mode = 0;
}

}  // namespace Kas::Standin
