#pragma once

#include "standin/games/Look.h"

namespace Kas::Standin {

/// A room whose door has a lock with dials: a `look` with a number in one of its pieces. The door is the model that
/// this piece names next to the number. Names of things that aren't in the room, such as `oilcan`, are things on a
/// shelf, drawn with the pictures of these names. `pencil+ticket` is what happens when one is used on the other. The
/// condition of a thing's piece also chooses its picture: `ticket if burnt` shows ticket-burnt.
class LockedRoom : public Look {
 public:
  LockedRoom(Menus& menus, const Line& line);
  static bool IsLocked(const Line& line);
  void PrepareForScene() override;

 private:
  static constexpr int dialCount = 4;
  enum Open { Nothing, Lock, FirstThing };  // what is open in front of the room

  Answer Ask() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override { return {}; }
  std::string_view GetButtonHelpRow() const override { return Get(Key::Open) == Lock ? "dials" : ""; }
  void SetModes(bool isRunning, bool isSpeaking) override;
  bool IsInRoom(std::string_view name) const override;
  std::optional<Answer> Touch(const std::string& name) override;
  bool IsRoomOpen() const override { return Get(Key::Open) == Nothing && chosen_ < 0; }
  bool IsCovered(Point mark) const override;
  bool CanOpenEye() const override { return false; }

  void OpenPanel(int panel, bool isSpokenOf = false);
  void MarkOpened();
  bool IsHeldOverOpened() const;
  void DrawPanel(Canvas& canvas, Pictures& pictures, int order) const;
  std::string GetPicture(const std::string& thing) const;
  std::optional<Answer> Follow(const GameKa2::Ka2EscapeRequest& request);
  std::optional<Answer> FollowKeys();
  std::optional<Answer> FollowTouch();
  void FollowPush(float formerPitch);
  float GetShelfTop() const;
  std::optional<Answer> Use(int thing);
  bool AreDifferentThings(int thing, int other) const;
  bool IsToolFor(int thing, int other) const;
  std::optional<Answer> UseOn(int thing, int other);
  std::optional<Answer> TryToUseOn(int thing, int other);
  void Turn(int dial, int direction);
  Answer Try();
  int GetDigit(int dial) const;

  struct Push {  // the player holds a direction, up or down
    float From;  // the camera's pitch before that
    bool IsDown = false;
    int Frames = 0;
  };

  std::vector<std::string> things_;
  std::optional<Push> push_;
  int chosen_ = -1;  // the thing on the shelf that keys or a pad have chosen
  int held_ = -1;    // the thing that the player drags to hand_
  Point hand_;
  float roll_ = 0;
};

}  // namespace Kas::Standin
