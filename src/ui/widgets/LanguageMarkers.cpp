#include "ui/widgets/LanguageMarkers.h"

#include "content/G.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "engine/platform/Input.h"
#include "engine/ui/CanvasGroup.h"

namespace Kas {

REGISTER(UiTextMarker);
REGISTER(UiDeviceText);
REGISTER(UiButtonPrompt);
REGISTER(UiHiddenByPad);
REGISTER(UiImageMarker);
REGISTER(UiAtlasMarker);
REGISTER(UiImage);

using Lang = Master::LangType;

void LanguageMarker::Resolve() { Apply(); }
void LanguageMarker::Start() {
  hasStarted_ = true;
  Apply();
}
void LanguageMarker::Enabled() {
  if (hasStarted_) Apply();
}

void UiTextMarker::Apply() {
  auto label = GetObject().Get<Label>();
  if (!label) return;
  if (defaultFontSize_ == 0) defaultFontSize_ = label->Size;
  float size = GameSetting::Lang == Lang::En ? EnFontSize : GameSetting::Lang == Lang::ZhTw ? ZhTwFontSize : 0;
  label->Size = size > 0 ? size : defaultFontSize_;
  if (FontSizeOnly) return;
  if (saveText_.empty()) saveText_ = label->Text.substr(0, label->Text.find_last_not_of(" \t\r\n") + 1);
  label->Text = G::ResolveMessage("T", saveText_, Variant).value_or(saveText_);
}

void UiDeviceText::Update() {
  auto device = Input::Now().LastDevice;
  auto& words = device == InputDevice::Keys ? ForKeys : device == InputDevice::Pad ? ForPad : ForTouch;
  GetObject().Get<Label>()->Text = Marker::T(words).Text();
}

void UiButtonPrompt::Update() {
  auto& input = Input::Now();
  bool isShown = input.IsUsingButtons() || !GameSetting::TouchEnabled;
  auto sign = !isShown ? "" : input.LastButtonDevice == InputDevice::Keys ? ForKeys : ForPad;
  if (shownSign_ == sign) return;
  auto image = GetObject().Get<Image>();
  auto& rect = image->GetRect();
  if (shownSign_.empty()) plainSize_ = rect.Size;
  shownSign_ = sign;
  image->OverrideSprite = sign.empty() ? Asset<Sprite>() : Signs->FindOrNull(sign);
  image->HasOwnColors = bool(image->OverrideSprite);
  rect.Size = plainSize_;
  if (!image->OverrideSprite) return;
  auto size = image->OverrideSprite->GetSize();
  rect.Size = {Width, Width * size.Y / size.X};
}

void UiHiddenByPad::Update() {
  GetObject().Get<CanvasGroup>()->Alpha = Input::Now().LastDevice == InputDevice::Pad ? 0 : Alpha;
}

void UiImageMarker::ApplicationFocused(bool hasFocus) {
  if (hasFocus) Apply();
}

void UiImageMarker::Apply() {
  auto image = GetObject().Get<Kas::Image>();
  if (!image) return;
  image->OverrideSprite = GameSetting::Lang == Lang::En ? En : GameSetting::Lang == Lang::ZhTw ? ZhTw : Asset<Sprite>();
}

// ---- out of an atlas

std::string UiAtlasMarker::GetName(const std::string& name) {
  constexpr const char* suffixes[] = {"", "ZhTw", "En"};
  return name + suffixes[size_t(GameSetting::Lang)];
}
Asset<Sprite> UiAtlasMarker::GetSprite(const std::string& name) const { return Atlas->FindOrNull(GetName(name)); }

void UiAtlasMarker::SetSprite(const std::string& name) {
  if (!Image) Image = GetObject().Get<Kas::Image>();
  spriteName_ = name;
  bool isTemplateSprite = GameSetting::Lang == Lang::Ja && Image->Sprite && Image->Sprite->Name == name;
  Image->OverrideSprite = isTemplateSprite ? Asset<Sprite>() : GetSprite(name);
}

void UiAtlasMarker::Apply() {
  if (!Image) Image = GetObject().Get<Kas::Image>();
  if (!Image) return;
  if (spriteName_.empty() && Image->Sprite) spriteName_ = Image->Sprite->Name;
  if (!spriteName_.empty()) SetSprite(spriteName_);
}

void UiImage::SetSprite(const std::string& name) {
  spriteName_ = name;
  Image->Sprite = Atlas->FindOrNull(name);
}

}  // namespace Kas
