#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// One line of text that the player types.
class InputField : public Selectable, public IPointerClick, public ISubmit, public IUpdateSelected {
 public:
  FIELD(std::string, Text, "");    // set here, it tells nobody
  FIELD(Ref<Kas::Label>, Label);   // shows it
  FIELD(Ref<Object>, Hint, None);  // shown while there is no text
  FIELD(Ref<Rect>, Caret, None);   // a child of the label, tied to its left edge
  FIELD(int, MaxLength, 0);        // characters; 0: any number
  FIELD(Event, Changed);
  FIELD(Event, Entered);  // finished with the Enter key

  METHOD(Set, std::string_view text);  // tells of it only when it changes
  METHOD(StartTyping);
  METHOD(StopTyping);
  /// Then keys mean letters and nothing else.
  static bool IsAnyTyping() { return typing && typing->isTyping_; }

  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit(SelectedEvent& event) override;
  void OnUpdateSelected(SelectedEvent& event) override;
  void OnDeselect() override;
  void Disabled() override;
  void LateUpdate() override;

 private:
  void Insert(std::string_view letters);
  void Erase(size_t from, size_t to);
  size_t GetNext(size_t place) const;  // one character further
  size_t GetPrevious(size_t place) const;

  bool isTyping_ = false;
  size_t caret_ = 0;  // bytes of the text before it
  double movedAt_ = 0;
  static inline Ref<InputField> typing;
};

}  // namespace Kas
