#include "screens/story/ObservationInfoParam.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

#include "engine/ui/Selectable.h"

namespace Kas {

REGISTER(ObservationInfoParam);

void ObservationInfoParam::SetParam(const Game::SuperObservationInfoList::SuperObservationInfo& info, Kind kind,
                                    Ref<Object> icon) {
  static constexpr const char* clips[] = {"ObservationRightUpOpen", "ObservationRightDownOpen",
                                          "ObservationLeftDownOpen", "ObservationLeftUpOpen"};
  Info = info;
  iconObj_ = icon;
  Anim->Play(clips[kind]);
  if (!Name) return;
  constexpr int person = 1;
  auto pictureName = UiAtlasMarker::GetName(fmt::format("CommonName{:03}", info.No));
  Name->Sprite = Sign;
  if (info.Type == person) ShowPicture(*Name, Names, pictureName);
  Name->GetObject().SetActive(true);  // ShowPicture hides it if there is no picture
  Name->SetNativeSize();
}

/// Turns and stretches the line so that it reaches the name, which may still move.
void ObservationInfoParam::LateUpdate() {
  if (!LineObj || !iconObj_) return;
  auto& name = *iconObj_->Get<Rect>();
  auto end = GetRect().ToLocal(name.GetWorldCenter());
  float halfWidth = name.GetFullSize().X / 2;
  end.X += end.X > 0 ? -halfWidth : halfWidth;
  LineObj->Rotation = std::atan2(end.Y, end.X) * 180 / std::numbers::pi_v<float>;
  LineObj->Size.X = std::hypot(end.X, end.Y);
  if (Lit) Lit->SetActive(iconObj_->Get<Selectable>()->GetLook() != Look::Normal);
}

}  // namespace Kas
