#pragma once

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// Pictures in their order, some of which are missing: "panels PERSON", who tells them in the end. "say PICTURE" is
/// there already, "right PICTURE" has to be put where it stands in the list, and any other picture belongs nowhere, but
/// lies on the tray with them. Where places and tray are, and how they move, each title decides.
class Panels : public MiniGame {
 public:
  Panels(Menus& menus, const Line& line);

 protected:
  struct Panel {
    std::string Picture;  // that belongs here
    const Line* Piece;
    bool IsMissing;
  };

  Answer Ask() override;

  virtual void Hold(bool) {}      // tells the front end
  virtual void SetReady(bool) {}  // nothing is missing any more
  virtual bool IsTouching() = 0;  // also moves what can be moved, and the aim
  virtual bool WantsToTell() { return true; }
  virtual bool IsJudgedAtOnce() const { return false; }  // each one, as soon as it lies there
  virtual Area GetPlace(size_t panel) const = 0;         // on the screen
  virtual Area GetTray(size_t patch) const = 0;

  /// What lies there: the number of a patch, or -1.
  int GetPlaced(size_t panel) const {
    int patch = Get(GetName(panel)) - 1;
    return patch < int(patches_.size()) ? patch : -1;
  }
  bool IsPlaced(int patch) const;
  bool IsComplete() const;

  std::vector<Panel> panels_;
  std::vector<std::string> patches_;  // on the tray
  int held_ = -1;
  int over_ = -1;  // the empty place below the patch in hand
  class Aim aim_;

  /// A button that takes a patch, and drops it, for those who steer a mark.
  bool TouchByButton();

 private:
  static std::string GetName(size_t panel) { return Key::Panel + std::to_string(panel); }
  int FindGap() const;  // below the aim
  void Take();
  void Drop();
  std::optional<Answer> Judge();
};

}  // namespace Kas::Standin
