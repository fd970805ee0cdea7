#include "ui/widgets/BulletWidgets.h"

#include <algorithm>
#include <cmath>

#include "core/GameExtension.h"
#include "core/GameSetting.h"
#include "core/Util.h"
#include "engine/Log.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

REGISTER(BulletL);
REGISTER(BulletS);
REGISTER(CylinderL);
REGISTER(CylinderS);

Bullet::Data Bullet::Convert(const Game::Ka1HsTrialBullet::Bullet& bullet) {
  Data data;
  data.Id = bullet.Id;
  data.Width = bullet.Width;
  data.Position = bullet.Position;
  data.DispPosition = bullet.DispPosition;
  data.DispPosition2 = bullet.DispPosition2;
  return data;
}

void Bullet::Redraw(const Data& bullet) {
  GetRect().SetFullWidth(1.5f * (bullet.DispPosition2.X - bullet.DispPosition.X));
  GetRect().Position = GameExtension::ToUiPosition(bullet.DispPosition);
}

void BulletL::Created() {
  height_ = GetRect().Size.Y;
  Clear();
}

void BulletL::Clear() {
  Shown.reset();
  GetRect().SetFullWidth(0);
}

/// The template's height fits rows that are close together; further apart, a bullet gets more.
void BulletL::Fill(float availableHeight) {
  constexpr float touchableShare = 0.9f;
  GetRect().Size.Y = std::max(height_, availableHeight * touchableShare);
}

void BulletL::Init(const Data& bullet) {
  Shown = bullet;
  Redraw(bullet);
}

void BulletS::UpdateGame(const Game::UpdateFrame& frame) {
  auto& ka1 = frame.Ka1HsTrialBullet;
  auto& ka2 = frame.Ka2HsTrialBullet;
  if (GameSetting::IsKa1) {
    if (ka1.BMode == Game::Ka1HsTrialBullet::BMode::BModeDisp) Redraw(Convert(ka1.CurrentBullet));
  } else if (ka2.BMode == GameKa2::Ka2HsTrialBullet::BMode::BModeDisp) Redraw(ka2.CurrentBullet);
}

void CylinderL::Activate(const Game::UpdateFrame& frame) {
  GetObject().SetActive(true);
  for (auto& bullet : BulletL) bullet->Clear();
  if (GameSetting::IsKa1)
    for (auto& bullet : frame.Ka1HsTrialBullet.Bullets) Show(Bullet::Convert(bullet));
  else
    for (auto& bullet : frame.Ka2HsTrialBullet.Bullets) Show(bullet);
  for (auto& bullet : BulletL) bullet->Fill(GetSpacing(*bullet));
}

/// Returns the distance to the nearest bullet in the same column, or 0 if there is none.
float CylinderL::GetSpacing(const Kas::BulletL& bullet) const {
  constexpr float sameColumn = 1;
  float spacing = 0;
  for (auto& other : BulletL) {
    auto offset = other->GetRect().Position - bullet.GetRect().Position;
    float distance = std::abs(offset.Y);
    if (!other->Shown || std::abs(offset.X) > sameColumn || distance == 0) continue;
    if (spacing == 0 || distance < spacing) spacing = distance;
  }
  return spacing;
}

void CylinderL::Show(const Bullet::Data& bullet) {
  for (auto& widget : BulletL)
    if (Util::GetId(*widget) == bullet.Position) return widget->Init(bullet);
  Log::Error("{}: there is no place {} for a bullet", GetObject().GetPath(), bullet.Position);
}

void CylinderL::Deactivate() { GetObject().SetActive(false); }
void CylinderL::Init() { Deactivate(); }

void CylinderS::Activate() {
  GetObject().SetActive(true);
  BulletS->GetObject().SetActive(true);
}
void CylinderS::Deactivate() {
  GetObject().SetActive(false);
  BulletS->GetObject().SetActive(false);
}

}  // namespace Kas
