#pragma once

#include <optional>

#include "engine/ui/Label.h"
#include "protocol/game/Menus.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// An entry of a menu or gallery, as the core sends it.
using SequenceInfo = Game::SequenceMenuInfo::Item;

/// A row of the first title's menus and galleries.
class SequenceInfoParam : public Component {
 public:
  FIELD(Ref<Object>, SelectBg);   // marks the chosen one
  FIELD(Ref<Label>, Text, None);  // the entry's name
  FIELD(Ref<Object>, New, None);
  FIELD(int, Id, 0);  // of a row that stands in the template

  std::optional<SequenceInfo> Info;  // what the core says of it

  /// What isn't there yet looks like an empty place, but can be chosen.
  void SetThere(bool isThere);
  bool IsThere() const;
  /// Galleries tell by one number whether an entry is there, and whether it is new.
  void ShowFlag(int flag);

  using List = std::vector<Ref<SequenceInfoParam>>;
  static void ShowChosen(const List& rows, const Ref<SequenceInfoParam>& chosen);  // none: no row
};

/// A panel of the first title's menus and galleries. SequenceView switches it on when the core enters its mode, and off
/// when the core leaves it; in between, UpdateView gets each frame.
class SequencePanel : public GameViewChild {
 public:
  using GameViewChild::Init;
  virtual void Init(const Game::UpdateFrame&) {}    // before it is switched on
  virtual bool IsClosing() const { return false; }  // then it stays until it switches itself off

  // The entries of a gallery: all of them anew, and what changes later.
  virtual void ClearList() {}
  virtual void AddListItem(const SequenceInfo&) {}
  virtual void UpdateItem(const SequenceInfo&) {}

  // What the core is told.
  static void SendSelect(int id);
  static void SendSelectQuietly(int id);  // chosen by itself
  static void SendEnter(int id);
  static void SendBack();

 protected:
  void OnBackClick() override = 0;

  /// For the buttons and curtains around the screen. They hold for one frame.
  AppBrowserState& GetWishes() const { return GetObject().GetAbove<IGameView>()->GetState().AppBrowserState; }

  int selectId_ = -1;  // of the chosen entry
  TapPause pause_;     // after what is told only once
};

}  // namespace Kas
