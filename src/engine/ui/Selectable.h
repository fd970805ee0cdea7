#pragma once

#include "engine/animation/Animator.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Event.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"

namespace Kas {

enum class Look { Normal, Highlighted, Pressed, Disabled };
enum class Transition { None, Color, Sprite, Animation };

/// A control: it can be pressed and selected, and shows in which state it is.
class Selectable : public Component,
                   public IPointerDown,
                   public IPointerUp,
                   public IPointerEnter,
                   public IPointerExit,
                   public ISelect,
                   public IDeselect,
                   public IMove {
 public:
  FIELD(bool, Interactable, true);
  FIELD(bool, Navigates, true);     // keys and pad can reach it
  FIELD(bool, IsInRowOnly, false);  // they leave it to the left and right alone: up and down do something else
  /// How the look is shown. An animator on the same object gets the trigger of the look's name.
  FIELD(Kas::Transition, Transition, Kas::Transition::Animation);
  FIELD(Ref<Graphic>, Target, None);  // what colours and sprites change; none: the one on this object
  FIELD(Color, NormalColor, White);   // these multiply the target's own colour
  FIELD(Color, HighlightedColor, White);
  FIELD(Color, PressedColor, 0.78f, 0.78f, 0.78f, 1);
  FIELD(Color, DisabledColor, 0.78f, 0.78f, 0.78f, 0.5f);
  FIELD(float, FadeSeconds, 0.1f);
  FIELD(Asset<Sprite>, HighlightedSprite, None);
  FIELD(Asset<Sprite>, PressedSprite, None);
  FIELD(Asset<Sprite>, DisabledSprite, None);
  FIELD(std::string, NormalTrigger, "Normal");
  FIELD(std::string, HighlightedTrigger, "Highlighted");
  FIELD(std::string, PressedTrigger, "Pressed");
  FIELD(std::string, DisabledTrigger, "Disabled");

  METHOD(Select);

  /// Its own switch, and those of all groups above.
  bool IsInteractable() const;
  bool CanBeReached() const;  // by keys and pad
  bool LightsUp() const;      // under a mouse; not where one of several stays chosen
  Look GetLook() const;
  Ref<Graphic> GetTarget() const;
  /// The nearest control that can be reached in this direction.
  Ref<Selectable> FindNext(Vector2 way) const;
  /// Takes on the look at once that it gets at the end of the frame anyway: what its animator is told next comes after
  /// it.
  void RefreshLook(bool isAtOnce = false);
  /// Where keys and pad begin: the one furthest up, then furthest left.
  static Ref<Selectable> FindFirst();

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnMove(MoveEvent& event) override;

  void Enabled() override;
  void Disabled() override;

 protected:
  /// Called for each change of the look, and once when it is switched on.
  virtual void ShowLook(Look look, bool isAtOnce);
  void Flash();  // looks pressed for a moment, when a key does it

 private:
  static void RefreshAll(double seconds);
  void FadeColor(double seconds);
  bool IsCovered() const;

  bool isSelected_ = false;
  Look look_ = Look::Normal;
  Color from_, to_;
  double fade_ = 1, flashUntil_ = 0;
  static inline std::vector<Selectable*> all;
  static const bool joined;
};

}  // namespace Kas
