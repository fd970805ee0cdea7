#pragma once

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A game in which people make statements one after the other, and begin again after the last statement. `say PERSON`
/// is a statement, with its weak word in [ ]; `say` alone is chatter that gets in the way. The player shoots clues from
/// the rack at the weak word, and the piece that names the clue is the answer. Each title decides how this looks and
/// moves.
class Debate : public MiniGame {
 public:
  Debate(Menus& menus, const Line& line, size_t maxTickets);  // how many clues the rack can hold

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
  /// An area on the screen that can be hit. It is rotated around `Middle`.
  struct Target {
    struct Area Area;
    float Degrees = 0;
    Point Middle;
    bool Contains(Point point, float margin) const;
  };

  enum class Phase { In, Running, Hit, Missed, Late, Lost, Over };
  virtual void SetPhase(Phase phase);
  /// Reports to the front end where the tickets can be touched.
  virtual void ShowRack(int mode);

  bool CanChangePace() const override { return true; }
  void Enter() override;
  Answer Ask() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void Draw(Canvas& canvas, Pictures& pictures) override;
  std::vector<std::string_view> GetMoreHelp() const override;

  void ReadStatements();  // call it in the derived class's constructor
  virtual float GetRowWidth() const = 0;
  virtual void DrawStatements(Canvas& canvas, Pictures& pictures) = 0;  // also sets weakWords_ and chatterTarget_
  virtual void DrawRack(Canvas& canvas, Pictures& pictures) = 0;
  static constexpr size_t SeenBehind = 3;  // tickets that are visible behind the ticket in hand
  /// Draws a row of dashes that ends at `end`, one for each ticket. Draws nothing if all tickets are seen anyway.
  void DrawCount(Canvas& canvas, Point end, Rgb color, int order) const;
  virtual void DrawShot(Canvas& canvas, Pictures& pictures) = 0;
  void FlyShot();  // runs until the shot arrives
  virtual Area GetRowOnWholeRack(size_t place) const = 0;

  float GetTextWidth(const Row& row) const;
  /// Writes a row, and returns the area of its weak word, if it has one.
  std::optional<Area> WriteRow(Canvas& canvas, const Row& row, float x, float baseline, Rgb ink, Rgb lit) const;
  static constexpr float TextSize = 60, Padding = 24;

  const Statement& GetStatement(int before = 0) const;
  float GetStatementProgress() const;  // how much of its time has passed, from 0 to 1
  virtual bool IsAiming() const { return true; }
  int GetChatterNumber() const;
  const std::u16string* GetChatter() const;        // null if the player has brushed it aside
  const Line& GetTicket(size_t behind = 0) const;  // the ticket in hand, or a ticket behind it
  size_t GetNumber(const Line& ticket) const { return session_.Script.GetRowIndex("clues", ticket); }

  std::vector<const Line*> tickets_;  // rows of the table of clues
  std::vector<Target> weakWords_;
  std::optional<Target> chatterTarget_;
  Point aimedAt_;
  float shotProgress_ = -1;  // how far the shot has flown, from 0 to 1; -1 without a shot
  bool isRackOpen_ = false;
  class Aim aim_;

 private:
  Statement Read(const Line& piece) const;
  void SelectTicket();
  void OpenRack();
  bool IsRackClosedByKeys();
  int FindOnWholeRack(Point direction) const;
  bool IsShooting();
  bool BrushesChatterAside() const;

  std::vector<Statement> statements_;
  std::vector<std::u16string> chatter_;
};

}  // namespace Kas::Standin
