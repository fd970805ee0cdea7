#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// One line of text that the player types.
class InputField : public Selectable, public IPointerClick, public ISubmit, public IUpdateSelected {
 public:
  FIELD(std::string, Text, "");    // a new value here doesn't fire Changed
  FIELD(Ref<Kas::Label>, Label);   // shows the text
  FIELD(Ref<Object>, Hint, None);  // shown while there is no text
  FIELD(Ref<Rect>, Caret, None);   // a child of the label, anchored to its left edge
  FIELD(int, MaxLength, 0);        // characters; 0: any number
  FIELD(Event, Changed);
  FIELD(Event, Entered);  // fired when the player ends typing with the Enter key

  METHOD(Set, std::string_view text);  // fires Changed if the text is new
  METHOD(StartTyping);
  METHOD(StopTyping);
  /// Whether the player is typing into any field. Keys have no other effect then.
  static bool IsPlayerTyping() { return typing && typing->isTyping_; }

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
  void OnUpdateSelected(SelectedEvent& event) override;
  void OnDeselect() override;
  void Disabled() override;
  void LateUpdate() override;

 private:
  void Insert(std::string_view letters);
  void Erase(size_t from, size_t to);
  size_t GetNext(size_t position) const;  // returns the start of the next character
  size_t GetPrevious(size_t position) const;

  bool isTyping_ = false;
  size_t caret_ = 0;  // position in bytes
  double caretMovedAt_ = 0;
  static inline Ref<InputField> typing;
};

}  // namespace Kas
