#pragma once

#include <algorithm>
#include <functional>
#include <utility>

#include "standin/Hints.h"
#include "standin/Notice.h"
#include "standin/Records.h"
#include "standin/RowList.h"
#include "standin/World.h"

namespace Kas::Standin {

/// Everything that the player sees of the story: a room, a person in it, and what is in front of them. Each Draw moves
/// everything on by a frame.
class Stage {
 public:
  /// Pictures with words in them are in the folder of the player's language.
  Stage(FrontEnd& frontEnd, const Rooms& rooms, Canvas canvas, const std::string& folder,
        const std::string& languageFolder);
  Stage(const Stage&) = delete;

  class Pictures Pictures;
  class Records Records;
  class World World;
  SpeechWindow Window;
  RowList Rows;
  class Notice Notice;
  class Hints Hints;

  /// Reads a line such as `window PICTURE X Y unroll`, which says how something looks.
  void Configure(const Line& line);

  void SetScreen(int width, int height);
  void SetRoom(const std::string& room, float seconds);               // a picture, or `ROOM/CAMERA` in 3D
  void SetPerson(const std::string& picture, float seconds = 0.25f);  // empty: nobody
  void SetLogo(const std::string& picture);                           // empty: none
  float GetTop() const { return -bottomShift_; }                      // the top edge: below 0 on a tall screen
  float GetBottomShift() const { return bottomShift_; }               // how much lower a tall screen's bottom edge is
  float GetSideMargin() const { return sideMargin_; }                 // how much more a wide screen shows on each side
  /// Shows a card over the room, which is darker meanwhile.
  void ShowCard(std::string picture);
  void CloseCard();
  bool IsCardShown() const { return cardOpenness_.Now > 0; }
  void FadeTo(float darkness, float seconds, Rgb color);
  void SetSwinging(bool isSwinging) { isSwinging_ = isSwinging; }  // of the car's straps: a setting disables it
  bool IsFading() { return fade_.Now != fade_.To || room_.FadedIn < 1 || !IsRoomReady(); }

  /// Darkens the room and its games behind what the player has opened. Returns the former value.
  bool SetCovered(bool isCovered) { return std::exchange(isCovered_, isCovered); }
  bool IsCovered() const { return isCovered_; }

  /// A function that draws a game or a page, between the people and the window.
  using Layer = std::function<void(Canvas& canvas, class Pictures& pictures)>;
  Layer SetLayer(Layer layer);  // returns the former one
  /// Keeps a layer in view while one of the game's scenes plays, until the next layer or room.
  void KeepLayer(Layer layer) { keptLayer_ = std::move(layer); }
  const Layer& GetKeptLayer() const { return keptLayer_; }
  const Layer& GetLayer() const { return layer_ ? layer_ : keptLayer_; }  // what is drawn now
  static constexpr int LayerOrder = Order::People + 10;                   // a layer's draw orders go from here to 147
  static constexpr int BehindPeople = Order::Room + 2;                    // these go to 99

  const std::string& GetRoom() const { return roomName_; }
  const std::string& GetPerson() const { return person_.Picture; }
  /// Returns the person who was shown before the current one, and is still there: a talk shows one person at a time,
  /// until all of them leave.
  const std::string& GetFormerPerson() const { return formerPerson_; }
  const std::string& GetLogo() const { return logo_.Picture; }

  void Draw();

 private:
  /// A value that moves to another one in equal steps.
  struct Motion {
    float Now = 0, To = 0, Step = 1;
    void Go(float to, float seconds);
    void Move();
  };
  struct Shown {
    std::string Picture, Former;                // the former picture stays until this one covers it
    float FadedIn = 1, Step = 1, FadedOut = 1;  // how far this one has faded in, and the former one out
  };

  bool IsRoomReady();
  void Change(Shown& shown, const std::string& picture, float seconds);
  void DrawRoom();
  void DrawShown(Shown& shown, Area area);
  void DrawPlace(const std::string& picture, float alpha, int order, bool isBackground, float shiftY);
  void DrawLiving(const std::string& room, float alpha, int order, bool isBackground, float shiftY,
                  bool isStill = false);
  float GetDistanceDown(const std::string& from, const std::string& to) const;
  void DrawCard();

  FrontEnd& frontEnd_;
  Canvas canvas_;
  std::string roomName_;
  float bottomShift_ = 0;  // how much lower things at the bottom of a tall screen are
  float sideMargin_ = 0;

  std::vector<std::pair<std::string, Piece>> living_;  // what moves in a room, and what is in front of that
  struct LowerView {
    std::string Picture, UsualPicture;
    float Distance;
  };
  const LowerView* FindLowerView(const std::string& picture) const;
  float GetRise(const LowerView& view) const { return std::min(bottomShift_, view.Distance); }
  std::vector<LowerView> lowerViews_;  // pictures that show another picture's place from lower down

  Shown room_, person_, logo_;
  std::string formerPerson_;
  std::string card_;
  Motion cardOpenness_;
  Layer layer_, keptLayer_;
  Motion fade_;
  Rgb fadeColor_{0, 0, 0};
  bool isCovered_ = false, isSwinging_ = true;
  int frame_ = 0;
};

/// Darkens the room for as long as this object exists, if that is needed.
class CoverScope {
 public:
  explicit CoverScope(Stage& stage, bool isNeeded = true)
      : stage_(stage), wasCovered_(stage.SetCovered(isNeeded || stage.IsCovered())) {}
  ~CoverScope() { stage_.SetCovered(wasCovered_); }
  CoverScope(const CoverScope&) = delete;

 private:
  Stage& stage_;
  bool wasCovered_;
};

/// Shows a layer for as long as this object exists, so that an exception removes it, too.
class LayerScope {
 public:
  LayerScope(Stage& stage, Stage::Layer layer) : stage_(stage), former_(stage.SetLayer(std::move(layer))) {}
  ~LayerScope() { stage_.SetLayer(std::move(former_)); }
  LayerScope(const LayerScope&) = delete;

 private:
  Stage& stage_;
  Stage::Layer former_;
};

}  // namespace Kas::Standin
