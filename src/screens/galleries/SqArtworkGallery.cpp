#include "screens/galleries/SqArtworkGallery.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/GameSetting.h"

namespace Kas {

REGISTER(SqArtworkGallery);

void SqArtworkGallery::Created() {
  constexpr int known = 3;
  listItem_ = GetObject().GetAllBelow<SequenceInfoParam>();
  for (auto& row : listItem_) row->Info = {.Id = row->Id, .Flag = known};
}

void SqArtworkGallery::Enabled() {
  Picture->Close(true);
  SqGallery::Enabled();
  hasChosen_ = false;
}

/// The core has moved on to this sketch. It may know more of them than the list has rows.
void SqArtworkGallery::UpdateItem(const SequenceInfo& info) {
  Picture->ShowBundle(fmt::format("ka1/data/{}/cg/art_chip_002_{:03}", AppUtil::LangToDir(GameSetting::Lang), info.Id));
}

/// The first one is marked from the start, but the core hears of it only by a tap.
void SqArtworkGallery::Choose(const Ref<SequenceInfoParam>& row) {
  bool isFirstTap = !std::exchange(hasChosen_, true);
  if (isFirstTap && selectId_ == row->Info->Id) SendSelect(selectId_);
  else SqGallery::Choose(row);
}

BackButtonHandler::Predicate SqArtworkGallery::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return frame.UpdateGallery.Mode == Choosing || IsLooking(frame.UpdateGallery.Mode);
  };
}

/// From one sketch to the next, keys and pad stay where they are.
void SqArtworkGallery::EnterMode() {
  if (!IsLooking(mode_)) return Picture->Close(true);
  if (Picture->GetObject().IsActive()) Picture->Viewer->ResetDefault(false);
  else Picture->Open(GetObject().GetAbove<IGameView>()->GetState());
}

void SqArtworkGallery::ShowMode() {
  constexpr int leaving = 6;
  if (mode_ == Choosing) ShowList(true, true);
  if (mode_ == leaving && !IsClosing()) ShowList(false, false);  // a page that goes takes its list along
  if (!IsLooking(mode_)) return;
  GetWishes().ShowCurtain = true;
  if (Picture->IsIdle()) GetWishes().BackButtonAlpha = 0.f;
}

/// Back from a sketch to the list, or out of the list.
void SqArtworkGallery::OnBackClick() {
  if (!IsLooking(mode_)) return SqGallery::OnBackClick();
  if (pause_.Take()) SendBack();
}

/// The next one is seen whole.
void SqArtworkGallery::Turn(int way) {
  if (!pause_.Take()) return;
  SendSelect(way);
  Picture->Viewer->ResetDefault(false);
}

}  // namespace Kas
