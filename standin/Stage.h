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

/// What the player sees of the story: a room, a person in it, and what lies over them. Everything moves on by a frame
/// with each Draw.
class Stage {
 public:
  /// Pictures with words in them lie in a folder of their language.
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

  /// Lines such as "window PICTURE X Y unroll" say how it looks.
  void Configure(const Line& line);

  void SetScreen(int width, int height);
  void SetRoom(const std::string& room, float seconds);               // a picture, or "ROOM/CAMERA" in 3D
  void SetPerson(const std::string& picture, float seconds = 0.25f);  // empty: nobody
  void SetLogo(const std::string& picture);                           // empty: none
  float GetTop() const { return -lower_; }                            // of the picture; below 0 on a high screen
  float GetDrop() const { return lower_; }                            // of what stands at the bottom, there
  float GetReach() const { return reach_; }  // on a wide screen, how much further one sees on each side
  /// Lies over the room, which is darker meanwhile.
  void ShowCard(std::string picture);
  void CloseCard();
  bool IsCardShown() const { return cardOpenness_.Now > 0; }
  void FadeTo(float darkness, float seconds, Rgb color);
  void SetSwinging(bool isSwinging) { isSwinging_ = isSwinging; }  // of straps: whether the player lets the car sway
  bool IsFading() { return fade_.Now != fade_.To || room_.Now < 1 || !IsRoomReady(); }

  /// What the player opens lies on a ground of its own: the room and its games are far behind it.
  bool Cover(bool isCovered) { return std::exchange(isCovered_, isCovered); }
  bool IsCovered() const { return isCovered_; }

  /// What a game or a page draws between the people and the window.
  using Layer = std::function<void(Canvas& canvas, class Pictures& pictures)>;
  Layer SetLayer(Layer layer);                          // gives the former one
  void Keep(Layer layer) { kept_ = std::move(layer); }  // while a scene answers: until the next layer, or another room
  const Layer& GetKept() const { return kept_; }
  const Layer& GetLayer() const { return layer_ ? layer_ : kept_; }  // what is drawn now
  static constexpr int LayerOrder = Order::People + 10;              // up to 147
  static constexpr int BehindPeople = Order::Room + 2;               // up to 99

  const std::string& GetRoom() const { return roomName_; }
  const std::string& GetPerson() const { return person_.Picture; }
  /// Who was shown before, and is still there: people take turns until all of them leave.
  const std::string& GetFormerPerson() const { return formerPerson_; }
  const std::string& GetLogo() const { return logo_.Picture; }

  void Draw();

 private:
  /// A value that goes to another one in even steps.
  struct Motion {
    float Now = 0, To = 0, Step = 1;
    void Go(float to, float seconds);
    void Move();
  };
  struct Shown {
    std::string Picture, Former;        // the former one shows until this one covers it
    float Now = 1, Step = 1, Left = 1;  // how far this one has come, and the former one gone
  };

  bool IsRoomReady();
  void Change(Shown& shown, const std::string& picture, float seconds);
  void DrawRoom();
  void DrawShown(Shown& shown, Area area);
  void DrawPlace(const std::string& picture, float alpha, int order, bool isBehind, float down);
  void DrawLiving(const std::string& room, float alpha, int order, bool isBehind, float down, bool isStill = false);
  float GetWayDown(const std::string& from, const std::string& to) const;
  void DrawCard();

  FrontEnd& frontEnd_;
  Canvas canvas_;
  std::string roomName_;
  float lower_ = 0;  // what stands at the bottom of a high screen stands lower by this
  float reach_ = 0;

  std::vector<std::pair<std::string, Piece>> living_;  // what moves in a room, and what stands before it
  struct LowerView {
    std::string Picture, Of;
    float Way;
  };
  const LowerView* FindLowerView(const std::string& picture) const;
  float GetRise(const LowerView& view) const { return std::min(lower_, view.Way); }
  std::vector<LowerView> lowerViews_;  // of a place that another picture shows from above

  Shown room_, person_, logo_;
  std::string formerPerson_;
  std::string card_;
  Motion cardOpenness_;
  Layer layer_, kept_;
  Motion fade_;
  Rgb fadeColor_{0, 0, 0};
  bool isCovered_ = false, isSwinging_ = true;
  int frame_ = 0;
};

/// The room is covered as long as it lives, if what lies there needs it.
class CoverScope {
 public:
  explicit CoverScope(Stage& stage, bool isNeeded = true)
      : stage_(stage), wasCovered_(stage.Cover(isNeeded || stage.IsCovered())) {}
  ~CoverScope() { stage_.Cover(wasCovered_); }
  CoverScope(const CoverScope&) = delete;

 private:
  Stage& stage_;
  bool wasCovered_;
};

/// Draws as long as it lives, also when the story goes on elsewhere.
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
