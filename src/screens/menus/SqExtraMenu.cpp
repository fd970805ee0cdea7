#include "screens/menus/SqExtraMenu.h"

#include "core/AppUtil.h"
#include "core/Sounds.h"

namespace Kas {

REGISTER(SqExtraMenu);

void SqExtraMenu::Init(const Game::UpdateFrame& frame) {
  constexpr int machine = 4, finest = 7;  // ids of the two secret rows
  constexpr int lastChapter = 6;
  GrumboMedal->Text = std::to_string(AppUtil::GetGrumboMedal(frame));
  for (auto& row : ListItem) {
    bool isKnown = row->Id == machine  ? frame.UpdateSequence.LotterboxFlag
                   : row->Id == finest ? AppUtil::IsChapterClear(frame, lastChapter)
                                       : true;
    row->SetAvailable(isKnown);
    row->Text->GetObject().SetActive(isKnown);
  }
}

void SqExtraMenu::UpdateView(const Game::UpdateFrame& frame) {
  SequenceMenu::UpdateView(frame);
  bool isSecret = chosen_ && !chosen_->IsAvailable();
  Hint->SetActive(isSecret);
  About->SetActive(!isSecret);
}

bool SqExtraMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1ExtraMain.Mode == Game::Ka1ExtraMain::Mode::ModeExtraMainMain;
}

void SqExtraMenu::Confirm() {
  if (!chosen_->IsAvailable()) return AppUtil::PlayNgSe();
  SequenceMenu::Confirm();
  PlayCloseAnimation();
}

}  // namespace Kas
