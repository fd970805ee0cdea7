#pragma once

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A row of pictures, some of which are missing. `panels PERSON` names the person who tells the whole story in the end.
/// The pieces are the pictures in their order: `say PICTURE` is in its place already, `right PICTURE` has to be put
/// there by the player. Any other picture lies on the tray with the missing ones, but belongs nowhere. Each title
/// decides where places and tray are, and how they move.
class Panels : public MiniGame {
 public:
  Panels(Menus& menus, const Line& line);

 protected:
  struct Panel {
    std::string Picture;  // the picture that belongs here
    const Line* Piece;
    bool IsMissing;
  };

  Answer Ask() override;

  virtual void ReportHolding(bool) {}  // reports whether the player holds a picture
  virtual void SetReady(bool) {}       // reports whether every place has a picture
  virtual bool UpdateTouch() = 0;      // also scrolls or turns the page, and moves the aim
  virtual bool WantsToTell() { return true; }
  virtual bool IsJudgedAtOnce() const { return false; }  // whether each picture is judged as soon as it's put down
  virtual Area GetPlace(size_t panel) const = 0;         // on the screen
  virtual Area GetTray(size_t patch) const = 0;

  /// Returns the number of the patch in this place, or -1.
  int GetPlaced(size_t panel) const {
    int patch = Get(GetName(panel)) - 1;
    return patch < int(patches_.size()) ? patch : -1;
  }
  bool IsPlaced(int patch) const;
  bool IsComplete() const;

  std::vector<Panel> panels_;
  std::vector<std::string> patches_;  // all pictures that are on the tray at first
  int held_ = -1;
  int targetPanel_ = -1;  // where the patch in hand would be put
  class Aim aim_;

  /// For keys or a pad: the first press of the button takes a patch, and the next one drops it.
  bool TouchByButton();

 private:
  static std::string GetName(size_t panel) { return Key::Panel + std::to_string(panel); }
  int FindGap() const;  // the place under the aim that can take a patch, or -1
  void Take();
  void Drop();
  std::optional<Answer> Judge();
};

}  // namespace Kas::Standin
