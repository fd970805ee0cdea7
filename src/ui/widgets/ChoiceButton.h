#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/widgets/AnimatorExtension.h"

namespace Kas {

/// An answer in a list of choices.
class ChoiceButton : public Component {
 public:
  FIELD(Ref<Label>, Text);
  FIELD(Ref<Kas::Button>, Button, None);                // none: the first button below this object
  FIELD(Ref<AnimatorExtension>, EnterAnimation, None);  // plays while the answer is being taken
  FIELD(Ref<Image>, ButtonImage, None);
  FIELD(Ref<Image>, ButtonFlashImage, None);
  FIELD(Ref<Object>, TakenMark, None);    // shown on an answer that was given before
  FIELD(Ref<Object>, NewMark, None);      // shown on all others
  FIELD(Asset<Sprite>, SelectOff, None);  // the button's pictures, if they change with a press
  FIELD(Asset<Sprite>, SelectOn, None);
  FIELD(bool, Selecting, false);  // the answer is being taken

  /// Sets the text, and the button's name, which ends with the answer's number: "choice:3". Without `compress`, a text
  /// that is too long is cut.
  void SetText(std::string name, std::string text, bool compress);
  void SetTextColor(Color normal, Color pressed);
  void SetTaken(bool isTaken);
  bool SaysYesOrNo() const;  // whether the text contains "yes" or "no" in the player's language
  void SetSprite(const Asset<Sprite>& off, const Asset<Sprite>& on);
  void FontScale(float scale) { Text->GetRect().Scale.X = scale; }
  METHOD(Flash);
  METHOD(Enter);
  METHOD(Enable);
  METHOD(Disable);

  void Created() override;
  void Update() override;

 private:
  void SetInteractable(bool isInteractable);
  void Fire(std::string_view trigger);
  Color textColor_, pressedTextColor_{0.5f, 0.5f, 0.5f, 1};
};

/// While one answer is being taken, the others can't be tapped. Kept for other content; nothing here uses it.
class ChoiceButtonsManager : public Component {
 public:
  void Init(std::vector<Ref<ChoiceButton>> buttons) { buttons_ = std::move(buttons); }
  void Select(int id);
  METHOD(OnClickButton, Object& button);
  void Update() override;

 private:
  std::vector<Ref<ChoiceButton>> buttons_;
};

/// A button with a picture that marks it as chosen.
class SelectButton : public Component {
 public:
  FIELD(Ref<Image>, SelectImage);
  METHOD(Select);
  METHOD(Deselect);
  static void SelectOnly(const std::vector<Ref<SelectButton>>& row, const Ref<SelectButton>& chosen);
  void Created() override { SelectImage->IsTarget = false; }
};

/// An element of a group in which only one looks selected. This class and the next two are kept for other content;
/// nothing here uses them.
class ISelectableGroupElement {
 public:
  virtual Object& GetElement() const = 0;
  virtual bool IsSelect() const = 0;
  virtual void Deselect() = 0;

 protected:
  ~ISelectableGroupElement() = default;
};

/// Keeps a pressed button in its pressed look, until another one of its group is selected.
class ButtonExtention : public Component, public ISelectableGroupElement, public IPointerDown, public IPointerExit {
 public:
  Object& GetElement() const override { return GetObject(); }
  bool IsSelect() const override { return !animator_->IsInState("Normal"); }
  void Deselect() override { animator_->SetTrigger("Normal"); }

  void Created() override { animator_ = GetObject().Get<Animator>(); }
  void Update() override;
  void OnPointerDown(PointerEvent&) override { pressed_ = true; }
  void OnPointerExit(PointerEvent&) override { Deselect(); }

 private:
  Ref<Animator> animator_;
  bool pressed_ = false;
};

class SelectablesManager : public Component {
 public:
  void Created() override { items_ = GetObject().GetAllInChildren<ISelectableGroupElement>(); }
  void Update() override;

 private:
  std::vector<Ref<ISelectableGroupElement>> items_;
};

}  // namespace Kas
