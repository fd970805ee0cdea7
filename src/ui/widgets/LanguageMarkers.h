#pragma once

#include "engine/ui/Label.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// Templates hold Japanese words and pictures. A marker on the same object replaces them with those in the player's
/// language, each time it is enabled.
class LanguageMarker : public Component {
 public:
  METHOD(Resolve);
  void Start() override;  // not earlier, so that a screen can first fill in an object that it has just created
  void Enabled() override;

 protected:
  virtual void Apply() = 0;

 private:
  bool hasStarted_ = false;
};

/// Translates a label, whose text in the template is the id of a message.
class UiTextMarker : public LanguageMarker {
 public:
  FIELD(bool, FontSizeOnly, false);
  FIELD(float, EnFontSize, 0);  // 0: unchanged
  FIELD(float, ZhTwFontSize, 0);
  FIELD(std::string, Variant, "");

 protected:
  void Apply() override;

 private:
  std::string saveText_;  // the id
  float defaultFontSize_ = 0;
};

/// Shows different words in a label for pad, keys and touch, depending on the device in use.
class UiDeviceText : public Component {
 public:
  FIELD(std::string, ForPad);  // the ids of messages
  FIELD(std::string, ForKeys);
  FIELD(std::string, ForTouch);

  void Update() override;
};

/// While keys or a pad are in use, replaces a button's picture with that of the key or pad button that does the same.
class UiButtonPrompt : public Component {
 public:
  FIELD(Asset<SpriteSet>, Signs);
  FIELD(std::string, ForPad);  // names of the signs
  FIELD(std::string, ForKeys);
  FIELD(float, Width, 36);

  void Update() override;

 private:
  std::string shownSign_;
  Vector2 plainSize_;  // the picture's size while no sign replaces it
};

/// Hides controls for finger and mouse while a pad is in use: it has buttons for all of them, and they would only cover
/// the picture.
class UiHiddenByPad : public Component {
 public:
  FIELD(float, Alpha, 1);  // its group's alpha while no pad is in use

  void Update() override;
};

/// Replaces a picture with that for the player's language.
class UiImageMarker : public LanguageMarker {
 public:
  FIELD(Asset<Sprite>, En, None);
  FIELD(Asset<Sprite>, ZhTw, None);
  void ApplicationFocused(bool hasFocus) override;

 protected:
  void Apply() override;
};

/// Shows pictures from an atlas. Those with words exist in several languages there: "Start", "StartEn", "StartZhTw".
class UiAtlasMarker : public LanguageMarker {
 public:
  FIELD(Asset<SpriteSet>, Atlas);       // "blue/controls"
  FIELD(Ref<Kas::Image>, Image, None);  // none: this object's own

  void SetSprite(const std::string& name);
  Asset<Sprite> GetSprite(const std::string& name) const;  // none when it doesn't exist
  bool Equals(const std::string& name) const { return spriteName_ == name; }
  static std::string GetName(const std::string& name);  // the picture's name in the player's language

 protected:
  void Apply() override;

 private:
  std::string spriteName_;  // without the suffix for the language
};

/// Shows pictures from an atlas by their names.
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
