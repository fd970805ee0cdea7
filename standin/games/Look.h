#pragma once

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A search for things to touch in a room, from one spot (`look`) or on the way through it (`walk`). A piece names a
/// model of the room, an area `x,y,w,h` of a flat picture, a person next to a model: `ren@ferry`, or a place on the
/// map: `@landing`. `until SCENE…` ends the search once these scenes were played. If there is a piece for `leave`, the
/// search goes on until the player leaves, which is possible once these scenes were played; a piece for `enough` says
/// so.
class Look : public MiniGame {
 public:
  Look(Menus& menus, const Line& line);
  void PrepareForScene() override { SetModes(true, true); }

 protected:
  struct Thing {
    std::string Name;
    int Id;   // the number that a touch reports
    int Tag;  // the number of the plate with its name
    Vector3 Place;
    float Length = 0, Breadth = 0;  // its longest side, and the second longest
    Vector3 Size{};
  };

  float GetSeconds() const override { return 0; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome) override { session_.Sounds.Play(Sounds::Choice); }
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override {
    bool aims = !session_.HasScreens || session_.Pointer.UsesKeys || line_.Command == "walk";
    if (aims) return {};  // marks and names are always shown then
    return {"observe"};
  }

  void RefuseToLeave();
  void SaveView();  // where the player stands and looks
  virtual void SetModes(bool isRunning, bool isSpeaking);
  static bool IsAboutLeaving(std::string_view name) { return name == "leave" || name == "enough"; }
  /// Whether a piece's word names something that can be touched in the room.
  virtual bool IsInRoom(std::string_view name) const { return !IsAboutLeaving(name) && !name.starts_with('@'); }
  virtual std::optional<Answer> Touch(const std::string& name);
  virtual bool IsRoomOpen() const { return true; }  // whether nothing covers the room
  /// Whether the screen has the eye button, which marks what can be touched. Otherwise, marks are always shown.
  virtual bool CanOpenEye() const { return line_.Command != "walk"; }
  virtual bool IsCovered(Point) const { return false; }  // whether the game has drawn something over this mark
  /// Runs a frame in the room, and returns what the player answered in it, if anything.
  std::optional<Answer> Step();
  const Thing* FindTouched(const Game::SelectedModelRequest& request) const;
  /// Whether a finger has touched the room, or turns the view. A finger that only rests doesn't count: it may be about
  /// to touch a mark, and the marks disappear once the room is touched.
  bool IsRoomTouched() const;

  World& world_;

 private:
  void SetUp();
  void TakeAim();
  void RestoreView();
  void AddPictureHotspot(const Line& piece, const std::string& name, int number);
  std::vector<const Room::Model*> GetModels(const Line& piece, const std::string& name) const;
  Vector3 KeepInBounds(Vector3 place) const;
  Vector3 AvoidPeople(Vector3 place) const;
  Vector3 GetPlaceBeside(const std::string& name);

  Answer TryToLeave();
  bool HasWayOut() const;
  bool IsWayOut(std::string_view name) const;
  bool IsDone() const;
  const Thing* FindByColor(uint32_t color) const;
  const Thing* FindThing(int id) const;
  const Thing* FindAimedAt();
  void FindMiddleThing();
  const Thing* GetMiddleThing() const { return IsMiddleKnown() ? middleThing_ : nullptr; }
  bool IsMiddleKnown() const { return middleView_ && IsSame(*middleView_, world_.Camera); }
  static bool IsSame(const World::View& view, const World::View& other);
  const Thing* FindNearest() const;
  bool WasTouched(const Thing& thing) const;
  bool IsHidden(const Thing& thing, Vector3 place) const;
  std::optional<Vector3> FindVisiblePoint(const Thing& thing) const;
  std::optional<Point> GetMark(const Thing& thing) const;
  bool AreMarksShown() const { return !CanOpenEye() || session_.Pointer.UsesKeys || eyeFramesLeft_ > 0; }
  void UpdateHotspots();
  static Vector3 GetColor(const Thing& thing);
  void DrawAim(Canvas& canvas, Pictures& pictures) const;
  bool IsOverFace(const Area& plate) const;
  void DrawPlace(Canvas& canvas, Pictures& pictures) const;
  void ShowTags();
  std::optional<Game::KasVector2> GetOnScreen(const Thing& thing) const;
  Point KeepClear(Point mark) const;
  void FollowHands();
  void MoveAim();
  void LimitView();
  void Turn();
  void Walk();
  void Sway(float distance);

  World::View initialView_;  // the camera's first view, around which the player can look
  std::vector<Thing> things_;
  Point aim_{960, 540};
  const Thing* middleThing_ = nullptr;     // what lies in the middle of the view
  std::optional<World::View> middleView_;  // the view for which middleThing_ was found
  World::View lastView_;                   // the last frame's view
  int framesAtRest_ = 0;                   // frames since the view last changed
  World::View viewAfterScene_;             // the view after the last scene, to see whether the player has turned since
  float walked_ = 0;                       // the distance walked so far
  int eyeFramesLeft_ = 0;                  // for how many more frames everything that can be touched is marked
  /// In frames. The front end's eye button plays its animation during the first EyeOpeningFrames.
  static constexpr int EyeFrames = 240, EyeOpeningFrames = 30;
};

}  // namespace Kas::Standin
