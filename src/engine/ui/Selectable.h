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
  FIELD(bool, IsInRowOnly, false);  // only left and right select another control, as up and down do something else here
  /// The way to show the control's state. With Animation, the animator on the same object gets one of the triggers
  /// below.
  FIELD(Kas::Transition, Transition, Kas::Transition::Animation);
  FIELD(Ref<Graphic>, Target, None);  // the graphic whose colour or sprite changes; none: this object's graphic
  FIELD(Color, NormalColor, White);   // these four colours multiply the target's own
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

  /// Whether Interactable is true here and in all groups above.
  bool IsInteractable() const;
  bool CanBeReached() const;       // whether keys and pad may select it, unless something covers it
  bool HighlightsOnHover() const;  // false if highlighting wouldn't be seen, as where one of several stays chosen
  Look GetLook() const;
  Ref<Graphic> GetTarget() const;
  /// Returns the nearest control that keys and pad can select in this direction.
  Ref<Selectable> FindNext(Vector2 direction) const;
  /// Updates the look now rather than later in the frame. Call this before you set triggers on the control's animator,
  /// so that the look's own trigger doesn't come after them.
  void RefreshLook(bool isAtOnce = false);
  /// Returns the control at which the focus starts: the one furthest up on the screen, then furthest left.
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
  /// Shows a look. Called each time the look changes, and once when the control is enabled.
  virtual void ShowLook(Look look, bool isAtOnce);
  void Flash();  // shows the pressed look for a moment, after a press by keys or pad

 private:
  static void RefreshAll(double seconds);
  void FadeColor(double seconds);
  bool IsCovered() const;

  bool isSelected_ = false;
  Look look_ = Look::Normal;
  Color from_, to_;
  double fade_ = 1, flashUntil_ = 0;
  static inline std::vector<Selectable*> all;
  static const bool isAdded;
};

}  // namespace Kas
