#pragma once

#include <optional>

#include "engine/ui/Rect.h"
#include "input/TouchAreaHandler.h"
#include "protocol/game/Trial.h"
#include "protocol/game_ka2/Trial.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

/// A bullet of the trials, at the position that the core gives it. Data can hold the bullets of both titles.
class Bullet : public Component {
 public:
  using Data = GameKa2::Ka2HsTrialBullet::Bullet;
  static Data Convert(const Game::Ka1HsTrialBullet::Bullet& bullet);

 protected:
  void Redraw(const Data& bullet);
};

/// A bullet in the large cylinder. Its name ends with its place there: "Bullet:3".
class BulletL : public Bullet {
 public:
  std::optional<Data> Shown;
  void Init(const Data& bullet);
  void Clear();
  void Fill(float availableHeight);  // makes nearly all of this height touchable, since the core may draw it larger
  void Created() override;

 private:
  float height_ = 0;
};

/// The bullet that is being aimed.
class BulletS : public Bullet {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchArea, None);
  void UpdateGame(const Game::UpdateFrame& frame);
};

class CylinderL : public Component {
 public:
  FIELD(std::vector<Ref<Kas::BulletL>>, BulletL);
  void Activate(const Game::UpdateFrame& frame);
  METHOD(Deactivate);
  METHOD(Init);

 private:
  void Show(const Bullet::Data& bullet);
  float GetSpacing(const Kas::BulletL& bullet) const;
};

class CylinderS : public Component {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchArea, None);
  FIELD(Ref<Kas::BulletS>, BulletS);
  METHOD(Activate);
  METHOD(Deactivate);
  void UpdateGame(const Game::UpdateFrame& frame) { BulletS->UpdateGame(frame); }
};

}  // namespace Kas
