#include "protocol/game_ka2/Novel.h"

#include <fmt/format.h>

#include <algorithm>

#include "protocol/game_ka2/Galleries.h"
#include "standin/games/OpenPage.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The Four-Second Passenger: the same evening, told from the other car. A bookmark stays where the reader stopped.
class Novel : public OpenPage {
 public:
  Novel(Menus& menus, const Line& line) : OpenPage(menus, line), pages_(GetRows("novel")) {}

 private:
  enum Mode { Reading = 100, Ended = 200, Left };
  using Sequence = enum GameKa2::Ka2HsSequence::Mode;

  void Enter() override {
    session_.Stage.SetPerson("");
    state_.Ka2HsSequence.Mode = Sequence::ESequence_Type_NovelScript;
  }
  Answer Ask() override;
  void Read();
  void ShowPeople();
  void Leave() override {
    state_.Ka2Novel = {};
    state_.Ka2NovelTitle = {};
    frames_.Next();
  }
  void Draw(Canvas& canvas, Pictures& pictures) override;

  int GetBookmark() const { return session_.Kept.Get("bookmark"); }

  std::vector<const Line*> pages_;
  int page_ = -1;  // before the first one: the title
};

MiniGame::Answer Novel::Ask() {
  enum { FrameIn = 1, Select = 4, FrameOut = 7, Begin = 1, Continue, People };
  auto& mode = state_.Ka2NovelTitle.Mode;
  auto go = [&](int next, float seconds = 0) {
    mode = std::decay_t<decltype(mode)>(next);
    frames_.Pass(seconds);
  };
  for (;;) {
    state_.Ka2Savedata.Ka2BookmarkData.NovelContinue = GetBookmark() > 0;
    go(FrameIn, 0.2f);
    go(Select);
    int select = 0;
    while (select != Begin && select != Continue) {
      frames_.Next();
      if (frames_.IsPressed(CtrlMenuBack)) return Leaves();
      if (auto request = frames_.Find<GameKa2::Ka2UpdateNovelTitleRequest>()) select = request->Select;
      if (select == People) ShowPeople();
      if (!session_.HasScreens && frames_.IsPressed(CtrlMenuEnter)) select = Continue;
    }
    page_ = select == Continue ? GetBookmark() : 0;
    go(FrameOut, 0.2f);
    mode = {};
    Read();
    page_ = -1;
  }
}

void Novel::ShowPeople() {
  auto& isActive = state_.Ka2CharacterGallery.Active;
  auto hasLeft = [this] {
    auto request = frames_.Find<GameKa2::Ka2UpdateCharacterGalleryRequest>();
    return frames_.IsPressed(CtrlMenuBack) || (request && request->Exit);
  };
  isActive = true;
  do frames_.Next();
  while (!hasLeft());
  isActive = false;
  frames_.Next();
}

/// Until the last page was turned, or the reader has had enough.
void Novel::Read() {
  auto& novel = state_.Ka2Novel;
  novel.Mode = Reading;
  novel.CanOpenLog = novel.CanInput = true;
  while (page_ >= 0 && page_ < int(pages_.size())) {
    novel.IsFirstPage = page_ == 0;
    novel.CurrentPage = page_;
    session_.Kept.Set("bookmark", page_);
    frames_.Next();
    if (frames_.IsPressed(CtrlMenuBack) || frames_.IsPressed(CtrlShowHandbook)) break;
    int step = (frames_.IsPressed(CtrlMenuRight) || frames_.IsPressed(CtrlMessNext)) - frames_.IsPressed(CtrlMenuLeft);
    if (step == 0) continue;
    session_.Sounds.Play(Sounds::Highlight);
    page_ = std::max(page_ + step, 0);
  }
  if (page_ >= int(pages_.size())) session_.Kept.Set("bookmark", 0);
  novel.Mode = Left;
  frames_.Pass(0.2f);
  novel = {};
}

void Novel::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb pine{0x12, 0x3B, 0x36}, pale{0x2F, 0x7A, 0x68};
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/novel"), {-210, -180, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 5);
  if (page_ < 0 || page_ >= int(pages_.size())) return;
  float y = 252;
  for (auto& row : BreakLines(ToUtf16(session_.In(pages_[size_t(page_)]->Text)), 34, Weight::Regular, 612)) {
    canvas.Write(row, 1032, y, 34, Weight::Regular, pine, 1, Canvas::Games);
    y += 54;
  }
  auto number = ToUtf16(fmt::format("{} / {}", page_ + 1, pages_.size()));
  canvas.WriteCentred(number, 1338, 960, 34, Weight::Regular, pale, 1, Canvas::Games);
}

static const RegisterGame<Novel> registered("open novel", RegisterGameBase::Second);

}  // namespace Kas::Standin
