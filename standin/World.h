#pragma once

#include <optional>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A room in 3D with people in it, things to touch, and an eye that moves. Places are in the core's steps, ten to a
/// metre.
class World {
 public:
  World(FrontEnd& frontEnd, const Rooms& rooms, std::string folder);

  /// "car-cabin/aisle": a room, seen from one of its cameras; within the same room, the eye goes there in these
  /// seconds. "car-cabin/aisle/passenger*": without these things. Empty: none.
  void Show(const std::string& roomAndCamera, float seconds = 0);
  bool Has(std::string_view roomAndCamera) const { return Find(roomAndCamera); }
  const std::string& GetName() const { return name_; }
  const Room* GetRoom() const { return room_; }
  bool IsShown() const { return room_ && loaded_ == room_->Models.size(); }
  bool IsReady() const { return !room_ || (IsShown() && moved_ >= 1); }

  /// Lines such as "stand nao -6 0 -6" and "touch ferry nao".
  void Set(const Line& line);
  /// Such lines as make the view, people, light and what can be touched as they are: for saves.
  std::vector<std::string> GetState() const;
  void SetState(const std::vector<std::string>& lines);

  struct View {
    Vector3 Eye;
    float Yaw = 0, Pitch = 0, Degrees = 45;  // yaw 0 looks along +z, and turns to the left
  };
  View Look;
  const View& GetHome() const { return to_; }  // as the room's camera sees it
  /// How many times as high as usual the screen is: a room goes on above and below what is usually seen.
  void SetHeight(float height) { height_ = height; }
  /// Where a place is on the core's screen of 960 x 544; none behind the eye.
  std::optional<Game::KasVector2> Project(Vector3 place) const;
  /// What is seen at another place of that screen, as far ahead as this one.
  Vector3 MoveOnScreen(Vector3 place, Game::KasVector2 to) const;

  struct Person {
    std::string Picture;  // whole figures, 1.82 metres high
    Vector3 Place;        // of their feet
    int Touch = -1;       // the number that a touch finds
  };
  std::vector<Person> People;
  bool HasPerson(std::string_view name) const;
  /// The number that a touch of this model finds; -1 for none. Models may share one.
  void SetTouch(const std::string& model, int number);
  void ClearTouch();

  /// An area of a flat picture of 1920 x 1080, which is touched like a person, where no room is shown.
  struct Patch {
    struct Area Area;
    int Touch;
  };
  std::vector<Patch> Patches;

  /// What is touched around a place in the room, however small the thing is that stands there. Nobody sees it.
  struct Spot {
    Vector3 Place, Color;  // the colour is the thing's own
    float Half;            // of its width, on a screen of 1920 x 1080
    float Depth;           // how far from the eye it lies: what is nearer hides it
  };
  std::vector<Spot> Spots;

  /// Once for each frame.
  void Draw(Game::DrawFrame& frame, Pictures& pictures);

 private:
  const Room* Find(std::string_view roomAndCamera) const;
  void Load();
  void Unload();
  void Touch(const Line& line);
  void Play(const Line& line);
  void Move();
  void SendView();
  /// Of the eye; and how long a step of the core is on its screen, there.
  struct Axes {
    Vector3 Ahead, Right, Up;
  };
  Axes GetAxes() const;
  float GetStep(float ahead) const;
  float GetAngle(float degrees) const;
  void DrawModels(Game::DrawFrame& frame) const;
  void DrawPeople(Game::DrawFrame& frame, Pictures& pictures) const;
  void DrawSpots(Game::DrawFrame& frame) const;
  void DrawPatches(Game::DrawFrame& frame) const;

  FrontEnd& frontEnd_;
  const Rooms& rooms_;
  std::string folder_, name_;
  const Room* room_ = nullptr;
  size_t loaded_ = 0;                 // models
  std::vector<int> touch_;            // of each model
  std::vector<std::string> touched_;  // as a line has named them
  std::vector<std::string> missing_;  // models that aren't there
  View from_, to_;
  float moved_ = 1, step_ = 1;  // from one view to the other, in all and in a frame
  std::vector<float> sentView_;
  float height_ = 1;
  Game::KasColor light_;
};

}  // namespace Kas::Standin
