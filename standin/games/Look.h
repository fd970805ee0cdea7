#pragma once

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// Things to touch in a room, from where one stands ("look") or on the way through it ("walk"). WHAT is a model of the
/// room, an area "x,y,w,h" of a flat picture, a person beside a model: "ren@ferry", or a place on the map: "@landing".
/// "until SCENE…" ends it once these scenes were played; with a piece for "leave", only then does the way out lead on,
/// and a piece for "enough" says so.
class Look : public MiniGame {
 public:
  Look(Menus& menus, const Line& line);
  void Rest() override { SetModes(true, true); }

 protected:
  struct Thing {
    std::string What;
    int Id;   // as a touch finds it
    int Tag;  // its name's plate, while all are shown
    Vector3 Place;
    float Length = 0, Breadth = 0;  // its longest side, and the next one
    Vector3 Size{};
  };

  float GetSeconds() const override { return 0; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome) override { session_.Sounds.Play(Sounds::Choice); }
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override {
    bool aims = !session_.HasScreens || session_.Hand.IsSteering || line_.Command == "walk";
    if (aims) return {};  // marks and names are there
    return {"observe"};
  }

  void StayHere();
  void Remember();  // where the player stands and looks
  virtual void SetModes(bool isRunning, bool isSpeaking);
  static bool IsAboutLeaving(std::string_view what) { return what == "leave" || what == "enough"; }
  /// Whether a piece's word names something that can be touched in the room.
  virtual bool IsInRoom(std::string_view what) const { return !IsAboutLeaving(what) && !what.starts_with('@'); }
  virtual std::optional<Answer> Touch(const std::string& what);
  virtual bool IsRoomOpen() const { return true; }  // nothing lies over it
  /// Where the player's screen can't, what there is to touch stays marked.
  virtual bool CanOpenEye() const { return line_.Command != "walk"; }
  virtual bool IsCovered(Place) const { return false; }  // by what the game has drawn over the room
  /// A frame in the room, and what the player answered in it, if anything.
  std::optional<Answer> Step();
  const Thing* FindTouched(const Game::SelectedModelRequest& request) const;
  /// Whether a finger has touched the room, or turns it. One that only rests may mean a mark, which has to stay for it.
  bool IsRoomTouched() const;

  World& world_;

 private:
  void SetUp();
  void TakeAim();
  void TakePlace();
  void AddPatch(const Line& piece, const std::string& what, int number);
  std::vector<const Room::Model*> GetModels(const Line& piece, const std::string& what) const;
  Vector3 Bound(Vector3 place) const;
  Vector3 PassPeople(Vector3 place) const;
  Vector3 GetPlaceBeside(const std::string& name);

  Answer TryToLeave();
  bool HasWayOut() const;
  bool IsWayOut(std::string_view what) const;
  bool IsDone() const;
  const Thing* FindByColor(uint32_t color) const;
  const Thing* FindThing(int id) const;
  const Thing* FindAimedAt();
  void FindMiddle();
  const Thing* GetMiddle() const { return IsMiddleKnown() ? middle_ : nullptr; }
  bool IsMiddleKnown() const { return seenFrom_ && IsSame(*seenFrom_, world_.Look); }
  static bool IsSame(const World::View& view, const World::View& other);
  const Thing* FindNearest() const;
  bool WasTouched(const Thing& thing) const;
  bool IsHidden(const Thing& thing, Vector3 place) const;
  std::optional<Vector3> FindVisible(const Thing& thing) const;
  std::optional<Place> GetMark(const Thing& thing) const;
  bool AreMarksShown() const { return !CanOpenEye() || session_.Hand.IsSteering || eyeOpen_ > 0; }
  void SpreadTouch();
  static Vector3 GetColor(const Thing& thing);
  void DrawAim(Canvas& canvas, Pictures& pictures) const;
  bool IsOverFace(const Area& plate) const;
  void DrawPlace(Canvas& canvas, Pictures& pictures) const;
  void ShowTags();
  std::optional<Game::KasVector2> GetOnScreen(const Thing& thing) const;
  Place KeepClear(Place mark) const;
  void FollowHands();
  void MoveAim();
  void Limit();
  void Turn();
  void Walk();
  void Sway(float way);

  World::View home_;  // the camera's, to which the view is bound
  std::vector<Thing> things_;
  Place aim_{960, 540};
  const Thing* middle_ = nullptr;                       // what lies in the middle of the view
  std::optional<World::View> seenFrom_;                 // where that was so
  World::View last_;                                    // the last frame's view
  int still_ = 0;                                       // frames since it has moved
  World::View begun_;                                   // since the last scene, until the player turns
  float way_ = 0;                                       // walked so far
  int eyeOpen_ = 0;                                     // frames in which everything that can be touched is marked
  static constexpr int EyeFrames = 240, EyeLooks = 30;  // as long as the eye is opening, nothing can be touched
};

}  // namespace Kas::Standin
