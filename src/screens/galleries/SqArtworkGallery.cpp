#include "screens/galleries/SqArtworkGallery.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/GameSetting.h"

namespace Kas {

REGISTER(SqArtworkGallery);

void SqArtworkGallery::Created() {
  constexpr int known = 3;
  listItem_ = GetObject().GetAllInChildren<SequenceInfoParam>();
  for (auto& row : listItem_) row->Info = {.Id = row->Id, .Flag = known};
}

void SqArtworkGallery::Enabled() {
  Picture->Close(true);
  SqGallery::Enabled();
  hasChosen_ = false;
}

/// Shows the sketch that the core has moved on to. The core may have more sketches than the list has rows.
void SqArtworkGallery::UpdateItem(const SequenceInfo& info) {
  Picture->ShowBundle(fmt::format("ka1/data/{}/cg/art_chip_002_{:03}", AppUtil::LangToDir(GameSetting::Lang), info.Id));
}

/// The first sketch is marked from the start, but isn't sent to the core before the player taps it.
void SqArtworkGallery::Choose(const Ref<SequenceInfoParam>& row) {
  bool isFirstTap = !std::exchange(hasChosen_, true);
  if (isFirstTap && selectId_ == row->Info->Id) SendSelect(selectId_);
  else SqGallery::Choose(row);
}

BackButtonHandler::Predicate SqArtworkGallery::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return frame.UpdateGallery.Mode == Choosing || IsViewing(frame.UpdateGallery.Mode);
  };
}

/// Opens the picture only for the first sketch. When the player turns to another one, the focus stays where it is.
void SqArtworkGallery::EnterMode() {
  if (!IsViewing(mode_)) return Picture->Close(true);
  if (Picture->GetObject().IsActive()) Picture->Viewer->ResetDefault(false);
  else Picture->Open(GetObject().GetInParent<IGameView>()->GetState());
}

void SqArtworkGallery::ShowMode() {
  constexpr int leaving = 6;
  if (mode_ == Choosing) ShowList(true, true);
  if (mode_ == leaving && !IsClosing()) ShowList(false, false);  // a closing panel keeps its list
  if (!IsViewing(mode_)) return;
  GetBrowserState().ShowCurtain = true;
  if (Picture->IsIdle()) GetBrowserState().BackButtonAlpha = 0.f;
}

/// Leads back from a sketch to the list, or out of the gallery.
void SqArtworkGallery::OnBackClick() {
  if (!IsViewing(mode_)) return SqGallery::OnBackClick();
  if (pause_.TryTap()) SendBack();
}

/// Turns to another sketch, which begins without zoom.
void SqArtworkGallery::Turn(int direction) {
  if (!pause_.TryTap()) return;
  SendSelect(direction);
  Picture->Viewer->ResetDefault(false);
}

}  // namespace Kas
