#pragma once

#include <optional>

#include "engine/ui/Label.h"
#include "protocol/game/Menus.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// An entry of a menu or gallery, as the core sends it.
using SequenceInfo = Game::SequenceMenuInfo::Item;

/// A row of title 1's menus and galleries.
class SequenceInfoParam : public Component {
 public:
  FIELD(Ref<Object>, SelectBg);   // marks the chosen row
  FIELD(Ref<Label>, Text, None);  // the entry's name
  FIELD(Ref<Object>, New, None);
  FIELD(int, Id, 0);  // only for rows that are part of the template

  std::optional<SequenceInfo> Info;  // the row's entry, once it is known

  /// An entry that isn't unlocked yet looks like an empty place, but can still be chosen.
  void SetAvailable(bool isAvailable);
  bool IsAvailable() const;
  /// Shows whether an entry is unlocked, and whether it is new. Galleries get one number for both.
  void ShowFlag(int flag);

  using List = std::vector<Ref<SequenceInfoParam>>;
  static void ShowChosen(const List& rows, const Ref<SequenceInfoParam>& chosen);  // `chosen` may be none
};

/// A panel of title 1's menus and galleries. SequenceView activates it when the core enters its mode, and deactivates
/// it when the core leaves that mode. In between, it calls UpdateView in each core frame.
class SequencePanel : public GameViewChild {
 public:
  using GameViewChild::Init;
  virtual void Init(const Game::UpdateFrame&) {}    // called before it is activated
  virtual bool IsClosing() const { return false; }  // if true, it stays active until it deactivates itself

  // The core sends a gallery's entries: first the whole list, later single changes.
  virtual void ClearList() {}
  virtual void AddListItem(const SequenceInfo&) {}
  virtual void UpdateItem(const SequenceInfo&) {}

  // Messages to the core
  static void SendSelect(int id);
  static void SendSelectQuietly(int id);  // without the cursor sound, for what the program selects itself
  static void SendEnter(int id);
  static void SendBack();

 protected:
  void OnBackClick() override = 0;

  /// Returns the screen's settings for the buttons and curtains around it. The panel sets them again in each frame.
  AppBrowserState& GetBrowserState() const { return GetObject().GetInParent<IGameView>()->GetState().AppBrowserState; }

  int selectId_ = -1;  // of the chosen entry
  TapPause pause_;     // after requests that must not be sent twice
};

}  // namespace Kas
