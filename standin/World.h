#pragma once

#include <optional>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A room in 3D with people in it, things to touch, and a camera that moves. The unit of all positions is 0.1 metres.
class World {
 public:
  World(FrontEnd& frontEnd, const Rooms& rooms, std::string folder);

  /// Shows a room from one of its cameras: `car-cabin/aisle`. If it is already shown, the view moves there within these
  /// seconds. `car-cabin/aisle/passenger*` also hides models of this name. An empty string shows no room.
  void Show(const std::string& roomAndCamera, float seconds = 0);
  bool Has(std::string_view roomAndCamera) const { return Find(roomAndCamera); }
  const std::string& GetName() const { return name_; }
  const Room* GetRoom() const { return room_; }
  bool IsShown() const { return room_ && loaded_ == room_->Models.size(); }
  bool IsReady() const { return !room_ || (IsShown() && moveProgress_ >= 1); }

  /// Executes a line such as `stand nao -6 0 -6` or `touch ferry nao`.
  void Execute(const Line& line);
  /// Returns lines that restore the view, people, light and what can be touched, for saves.
  std::vector<std::string> GetState() const;
  void SetState(const std::vector<std::string>& lines);

  struct View {
    Vector3 Eye;
    float Yaw = 0, Pitch = 0, Degrees = 45;  // yaw 0 looks along +z, a higher one further to the left
  };
  View Camera;
  const View& GetDefaultView() const { return to_; }  // the view of the room's own camera
  /// Sets the screen's height, relative to the usual one: a taller screen shows more of the room above and below.
  void SetHeight(float height) { height_ = height; }
  /// Converts a position in the room to the core's screen of 960 x 544; none if it is behind the camera.
  std::optional<Game::KasVector2> Project(Vector3 place) const;
  /// Moves a position parallel to the screen, so that it is seen at the point `to`.
  Vector3 MoveOnScreen(Vector3 place, Game::KasVector2 to) const;

  struct Person {
    std::string Picture;  // whole figures, 1.82 metres high
    Vector3 Place;        // of their feet
    int Touch = -1;       // the number that a touch reports; -1 for none
  };
  std::vector<Person> People;
  bool HasPerson(std::string_view name) const;
  /// Sets the number that a touch on this model reports; -1 for none. Several models may share one.
  void SetTouch(const std::string& model, int number);
  void ClearTouch();

  /// An area of a flat picture of 1920 x 1080 that can be touched while no 3D room is shown. The front end reports it
  /// like a person.
  struct PictureHotspot {
    struct Area Area;
    int Touch;
  };
  std::vector<PictureHotspot> PictureHotspots;

  /// An invisible square around a thing in the room. Touches on it count for the thing, however small that is.
  struct Hotspot {
    Vector3 Place, Color;  // the front end recognises the thing by Color
    float HalfWidth;       // on a screen of 1920 x 1080
    float Depth;           // the distance to the camera at which it is drawn: what is nearer hides it
  };
  std::vector<Hotspot> Hotspots;

  /// Draws the room. Call it in each frame.
  void Draw(Game::DrawFrame& frame, Pictures& pictures);

 private:
  const Room* Find(std::string_view roomAndCamera) const;
  void Load();
  void Unload();
  void Touch(const Line& line);
  void Play(const Line& line);
  void Move();
  void SendView();
  /// The camera's directions. GetUnitLength is the length of one unit on the core's screen, at this distance ahead.
  struct Axes {
    Vector3 Ahead, Right, Up;
  };
  Axes GetAxes() const;
  float GetUnitLength(float ahead) const;
  float GetAngle(float degrees) const;
  void DrawModels(Game::DrawFrame& frame) const;
  void DrawPeople(Game::DrawFrame& frame, Pictures& pictures) const;
  void DrawHotspots(Game::DrawFrame& frame) const;
  void DrawPictureHotspots(Game::DrawFrame& frame) const;

  FrontEnd& frontEnd_;
  const Rooms& rooms_;
  std::string folder_, name_;
  const Room* room_ = nullptr;
  size_t loaded_ = 0;                      // how many models are loaded
  std::vector<int> touch_;                 // the number that a touch on each model reports
  std::vector<std::string> touchNames_;    // the names in the last line `touch`
  std::vector<std::string> hiddenModels_;  // names of models that Show has hidden; `*` allowed
  View from_, to_;
  float moveProgress_ = 1, moveStep_ = 1;  // the part of the way between the views: so far, and in each frame
  std::vector<float> sentView_;
  float height_ = 1;
  Game::KasColor light_;
};

}  // namespace Kas::Standin
