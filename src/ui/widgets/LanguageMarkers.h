#pragma once

#include "engine/ui/Label.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// Templates hold Japanese words and pictures. A marker beside them shows those of the player's language whenever it
/// is switched on.
class LanguageMarker : public Component {
 public:
  METHOD(Resolve);
  void Start() override;  // only now, so that a screen may fill in what it has just made
  void Enabled() override;

 protected:
  virtual void Apply() = 0;

 private:
  bool hasStarted_ = false;
};

/// Takes its label's text as the id of a message.
class UiTextMarker : public LanguageMarker {
 public:
  FIELD(bool, FontSizeOnly, false);
  FIELD(float, EnFontSize, 0);  // 0: as it is
  FIELD(float, ZhTwFontSize, 0);
  FIELD(std::string, Variant, "");

 protected:
  void Apply() override;

 private:
  std::string saveText_;  // the id
  float defaultFontSize_ = 0;
};

/// Words on a label for whatever the player has in hand.
class UiHandMarker : public Component {
 public:
  FIELD(std::string, ForPad);  // the ids of messages
  FIELD(std::string, ForKeys);
  FIELD(std::string, ForTouch);

  void Update() override;
};

/// While keys or a pad are in hand, a button's picture tells which of theirs does the same.
class UiHandSign : public Component {
 public:
  FIELD(Asset<SpriteSet>, Signs);
  FIELD(std::string, ForPad);  // their names
  FIELD(std::string, ForKeys);
  FIELD(float, Width, 36);

  void Update() override;

 private:
  std::string shown_;
  Vector2 plainSize_;  // without a sign
};

/// What only a finger or the mouse reaches goes from sight while a pad, which has it all, is in hand. It leaves the
/// picture to what it would cover.
class UiPadCurtain : public Component {
 public:
  FIELD(float, Alpha, 1);  // of its group otherwise

  void Update() override;
};

/// Has a picture for each language.
class UiImageMarker : public LanguageMarker {
 public:
  FIELD(Asset<Sprite>, En, None);
  FIELD(Asset<Sprite>, ZhTw, None);
  void ApplicationFocused(bool hasFocus) override;

 protected:
  void Apply() override;
};

/// Shows pictures out of an atlas, where those with words exist in several languages: "Start", "StartEn", "StartZhTw".
class UiAtlasMarker : public LanguageMarker {
 public:
  FIELD(Asset<SpriteSet>, Atlas);       // "blue/controls"
  FIELD(Ref<Kas::Image>, Image, None);  // none: the one on this object

  void SetSprite(const std::string& name);
  Asset<Sprite> GetSprite(const std::string& name) const;  // none when there is none
  bool Equals(const std::string& name) const { return spriteName_ == name; }
  static std::string GetName(const std::string& name);  // in the player's language

 protected:
  void Apply() override;

 private:
  std::string spriteName_;  // without a language
};

/// Shows pictures out of an atlas by their names.
class UiImage : public Component {
 public:
  FIELD(Ref<Kas::Image>, Image);
  FIELD(Asset<SpriteSet>, Atlas);

  void SetSprite(const std::string& name);
  bool SpriteNameEqual(const std::string& name) const { return spriteName_ == name; }

 private:
  std::string spriteName_;
};

}  // namespace Kas
