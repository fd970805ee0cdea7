#pragma once

#include "standin/games/Look.h"

namespace Kas::Standin {

/// A room whose door has a lock with dials: "look" with a number among its pieces. The door is the model beside a
/// number. Whatever else isn't in the room lies on a shelf: "oilcan", with a picture of that name; "pencil+ticket" is
/// one used on the other. A thing looks as its piece's condition says: "ticket if burnt" shows ticket-burnt.
class LockedRoom : public Look {
 public:
  LockedRoom(Menus& menus, const Line& line);
  static bool IsLocked(const Line& line);
  void Rest() override;

 private:
  static constexpr int dialCount = 4;
  enum Open { Nothing, Lock, FirstThing };  // over the room

  Answer Ask() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override { return {}; }
  std::string_view GetHands() const override { return Get(Key::Open) == Lock ? "dials" : ""; }
  void SetModes(bool isRunning, bool isSpeaking) override;
  bool IsInRoom(std::string_view what) const override;
  std::optional<Answer> Touch(const std::string& what) override;
  bool IsRoomOpen() const override { return Get(Key::Open) == Nothing && chosen_ < 0; }
  bool IsCovered(Place mark) const override;
  bool CanOpenEye() const override { return false; }

  void OpenPanel(int panel, bool isSpokenOf = false);
  void MarkOpened();
  bool IsHeldOverOpened() const;
  void DrawPanel(Canvas& canvas, Pictures& pictures, int order) const;
  std::string GetPicture(const std::string& thing) const;
  std::optional<Answer> Follow(const GameKa2::Ka2EscapeRequest& request);
  std::optional<Answer> FollowKeys();
  std::optional<Answer> FollowTouch();
  void FindShelf(float height);
  float GetShelfTop() const;
  std::optional<Answer> Use(int thing);
  bool AreTwo(int thing, int other) const;
  bool IsToolFor(int thing, int other) const;
  std::optional<Answer> UseOn(int thing, int other);
  std::optional<Answer> LayOn(int thing, int other);
  void Turn(int dial, int way);
  Answer Try();
  int GetDigit(int dial) const;

  struct Push {  // up or down
    float From;  // how high the player looked before it
    bool IsDown = false;
    int Frames = 0;
  };

  std::vector<std::string> things_;
  std::optional<Push> push_;
  int chosen_ = -1;  // on the shelf, with keys or a pad
  int held_ = -1;    // a thing in the player's hand, and where
  Place hand_;
  float roll_ = 0;
};

}  // namespace Kas::Standin
