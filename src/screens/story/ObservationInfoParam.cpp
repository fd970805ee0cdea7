#include "screens/story/ObservationInfoParam.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace Kas {

REGISTER(ObservationInfoParam);

void ObservationInfoParam::SetParam(const Game::SuperObservationInfoList::SuperObservationInfo& info, Kind kind,
                                    Ref<Object> icon) {
  static constexpr const char* clips[] = {"ObservationRightUpOpen", "ObservationRightDownOpen",
                                          "ObservationLeftDownOpen", "ObservationLeftUpOpen"};
  Info = info;
  iconObj_ = icon;
  constexpr int person = 1;
  if (Name) Name->GetObject().SetActive(info.Type == person);
  if (Name && info.Type == person) Name->SetSprite(fmt::format("CommonName{:03}", info.No));
  if (Anim) Anim->Play(clips[kind]);
}

/// The name may still move.
void ObservationInfoParam::LateUpdate() {
  if (!LineObj || !MarkerObj || !iconObj_) return;
  auto end = GetRect().ToLocal(iconObj_->Get<Rect>()->GetWorldCenter());
  float half = iconObj_->Get<Rect>()->GetFullSize().X / 2;
  end.X += end.X > 0 ? -half : half;
  MarkerObj->Position = end;
  LineObj->Rotation = std::atan2(end.Y, end.X) * 180 / std::numbers::pi_v<float>;
  LineObj->Size.X = std::hypot(end.X, end.Y);
}

}  // namespace Kas
