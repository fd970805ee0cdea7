#include "standin/Ka1Menu.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

void Ka1Menu::Offer(Sequence menu, const std::vector<bool>& rows) {
  Game::SequenceMenuInfo info{.Target = menu};
  for (bool isThere : rows) info.Items.push_back({.Id = int(info.Items.size()), .Flag = isThere});
  session_.FrontEnd.Write(info);
}

int Ka1Menu::Ask() {
  for (frames_.Next(); !frames_.IsPressed(CtrlMenuBack); frames_.Next())
    if (auto request = frames_.Find<Game::SequenceViewRequest>(); request && request->Enter) {
      session_.Sounds.Play(Sounds::Choice);
      return request->SelectId;
    }
  return -1;
}

std::optional<TitleChoice> Ka1Menu::Show() {
  enum { New, Continues, Chapters, Chest, Settings };
  auto& mode = state_.Ka1MainMenu.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  state_.Title.ModeId = 0;
  for (;;) {
    Go(Sequence::MainMenu);
    mode = Mode::ModeMainMenuFrameIn;
    frames_.Pass(0.1f);
    Offer(Sequence::MainMenu, {true, HasSave(), true, true, true});
    frames_.Pass(turning);
    mode = Mode::ModeMainMenuMain;
    int row = Ask();
    mode = Mode::ModeMainMenuFrameOut;
    frames_.Pass(turning);
    mode = {};
    if (row < 0) return {};
    if (row == New) return TitleChoice::New;
    if (row == Continues) return TitleChoice::Continue;
    if (row == Chapters) ShowChapters();
    if (row == Chest) ShowChest();
    if (row == Settings) ShowSettings();
  }
}

void Ka1Menu::ShowChapters() {
  constexpr int chapters = 8;
  auto& mode = state_.Ka1ChapterSelect.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  std::vector<bool> rows;
  for (int i = 0; i < chapters; ++i) rows.push_back(!GetParts(i).empty());
  Go(Sequence::ChapterSelect);
  mode = Mode::ModeChapterSelectFrameIn;
  frames_.Pass(0.1f);
  Offer(Sequence::ChapterSelect, rows);
  frames_.Pass(turning);
  mode = Mode::ModeChapterSelectMain;
  for (int chapter; (chapter = Ask()) >= 0;)
    if (chapter < chapters && rows[size_t(chapter)]) ShowParts(chapter);
  mode = Mode::ModeChapterSelectFrameOut;
  frames_.Pass(turning);
  mode = {};
}

void Ka1Menu::ShowParts(int chapter) {
  auto& dialog = state_.Ka1ChapterMenuMain;
  using Mode = std::decay_t<decltype(dialog.Mode)>;
  dialog.Chapter = chapter;
  dialog.Mode = Mode::ModeChapterSelectMainIn;
  frames_.Pass(0.1f);
  dialog.Mode = Mode::ModeChapterSelectMainMain;
  int part = Ask();
  dialog.Mode = Mode::ModeChapterSelectMainOut;
  frames_.Pass(turning);
  dialog = {};
  if (part < 0) return;
  state_.Ka1ChapterSelect = {};
  Begin(chapter, part);
}

void Ka1Menu::ShowChest() {
  enum { Drum = 4, People };
  auto& mode = state_.Ka1ExtraMain.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  for (;;) {
    state_.UpdateSequence.LotterboxFlag = true;
    Go(Sequence::Extra);
    mode = Mode::ModeExtraMainFrameIn;
    frames_.Pass(turning);
    mode = Mode::ModeExtraMainMain;
    int row = Ask();
    if (row != Drum && row != People && row >= 0) continue;
    mode = Mode::ModeExtraMainFrameOut;
    frames_.Pass(turning);
    mode = {};
    if (row < 0) return;
    if (row == Drum) {
      Go(Sequence::OpeningMovie);
      Play("drum");
      continue;
    }
    Go(Sequence::CharacterGallery);
    auto hasLeft = [this] {
      auto request = frames_.Find<Game::SequenceViewRequest>();
      return request && request->Select;
    };
    do frames_.Next();
    while (!hasLeft());
  }
}

void Ka1Menu::ShowSettings() {
  auto& mode = state_.Ka1Option.Mode;
  using Mode = std::decay_t<decltype(mode)>;
  Go(Sequence::Option);
  mode = Mode::ModeOptionFrameIn;
  frames_.Pass(turning);
  mode = Mode::ModeOptionMain;
  do frames_.Next();
  while (!frames_.IsPressed(CtrlMenuBack));
  mode = Mode::ModeOptionFrameOut;
  frames_.Pass(turning);
  mode = {};
}

}  // namespace Kas::Standin
