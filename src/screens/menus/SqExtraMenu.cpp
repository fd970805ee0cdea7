#include "screens/menus/SqExtraMenu.h"

#include "core/AppUtil.h"
#include "core/Sounds.h"

namespace Kas {

REGISTER(SqExtraMenu);

void SqExtraMenu::Init(const Game::UpdateFrame& frame) {
  constexpr size_t machine = 4, finest = 7;
  constexpr int lastChapter = 6;
  GrumboMedal->Text = std::to_string(AppUtil::GetGrumboMedal(frame));
  const std::pair<size_t, bool> secrets[] = {{machine, frame.UpdateSequence.LotterboxFlag},
                                             {finest, AppUtil::IsChapterClear(frame, lastChapter)}};
  for (auto& [row, isKnown] : secrets) {
    ListItem.at(row)->SetThere(isKnown);
    ListItem.at(row)->Text->GetObject().SetActive(isKnown);
  }
}

bool SqExtraMenu::IsWaiting(const Game::UpdateFrame& frame) const {
  return frame.Ka1ExtraMain.Mode == Game::Ka1ExtraMain::Mode::ModeExtraMainMain;
}

void SqExtraMenu::Confirm() {
  if (!ListItem[size_t(selectId_)]->IsThere()) return AppUtil::PlayNgSe();
  SequenceMenu::Confirm();
  PlayCloseAnimation();
}

}  // namespace Kas
