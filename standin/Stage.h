#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

#include "standin/Canvas.h"
#include "standin/Records.h"
#include "standin/Script.h"
#include "standin/World.h"

namespace Kas::Standin {

/// What the player sees of the story: a room, a person in it, and what is being said. Everything moves on by a frame
/// with each Draw.
class Stage {
 public:
  /// Pictures with words in them lie in a folder of their language.
  Stage(FrontEnd& frontEnd, const Rooms& rooms, Canvas canvas, const std::string& folder, std::string languageFolder);

  /// Lines such as "window PICTURE X Y unroll" say how it looks.
  bool Configure(const Line& line);

  void SetScreen(int width, int height);
  void SetRoom(const std::string& room, float seconds);               // a picture, or "ROOM/CAMERA" in 3D
  void SetPerson(const std::string& picture, float seconds = 0.25f);  // empty: nobody
  void SetLogo(const std::string& picture);                           // empty: none
  void Say(std::string_view speaker, std::string_view text);
  /// A long text's lines, as many at a time as the window holds.
  static std::vector<std::string> GetPages(std::string_view text);
  void WriteAll() { written_ = 1e6f; }
  bool IsWritten() const;
  void ShowNext(bool isShown) { isNextShown_ = isShown; }
  void CloseWindow() { isWindowOpen_ = false; }
  bool IsWindowOpen() const { return isWindowOpen_; }
  float GetTop() const { return -lower_; }              // of the picture; below 0 on a high screen
  float GetDrop() const { return lower_; }              // of what stands at the bottom, there
  float GetReach() const { return reach_; }             // on a wide screen, how much further one sees on each side
  bool IsWindowShown() const { return openness_ > 0; }  // while it closes as well
  /// Lies over the room, which is darker meanwhile.
  void ShowCard(std::string picture);
  void CloseCard();
  bool IsCardShown() const { return cardOpenness_.Now > 0; }
  void HideWindow(bool isHidden) { isWindowHidden_ = isHidden; }
  /// What is in the window, to bring it back after something else was there.
  struct Speech {
    std::u16string Speaker, Text;
    float Written = 0;
    bool IsOpen = false, IsHidden = false, IsNextShown = false;
  };
  Speech GetSpeech() const { return {speaker_, words_, written_, isWindowOpen_, isWindowHidden_, isNextShown_}; }
  void SetSpeech(Speech speech);
  void FadeTo(float darkness, float seconds, Rgb color);
  bool IsFading() { return fade_.Now != fade_.To || room_.Now < 1 || !IsRoomReady(); }

  /// Answers that no screen draws, or the title's menu. None closes them. Of a long list, some are in view.
  struct Row {
    std::u16string Text;
    bool WasTaken = false;
    std::string Detail = "";   // stands in the window while the row is chosen
    std::string Picture = "";  // the same beside the list: a person, or something wide
    bool IsToRead = false;     // it leads nowhere
    bool IsToHear = false;     // somebody speaks
  };
  enum class RowKind { Answers, Title };
  void ShowRows(std::vector<Row> rows, RowKind kind = RowKind::Answers);
  void Highlight(int row);
  int FindRow(float x, float y) const;  // at a place in the core's screen space; -1 for none
  /// What the player opens lies on a ground of its own: the room and its games are far behind it.
  bool Cover(bool isCovered) { return std::exchange(isCovered_, isCovered); }
  bool IsCovered() const { return isCovered_; }

  /// What a game or a page draws between the people and the window.
  using Layer = std::function<void(Canvas& canvas, Pictures& pictures)>;
  Layer SetLayer(Layer layer);                          // gives the former one
  void Keep(Layer layer) { kept_ = std::move(layer); }  // while a scene answers: until the next layer, or another room
  const Layer& GetKept() const { return kept_; }
  const Layer& GetLayer() const { return layer_ ? layer_ : kept_; }  // what is drawn now
  static constexpr int LayerOrder = 110;                             // up to 147
  static constexpr int BehindPeople = 92;                            // up to 99

  /// Hangs from the top edge for a while, with a small picture of what was gained: beside the person, or in the middle.
  void ShowNotice(std::string_view text, std::string picture) {
    ShowNotice("notice");
    notice_ = ToUtf16(text), noticePicture_ = std::move(picture);
  }
  /// A card that has its own words in it, from lang/.
  void ShowNotice(std::string card) {
    noticeCard_ = std::move(card), notice_.clear(), noticePicture_.clear(), noticeAge_ = 0;
    isNoticeBeside_ = !GetPerson().empty();
  }
  bool IsNoticeShown() const { return !noticeCard_.empty(); }

  /// Signs that tell which button does what, for those who see no buttons: one for reading, and one for what is open.
  void ShowHints(bool areShown) { areHintsShown_ = areShown; }
  void SetHint(std::string picture) { hint_ = std::move(picture); }
  void HintAtWayBack(bool hints) { hasWayBack_ = hints; }  // beside reading on, in place of the menu
  void ShowAuto(bool isAuto) { isAuto_ = isAuto; }         // the story reads on by itself
  void TellAuto(bool tells) { tellsAuto_ = tells; }        // also without hints

  Records& GetRecords() { return records_; }
  World& GetWorld() { return world_; }
  Pictures& GetPictures() { return pictures_; }
  const std::string& GetRoom() const { return roomName_; }
  const std::string& GetPerson() const { return person_.Picture; }
  /// Who was shown before, and is still there: people take turns until all of them leave.
  const std::string& GetFormerPerson() const { return formerPerson_; }

  const std::string& GetLogo() const { return logo_.Picture; }
  Rgb GetShade() const { return shade_.value_or(Rgb{0, 0, 0}); }  // the title's darkness

  void Draw();

 private:
  /// A value that goes to another one in even steps.
  struct Motion {
    float Now = 0, To = 0, Step = 1;
    void Go(float to, float seconds);
    void Move();
  };
  struct Shown {
    std::string Picture, Former;  // the former one shows until this one covers it
    float Now = 1, Step = 1;
  };

  bool IsRoomReady();
  void Change(Shown& shown, const std::string& picture, float seconds);
  void DrawRoom();
  void DrawShown(Shown& shown, Area area);
  void DrawPlace(const std::string& picture, float alpha, int order, bool isBehind, float down);
  void DrawLiving(const std::string& room, float alpha, int order, bool isBehind, float down, bool isStill = false);
  float GetWayDown(const std::string& from, const std::string& to) const;
  void DrawCard();
  void DrawWindow();
  void DrawOpening(const std::string& name, Area area, float openness, int order);
  void BreakWords();
  float GetLineHeight() const;
  float GetFirstBaseline() const;
  void DrawSpeech(float alpha);
  void DrawRows();
  void DrawBesideRows();
  int GetRowsInView() const { return std::min(int(rows_.size()), mostRows_); }
  bool AreRowsClose() const { return rowKind_ == RowKind::Title && GetRowsInView() > rowsAboveWindow; }
  static constexpr int rowsAboveWindow = 4, rowsWithoutWindow = 6, rowsOfTitle = 7;
  float GetRowHeight() const;        // a part of the usual one
  Place GetRowPlace(int row) const;  // its middle
  void DrawHints();
  void DrawNotice();

  FrontEnd& frontEnd_;
  Canvas canvas_;
  Pictures pictures_;
  World world_;
  std::string roomName_;
  Records records_;
  float lower_ = 0;  // what stands at the bottom of a high screen stands lower by this
  float reach_ = 0;

  struct Piece {
    std::string Picture, Motion;
    float X = 0, Y = 0;
  };
  Piece window_, label_, next_;
  float nextApart_ = 0;                                // a second mark, while the story reads on by itself; 0 for none
  std::vector<std::pair<std::string, Piece>> living_;  // what moves in a room, and what stands before it
  struct LowerView {
    std::string Picture, Of;
    float Way;
  };
  const LowerView* FindLowerView(const std::string& picture) const;
  float GetRise(const LowerView& view) const { return std::min(lower_, view.Way); }
  std::vector<LowerView> lowerViews_;  // of a place that another picture shows from above
  struct {
    float X = 240, Y = 880, Size = 44, LineHeight = 72, Width = 1440;
    Rgb Color;
  } text_;
  struct {
    float X = 408, Y = 782, Size = 38;
    Rgb Color;
  } name_;
  std::optional<Rgb> shade_;
  struct RowLook {
    std::string Picture;       // and PICTURE-lit; both lie centred on their row
    float X, Y, StepX, StepY;  // the first row's middle, and the way to the next
    float TextX;               // from the middle
    Rgb Color, LitColor;
  };
  // A story without such pictures has words in the same places.
  static constexpr Rgb lamp{0xFF, 0xC6, 0x5A};
  RowLook rowLook_{"", 1404, 264, 0, 120, -324, {}, lamp}, titleLook_{"", 312, 702, 0, 96, -144, {}, lamp};
  struct {
    float Right = 0, Y = 0, LowRight = 0;  // above the window; at the screen's lower edge
  } hintPlace_;
  std::string languageFolder_, hint_;
  bool areHintsShown_ = false, hasWayBack_ = false, isAuto_ = false, tellsAuto_ = false;
  struct {
    float X = 0, TextX = 0, Y = 96, Size = 44;
    Rgb Color;
    Area Picture;
  } noticeLook_;
  std::u16string notice_;
  std::string noticeCard_, noticePicture_;
  float noticeAge_ = 0;  // seconds
  bool isNoticeBeside_ = false;

  Shown room_, person_, logo_;
  std::string formerPerson_;
  std::string card_;
  Motion cardOpenness_;
  Layer layer_, kept_;
  std::u16string speaker_, words_;
  std::vector<std::u16string> lines_;  // of the words, as the window holds them
  float textScale_ = 1;
  float written_ = 0, pace_ = 1;  // letters so far, and in each frame
  float openness_ = 0;
  bool isWindowOpen_ = false, isWindowHidden_ = false, isNextShown_ = false;
  Motion fade_;
  Rgb fadeColor_{0, 0, 0};
  std::vector<Row> rows_;
  RowKind rowKind_{};
  int highlighted_ = 0, firstRow_ = 0, mostRows_ = 0;  // the last two: in view
  bool isCovered_ = false;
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
