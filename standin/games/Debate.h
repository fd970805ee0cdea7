#pragma once

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// What people say, one after the other, and round again: "say PERSON" is a statement, whose weak word stands in [ ],
/// "say" is chatter that gets in the way. What the player has gained lies on the rack; the piece's clue that is shot at
/// the weak word answers it. How all of it looks and moves, each title decides.
class Debate : public MiniGame {
 public:
  Debate(Menus& menus, const Line& line, size_t mostTickets);  // that have room on the rack

 protected:
  struct Part {
    std::u16string Text;
    bool IsWeak = false;
  };
  using Row = std::vector<Part>;
  struct Statement {
    std::string Person;
    std::vector<Row> Rows = {};
    bool IsWeak = false;
  };
  /// An area that was turned around a place.
  struct Target {
    struct Area Area;
    float Degrees = 0;
    Place Middle;
    bool Holds(Place place, float margin) const;
  };

  enum class Phase { In, Running, Hit, Missed, Late, Lost, Over };
  virtual void SetPhase(Phase phase);
  /// Where the front end has to feel for the tickets.
  virtual void ShowRack(int mode);

  bool Flows() const override { return true; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override;

  void ReadStatements();  // by the constructor of the title's own class
  virtual float GetRowWidth() const = 0;
  virtual void DrawStatements(Canvas& canvas, Pictures& pictures) = 0;  // says where the weak word and chatter are
  virtual void DrawRack(Canvas& canvas, Pictures& pictures) = 0;
  static constexpr size_t SeenBehind = 3;                                 // the one in hand, on the rack
  void DrawCount(Canvas& canvas, Place end, Rgb color, int order) const;  // of more than are seen; ends there
  virtual void DrawShot(Canvas& canvas, Pictures& pictures) = 0;
  void Fly();  // until the shot is there
  virtual Area GetRowOnWholeRack(size_t place) const = 0;

  float GetTextWidth(const Row& row) const;
  /// Writes it from here on, and marks its weak word. Returns where that stands.
  std::optional<Area> WriteRow(Canvas& canvas, const Row& row, float x, float baseline, Rgb ink, Rgb lit) const;
  static constexpr float TextSize = 60, Padding = 24;

  const Statement& GetStatement(int before = 0) const;
  float GetPart() const;  // of the time for which it is there, from 0 to 1
  virtual bool IsAiming() const { return true; }
  int GetChatterNumber() const;
  const std::u16string* GetChatter() const;        // that isn't brushed aside yet
  const Line& GetTicket(size_t behind = 0) const;  // the one in hand, or one behind it
  size_t GetNumber(const Line& ticket) const { return session_.Script.GetNumber("clues", ticket); }

  std::vector<const Line*> tickets_;  // rows of the table of clues
  std::vector<Target> weak_;
  std::optional<Target> chatterAt_;
  Place aimedAt_;
  float shot_ = -1;  // how far it has flown, from 0 to 1
  bool isRackOpen_ = false;
  class Aim aim_;

 private:
  Statement Read(const Line& piece) const;
  void SelectTicket();
  void OpenRack();
  bool IsRackClosedByKeys();
  int FindOnWholeRack(Place way) const;
  bool IsShooting();
  bool Brushes() const;

  std::vector<Statement> statements_;
  std::vector<std::u16string> chatter_;
};

}  // namespace Kas::Standin
