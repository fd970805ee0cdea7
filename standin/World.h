#pragma once

#include <map>

#include "engine/scene/Vector.h"
#include "protocol/game/DrawFrame.h"
#include "standin/Pictures.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A room in 3D with people in it, and the camera that moves through it. Places are in the core's steps, ten to a
/// metre.
class World {
 public:
  World(FrontEnd& frontEnd, std::string folder) : frontEnd_(frontEnd), folder_(std::move(folder)) {}

  /// Lines such as "world blue-dyehouse" and "look door 2".
  void Set(const Line& line, const Script& script);
  /// Everything has been loaded, and the camera has arrived.
  bool IsReady() const { return loaded_ == models_.size() && moved_ >= 1; }

  /// Once for each frame.
  void Draw(Game::DrawFrame& frame, Pictures& pictures);

 private:
  struct Model {
    std::string Name;
    int Touch = -1;  // its number for the player's touches, if it answers them
  };
  struct Person {
    Game::KasVector3 Place;
    int Touch = -1;
  };
  struct View {
    Vector3 Eye, Target;
    float Degrees = 45;
  };
  void Enter(const Line& line, const Script& script);
  void Leave();
  void Look(const Line& line);
  void Touch(const Line& line);
  void Play(const Line& line);
  Model& Find(const Line& line, const std::string& name);
  void Load();
  void Move();
  void DrawModels(Game::DrawFrame& frame) const;
  void DrawPeople(Game::DrawFrame& frame, Pictures& pictures) const;

  FrontEnd& frontEnd_;
  std::string folder_;
  std::vector<Model> models_;
  size_t loaded_ = 0;
  std::map<std::string, Person> people_;
  std::map<std::string, View> views_;
  View from_, to_;
  float moved_ = 1, step_ = 1;  // from one view to the other, in all and in a frame
  Game::KasColor light_;
};

}  // namespace Kas::Standin
