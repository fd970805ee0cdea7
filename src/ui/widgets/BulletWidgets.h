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

/// A bullet of the trials, where the core sees it. Both titles' have the same form.
class Bullet : public Component {
 public:
  using Data = GameKa2::Ka2HsTrialBullet::Bullet;
  static Data Convert(const Game::Ka1HsTrialBullet::Bullet& bullet);

 protected:
  void Redraw(const Data& bullet);
};

/// One in the large cylinder. Its name holds its place: "Bullet:3".
class BulletL : public Bullet {
 public:
  std::optional<Data> Shown;
  void Init(const Data& bullet);
  void Clear();
  void Fill(float room);  // can be touched in as much of it as the core may show there
  void Created() override;

 private:
  float height_ = 0;
};

/// The one that is being aimed.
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
  float FindRoom(const Kas::BulletL& bullet) const;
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
